/*
 * Connects each place of the pallet audit to its page and its controller. Importing the module
 * registers the states as a side effect, which happens when the feature's `load` runs. The state
 * names are the keys of `places` in the feature module, so a renamed place has to change in both.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import DeptChoice from '@/shared/departments/dept-choice.vue'
import { palletAuditCategoryController } from './pallet-count-category.controller'
import { palletCountLocationController } from './pallet-count-location.controller'
import PalletCountLocationPage from './pallet-count-location.vue'
import { palletCountPalletsController } from './pallet-count-pallets.controller'
import PalletCountPalletsPage from './pallet-count-pallets.vue'

routerHelper.configureStates([
  defineState('palletAuditCategory', {
    cache: false,
    page: DeptChoice,
    controller: palletAuditCategoryController,
  }),
  defineState('palletCountLocation', {
    cache: false,
    page: PalletCountLocationPage,
    controller: palletCountLocationController,
  }),
  defineState('palletCountPallets', {
    cache: false,
    page: PalletCountPalletsPage,
    controller: palletCountPalletsController,
  }),
])

/**
 * Without the eager option, Vite gives a loading function for each file, so a language is fetched
 * only when its function is called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
