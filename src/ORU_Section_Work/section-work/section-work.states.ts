/*
 * Registers the section work screens with the router, each pairing a page with the controller that
 * drives it. The registration is a side effect of importing the module, which happens through the
 * `load` function of the feature module. Until then none of these pages or controllers has been
 * pulled in by that route. The module also exports the loaders for the translated texts.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { SectionWorkCatgController } from './section-work-catg.controller'
import CatgPage from './section-work-catg.vue'
import { SectionWorkCheckModController } from './section-work-check-mod.controller'
import CheckModPage from './section-work-check-mod.vue'
import { SectionWorkMainController } from './section-work-main.controller'
import MainPage from './section-work-main.vue'
import { SectionWorkStartController } from './section-work-start.controller'
import StartPage from './section-work-start.vue'
import { SectionWorkFinalizeController } from './section-work-finalize.controller'
import ScanOutsPage from './section-work-finalize.vue'
import { SectionWorkOutsNotScannedController } from './section-work-outs-not-scanned.controller'
import OutsNotScannedPage from './section-work-outs-not-scanned.vue'
import { SectionWorkReturnOverstockController } from './section-work-return-overstock.controller'
import ReturnOverstockPage from './section-work-return-overstock.vue'
import { SectionWorkScanItemsNotFitController } from './section-work-scan-items-not-fit.controller'
import ItemsNotFitPage from './section-work-scan-items-not-fit.vue'
import { SectionWorkStockShelfController } from './section-work-stock-shelf.controller'
import StockShelfPage from './section-work-stock-shelf.vue'
import { SectionWorkTopStockController } from './section-work-top-stock.controller'
import TopStockPage from './section-work-top-stock.vue'

// Each url repeats its state's name, and what follows the question mark names the parameters that
// travel in the address. sectionWorkOutsNotScanned also takes `outs`, which is listed under
// `params` and so stays out of the url pattern. State names are matched by spelling: it is
// sectionWorkItemsNotfit with a small f, although its controller is written NotFit.
routerHelper.configureStates([
  defineState('sectionWorkDepts', {
    url: '/sectionWorkDepts',
    page: MainPage,
    controller: SectionWorkMainController,
  }),
  defineState('sectionWorkCatg', {
    url: '/sectionWorkCatg?deptNbrs&deptPicks&huntsCount&sectionID',
    page: CatgPage,
    controller: SectionWorkCatgController,
  }),
  defineState('sectionWorkScanAL', {
    url: '/sectionWorkScanAL?section&aisleLoc',
    page: StartPage,
    controller: SectionWorkStartController,
  }),
  defineState('sectionWorkCheckMod', {
    url: '/sectionWorkCheckMod?section&aisleLoc',
    page: CheckModPage,
    controller: SectionWorkCheckModController,
  }),
  defineState('sectionWorkTopStock', {
    url: '/sectionWorkTopStock',
    page: TopStockPage,
    controller: SectionWorkTopStockController,
  }),
  defineState('sectionWorkStockShelf', {
    url: '/sectionWorkStockShelf',
    page: StockShelfPage,
    controller: SectionWorkStockShelfController,
  }),
  defineState('sectionWorkItemsNotfit', {
    url: '/sectionWorkItemsNotfit',
    page: ItemsNotFitPage,
    controller: SectionWorkScanItemsNotFitController,
  }),
  defineState('sectionWorkReturnOverstock', {
    url: '/sectionWorkReturnOverstock',
    page: ReturnOverstockPage,
    controller: SectionWorkReturnOverstockController,
  }),
  defineState('sectionWorkScanOuts', {
    url: '/sectionWorkScanOuts?section',
    page: ScanOutsPage,
    controller: SectionWorkFinalizeController,
  }),
  defineState('sectionWorkOutsNotScanned', {
    url: '/sectionWorkOutsNotScanned?section&isBulk',
    params: ['outs'],
    page: OutsNotScannedPage,
    controller: SectionWorkOutsNotScannedController,
  }),
])

/**
 * Vite turns this into a map from file path to a function that imports that file, so a language is
 * fetched only when its loader is called. The pattern has to stay a literal, as it is resolved at
 * build time.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
