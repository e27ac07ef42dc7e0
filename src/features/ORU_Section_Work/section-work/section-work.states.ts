/*
 * Connects the states of section work with their pages and controllers, and registers them as a
 * side effect of being imported. The module file next to it does that import when the feature is
 * loaded. The two lists, of departments and of sections, can be opened by themselves; the steps
 * after them work on a section that was handed over.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { SectionWorkCatgController } from './section-work-catg.controller'
import CatgPage from './section-work-catg.vue'
import { SectionWorkCheckModController } from './section-work-check-mod.controller'
import CheckModPage from './section-work-check-mod.vue'
import { SectionWorkFinalizeController } from './section-work-finalize.controller'
import ScanOutsPage from './section-work-finalize.vue'
import { SectionWorkMainController } from './section-work-main.controller'
import MainPage from './section-work-main.vue'
import { SectionWorkOutsNotScannedController } from './section-work-outs-not-scanned.controller'
import OutsNotScannedPage from './section-work-outs-not-scanned.vue'
import { SectionWorkReturnOverstockController } from './section-work-return-overstock.controller'
import ReturnOverstockPage from './section-work-return-overstock.vue'
import { SectionWorkScanItemsNotFitController } from './section-work-scan-items-not-fit.controller'
import ItemsNotFitPage from './section-work-scan-items-not-fit.vue'
import { SectionWorkStartController } from './section-work-start.controller'
import StartPage from './section-work-start.vue'
import { SectionWorkStockShelfController } from './section-work-stock-shelf.controller'
import StockShelfPage from './section-work-stock-shelf.vue'
import { SectionWorkTopStockController } from './section-work-top-stock.controller'
import TopStockPage from './section-work-top-stock.vue'

// The names must match the keys of `places` in the module file. `beginsAt` marks the states that
// need a live section: a link to one of them leads to the departments instead. Go by this table to
// find a controller, as names differ: `sectionWorkScanOuts`, for example, is run by
// `SectionWorkFinalizeController`.
routerHelper.configureStates([
  defineState('sectionWorkDepts', {
    page: MainPage,
    controller: SectionWorkMainController,
  }),
  defineState('sectionWorkCatg', {
    page: CatgPage,
    controller: SectionWorkCatgController,
  }),
  defineState('sectionWorkScanAL', {
    beginsAt: 'sectionWorkDepts',
    page: StartPage,
    controller: SectionWorkStartController,
  }),
  defineState('sectionWorkCheckMod', {
    beginsAt: 'sectionWorkDepts',
    page: CheckModPage,
    controller: SectionWorkCheckModController,
  }),
  defineState('sectionWorkTopStock', {
    beginsAt: 'sectionWorkDepts',
    page: TopStockPage,
    controller: SectionWorkTopStockController,
  }),
  defineState('sectionWorkStockShelf', {
    beginsAt: 'sectionWorkDepts',
    page: StockShelfPage,
    controller: SectionWorkStockShelfController,
  }),
  defineState('sectionWorkItemsNotfit', {
    beginsAt: 'sectionWorkDepts',
    page: ItemsNotFitPage,
    controller: SectionWorkScanItemsNotFitController,
  }),
  defineState('sectionWorkReturnOverstock', {
    beginsAt: 'sectionWorkDepts',
    page: ReturnOverstockPage,
    controller: SectionWorkReturnOverstockController,
  }),
  defineState('sectionWorkScanOuts', {
    beginsAt: 'sectionWorkDepts',
    page: ScanOutsPage,
    controller: SectionWorkFinalizeController,
  }),
  defineState('sectionWorkOutsNotScanned', {
    beginsAt: 'sectionWorkDepts',
    page: OutsNotScannedPage,
    controller: SectionWorkOutsNotScannedController,
  }),
])

/**
 * Vite turns this into an object with one import function for each matching file, so no texts are
 * loaded until such a function is called. The pattern must stay a literal, because Vite resolves
 * it at build time, relative to this folder.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
