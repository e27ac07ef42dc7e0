/*
 * Binds the feature's places to their pages and controllers as soon as it is imported. Changing,
 * counting and creating a pallet share one page, so the controllers must give that page what it
 * needs.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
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
    page: ManagePalletSearchPage,
    controller: ManagePalletSearchController,
  }),
  defineState('managePallet', {
    page: ManagePalletPage,
    // An audit in hand for this pallet turns the same place into a count; otherwise its items can
    // be changed. This is decided when the controller is made, not later.
    controller(screen) {
      const audit = $commonAisleServices.auditInHand(screen.params.palletId)
      return audit ? CountPalletController(screen, audit) : ManagePalletController(screen)
    },
  }),
  defineState('createPallet', {
    page: ManagePalletPage,
    controller: CreatePalletController,
  }),
  defineState('combinePallet', {
    cache: 'always',
    isAbout: ({ target }) => target?.palletID,
    page: CombinePalletPage,
    controller: CombinePalletController,
  }),
])

/**
 * The glob gives functions that load the locale files, so none is fetched until its function is
 * called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
