/*
 * Registers the binning screens with the router and ties each to its URL, page and controller.
 * Registration is a side effect of importing the module, so the states do not exist until the
 * feature's `load` has run. Afterwards the importer can also take the translations from `texts`.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { BinListSearchController } from './bin-list-search.controller'
import BinChoice from '@/ORU_Widgets_Components/components/bins/bin-choice.vue'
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

// Three states show the same `BinChoice` page and differ in their controller alone, so a change to
// that page reaches all three. Names after the "?" of a `url` travel in the address, while those
// under `params` are handed over beside it. The URLs of `start-binning` and `select-pallet` differ
// before the "?" only by a trailing slash, which therefore has to stay.
routerHelper.configureStates([
  defineState('binningEnterBin', {
    url: '/binningEnterBin',
    page: EnterBinPage,
    controller: BinningEnterBinController,
  }),
  defineState('binningMain', {
    url: '/binningMain?sgln',
    page: BinningMainPage,
    controller: BinningMainController,
  }),
  defineState('binListSearch', {
    url: '/binListSearch?binList&pageTitle&NavToState&upc',
    params: ['binListObject'],
    cache: false,
    page: BinChoice,
    controller: BinListSearchController,
  }),
  defineState('moveItemBinList', {
    url: '/moveItemBinList?binList',
    params: ['binListObject'],
    page: BinChoice,
    controller: MoveItemBinListController,
  }),
  defineState('start-binning', {
    url: '/start-binning?success',
    cache: false,
    page: SearchPalletPage,
    controller: SearchPalletController,
  }),
  defineState('select-pallet', {
    url: '/start-binning/?palletID',
    cache: false,
    page: BinPalletSearchPage,
    controller: BinSearchController,
  }),
  defineState('multi-bin-select', {
    url: '/bin-select?palletID',
    page: BinChoice,
    controller: MultiBinSelectController,
  }),
])

/**
 * Vite turns the pattern into a map from file path to a function that imports the file, so no
 * locale is loaded until its function is called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
