/*
 * Registers the sales floor screens with the router, tying each state name to a URL, a page and a
 * controller. The registration happens as a side effect of importing the module, so a state can be
 * reached only after that import has run. From then on other code moves by state name and hands
 * over parameters, which the controller reads from its screen. Besides the states, the module
 * exports the loaders of the translated texts.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import BinChoice from '@/ORU_Widgets_Components/components/bins/bin-choice.vue'
import { ActivitiesBinSearchListController } from './activities-bin-search-list.controller'
import { ActivitiesDeptItemListController } from './activities-dept-item-list.controller'
import DeptItemListPage from './activities-dept-item-list.vue'
import { ActivitiesDeptListController } from './activities-dept-list.controller'
import DeptListPage from './activities-dept-list.vue'
import { ActivityFlowController } from './activities-flow.controller'
import ActivitiesFlowPage from './activities-flow.vue'
import { CountsOnDemandDeptListController } from './counts-on-demand-dept-list.controller'
import CountsOnDemandPage from './counts-on-demand-dept-list.vue'
import { VendorNofController } from './create-local-70-type-vendor.controller'
import VendorPage from './create-local-70-type-vendor.vue'
import { NOFCreateItemController } from './create-local-70-type.controller'
import CreateItemPage from './create-local-70-type.vue'
import { editInventoryControllerTallisAndIntl } from './edit-inventory-tallis-and-intl.controller'
import { EditInventoryController } from './edit-inventory.controller'
import EditInventoryPage from './edit-inventory.vue'
import { ItemInfoController } from './item-info.controller'
import ItemInfoPage from './item-info.vue'
import { ItemsInXRefController } from './items-in-xref.controller'
import ItemsInXRefPage from './items-in-xref.vue'
import { SalesFloorToolMainController } from './main-sales-floor-tool.controller'
import SalesFloorToolMainPage from './main-sales-floor-tool.vue'
import { ManualOrderMainController } from './manual-order-main.controller'
import ManualOrderMainPage from './manual-order-main.vue'
import MultiSkuCountsPage from './multi-sku-counts-flow.vue'
import { OverstatedItemController } from './section-work-edit-overstated.controller'
import OverstatedItemPage from './section-work-edit-overstated.vue'
import { SalesFloorToolController } from './sales-floor-tool.controller'
import SalesFloorToolPage from './sales-floor-tool.vue'
import { VmlItemReprintController } from './vml-item-reprint.controller'
import VmlItemReprintPage from './vml-item-reprint.vue'

// Names after the question mark are the parameters a state takes, and callers and controllers must
// use the same spelling: opening a cross-referenced item passes upc, which item-lookup declares.
// State name and path may differ, as with items-in-xref at '/items-in-mod'. Pages and controllers
// are not always paired one to one. ActivityFlowController serves two pages, and EditInventoryPage
// is driven by two controllers, so a change to that page has to suit both. In manual-order-main,
// item is declared under params and stays out of the URL pattern.
routerHelper.configureStates([
  defineState('main-sales-floor-tool', {
    url: '/main-sales-floor-tool',
    startsAfresh: true,
    page: SalesFloorToolMainPage,
    controller: SalesFloorToolMainController,
  }),
  defineState('sales-floor-tool', {
    url: '/sales-floor-tool',
    page: SalesFloorToolPage,
    controller: SalesFloorToolController,
  }),
  defineState('sales-floor-tool.activities-dept-list', {
    url: '/sales-floor-tool/activities-dept-list',
    view: 'sf-tool-main',
    page: DeptListPage,
    controller: ActivitiesDeptListController,
  }),
  defineState('activities', {
    url: '/activities?dept',
    page: ActivitiesFlowPage,
    controller: ActivityFlowController,
  }),
  defineState('multi-sku-counts', {
    url: '/multi-sku-counts?dept',
    page: MultiSkuCountsPage,
    controller: ActivityFlowController,
  }),
  defineState('activities-dept-item-list', {
    url: '/activities-dept-item-list?dept',
    page: DeptItemListPage,
    controller: ActivitiesDeptItemListController,
  }),
  defineState('activities-bin-search', {
    url: '/activities-bin-search?binSearchStr',
    page: BinChoice,
    controller: ActivitiesBinSearchListController,
  }),
  defineState('edit-inventory', {
    url: '/edit-inventory?upc&isItemCounted&countedQty&deptNbr&alwaysSaveSalesFloorOnUpdate&applicationName&isScanned&countReason&isFoF&scannedGets&isSipc&allowZeroOh',
    page: EditInventoryPage,
    controller: EditInventoryController,
  }),
  defineState('edit-inventory-tallis-and-intl', {
    url: '/edit-inventory-tallis-and-intl?upc&isItemCounted&countedQty&deptNbr&alwaysSaveSalesFloorOnUpdate&applicationName&isScanned&countReason',
    page: EditInventoryPage,
    controller: editInventoryControllerTallisAndIntl,
  }),
  defineState('counts-on-demand-dept-list', {
    url: '/counts-on-demand-dept-list',
    page: CountsOnDemandPage,
    controller: CountsOnDemandDeptListController,
  }),
  defineState('item-lookup', {
    url: '/item-lookup?upc&editMode&success',
    page: ItemInfoPage,
    controller: ItemInfoController,
  }),
  defineState('sw-item-lookup', {
    url: '/sw-item-lookup?upc&editMode&success&shouldPrint&isFoF',
    page: OverstatedItemPage,
    controller: OverstatedItemController,
  }),
  defineState('items-in-xref', {
    url: '/items-in-mod?itemNbr',
    page: ItemsInXRefPage,
    controller: ItemsInXRefController,
  }),
  defineState('create-local-70-type', {
    url: '/create-local-70-type?UPC&vendorId',
    page: CreateItemPage,
    controller: NOFCreateItemController,
  }),
  defineState('create-local-70-type-vendor', {
    url: '/create-local-70-type-vendor?vendor',
    page: VendorPage,
    controller: VendorNofController,
  }),
  defineState('manual-order-main', {
    url: '/manual-order-main?itemNbr&desc&casePackQty&deptNbr&maxOrderableQty&isOrderable&outType&isOut',
    params: ['item'],
    cache: false,
    page: ManualOrderMainPage,
    controller: ManualOrderMainController,
  }),
  defineState('vml-item-reprint', {
    url: '/vml-item-reprint?itemNbr',
    cache: false,
    page: VmlItemReprintPage,
    controller: VmlItemReprintController,
  }),
])

/**
 * Vite replaces this call at build time with an object that maps each matching path to a function
 * importing that file, so a language is loaded only when its function is called. The pattern must
 * stay a literal string. It matches exactly one folder level:
 * '../translate/replenishment/locale-en.json' is found, a file lying directly in translate or two
 * folders down is not.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
