/*
 * Registers the three pallet audit screens when it is imported, from the categories through the
 * locations to the pallets of one place.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { palletAuditCategoryController } from './pallet-count-category.controller'
import PalletCountCategoryPage from './pallet-count-category.vue'
import { palletCountLocationController } from './pallet-count-location.controller'
import PalletCountLocationPage from './pallet-count-location.vue'
import { palletCountPalletsController } from './pallet-count-pallets.controller'
import PalletCountPalletsPage from './pallet-count-pallets.vue'

// What follows the question mark in a url names the parameters of that state. The pallets
// controller compares allDepts with the text 'true' and splits deptNbrs at commas, so whoever
// opens that state must pass them in this form.
routerHelper.configureStates([
  defineState('palletAuditCategory', {
    url: '/palletCountCategory',
    cache: false,
    page: PalletCountCategoryPage,
    controller: palletAuditCategoryController,
  }),
  defineState('palletCountLocation', {
    url: '/palletCountLocations?catNbr&catDesc',
    cache: false,
    page: PalletCountLocationPage,
    controller: palletCountLocationController,
  }),
  defineState('palletCountPallets', {
    url: '/palletCountPallets?sgln&deptNbrs&allDepts',
    cache: false,
    page: PalletCountPalletsPage,
    controller: palletCountPalletsController,
  }),
])

/**
 * Each entry is a function that imports its locale file when called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
