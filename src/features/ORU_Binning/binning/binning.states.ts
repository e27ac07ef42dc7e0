/*
 * Connects the binning places to their pages and controllers and provides the translated texts. It
 * is imported through load in binning.module.ts, and its state names are the keys of places there.
 * Several states share the BinChoice page, so what a chosen bin is used for depends on the
 * controller.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import BinChoice from '@/shared/bins/bin-choice.vue'
import { BinListSearchController } from './bin-list-search.controller'
import { BinSearchController } from './bin-pallet-search.controller'
import BinPalletSearchPage from './bin-pallet-search.vue'
import { BinningEnterBinController } from './binning-enter-bin.controller'
import EnterBinPage from './binning-enter-bin.vue'
import { BinningMainController } from './binning-main.controller'
import BinningMainPage from './binning-main.vue'
import { MoveItemBinListController } from './move-item-bin-list.controller'
import { MultiBinSelectController } from './multi-bin-select.controller'
import { SearchPalletController } from './search-pallet.controller'
import SearchPalletPage from './search-pallet.vue'

// Runs as a side effect of the import, so the screens are configured once the module has loaded.
routerHelper.configureStates([
  defineState('binningEnterBin', {
    page: EnterBinPage,
    controller: BinningEnterBinController,
  }),
  defineState('binningMain', {
    page: BinningMainPage,
    controller: BinningMainController,
  }),
  defineState('binListSearch', {
    cache: false,
    page: BinChoice,
    controller: BinListSearchController,
  }),
  defineState('moveItemBinList', {
    beginsAt: 'binningEnterBin',
    page: BinChoice,
    controller: MoveItemBinListController,
  }),
  defineState('start-binning', {
    cache: false,
    page: SearchPalletPage,
    controller: SearchPalletController,
  }),
  defineState('select-pallet', {
    cache: false,
    page: BinPalletSearchPage,
    controller: BinSearchController,
  }),
  defineState('multi-bin-select', {
    page: BinChoice,
    controller: MultiBinSelectController,
  }),
])

/**
 * Without the eager option, Vite turns this into a map from file path to a function that imports
 * the file, so a locale is loaded on demand. The pattern must remain a literal.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
