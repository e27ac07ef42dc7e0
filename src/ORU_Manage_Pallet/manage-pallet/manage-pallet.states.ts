/*
 * Registers the four pallet screens with the router as a side effect of being imported.
 * `managePallet` and `createPallet` share one page, which thus works with three different
 * controllers: whatever the page reads, each of them has to return. Records named under `params`
 * are handed over live and do not appear in the address.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { $commonAisleServices } from '@/ORU_Mobile/services/commonAisleServices.service'
import { CombinePalletController } from './combine-pallet.controller'
import CombinePalletPage from './combine-pallet.vue'
import { CountPalletController } from './count-pallet.controller'
import { CreatePalletController } from './create-pallet.controller'
import { ManagePalletSearchController } from './manage-pallet-search.controller'
import ManagePalletSearchPage from './manage-pallet-search.vue'
import { ManagePalletController } from './manage-pallet.controller'
import ManagePalletPage from './manage-pallet.vue'

routerHelper.configureStates([
  defineState('managePalletSearch', {
    url: '/managePalletSearch',
    page: ManagePalletSearchPage,
    controller: ManagePalletSearchController,
  }),
  defineState('managePallet', {
    url: '/managePallet?palletId',
    params: ['pallet'],
    page: ManagePalletPage,
    // The choice is made when the controller is built: a pallet that belongs to an audit in hand
    // is counted, any other is managed.
    controller(screen) {
      const audit = $commonAisleServices.auditInHand(screen.params.palletId)
      return audit ? CountPalletController(screen, audit) : ManagePalletController(screen)
    },
  }),
  defineState('createPallet', {
    url: '/createPallet',
    params: ['location'],
    page: ManagePalletPage,
    controller: CreatePalletController,
  }),
  defineState('combinePallet', {
    url: '/combinePallet',
    params: ['target'],
    cache: false,
    page: CombinePalletPage,
    controller: CombinePalletController,
  }),
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
