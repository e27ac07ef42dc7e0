import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { BinListSearchController } from './bin-list-search.controller'
import BinChoice from '@/ORU_Widgets_Components/components/bins/bin-choice.vue'
import { BinningEnterBinController } from './binning-enter-bin.controller'
import EnterBinPage from './binning-enter-bin.vue'
import { BinningMainController } from './binning-main.controller'
import BinningMainPage from './binning-main.vue'
import { MoveItemBinListController } from './move-item-bin-list.controller'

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
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
