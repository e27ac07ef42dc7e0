/*
 * Registers the feature's states as a side effect of being imported, which happens when the
 * feature module's load function runs. Each entry joins a state name to a Vue page and the
 * controller behind it, while the URL and parameters of the same name stand in the places table,
 * so a renamed state has to change in both. Pages and controllers aren't paired one to one: two
 * states may share a page or a controller. The translations are exported from here too, so they
 * come with the same import.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import BinChoice from '@/shared/bins/bin-choice.vue'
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
import { SalesFloorToolController } from './sales-floor-tool.controller'
import SalesFloorToolPage from './sales-floor-tool.vue'
import { OverstatedItemController } from './section-work-edit-overstated.controller'
import OverstatedItemPage from './section-work-edit-overstated.vue'
import { VmlItemReprintController } from './vml-item-reprint.controller'
import VmlItemReprintPage from './vml-item-reprint.vue'

// The two edit-inventory states show the same page with different controllers, so a change to that
// page must suit both. The activities and multi-sku-counts states do the reverse: one controller
// serves two pages. The department list is the only state that names a view, sf-tool-main, as it
// is shown inside the frame of sales-floor-tool. Where an entry sets no cache, the default of
// defineState applies. The manual order names item-lookup as its beginning, and its place also
// expects a live item that is not among the URL parameters.
routerHelper.configureStates([
  defineState('main-sales-floor-tool', {
    startsAfresh: true,
    page: SalesFloorToolMainPage,
    controller: SalesFloorToolMainController,
  }),
  defineState('sales-floor-tool', {
    beginsAt: 'main-sales-floor-tool',
    page: SalesFloorToolPage,
    controller: SalesFloorToolController,
  }),
  defineState('sales-floor-tool.activities-dept-list', {
    view: 'sf-tool-main',
    page: DeptListPage,
    controller: ActivitiesDeptListController,
  }),
  defineState('activities', {
    page: ActivitiesFlowPage,
    controller: ActivityFlowController,
  }),
  defineState('multi-sku-counts', {
    page: MultiSkuCountsPage,
    controller: ActivityFlowController,
  }),
  defineState('activities-dept-item-list', {
    page: DeptItemListPage,
    controller: ActivitiesDeptItemListController,
  }),
  defineState('activities-bin-search', {
    page: BinChoice,
    controller: ActivitiesBinSearchListController,
  }),
  defineState('edit-inventory', {
    page: EditInventoryPage,
    controller: EditInventoryController,
  }),
  defineState('edit-inventory-tallis-and-intl', {
    page: EditInventoryPage,
    controller: editInventoryControllerTallisAndIntl,
  }),
  defineState('counts-on-demand-dept-list', {
    cache: 'always',
    page: CountsOnDemandPage,
    controller: CountsOnDemandDeptListController,
  }),
  defineState('item-lookup', {
    page: ItemInfoPage,
    controller: ItemInfoController,
  }),
  defineState('sw-item-lookup', {
    page: OverstatedItemPage,
    controller: OverstatedItemController,
  }),
  defineState('items-in-xref', {
    page: ItemsInXRefPage,
    controller: ItemsInXRefController,
  }),
  defineState('create-local-70-type', {
    cache: 'always',
    page: CreateItemPage,
    controller: NOFCreateItemController,
  }),
  defineState('create-local-70-type-vendor', {
    beginsAt: 'create-local-70-type',
    // The vendor of the last visit would still be chosen, so a tap on it would do nothing.
    cache: false,
    page: VendorPage,
    controller: VendorNofController,
  }),
  defineState('manual-order-main', {
    beginsAt: 'item-lookup',
    cache: 'always',
    page: ManualOrderMainPage,
    controller: ManualOrderMainController,
  }),
  defineState('vml-item-reprint', {
    cache: false,
    page: VmlItemReprintPage,
    controller: VmlItemReprintController,
  }),
])

/**
 * Vite replaces this call at build time with an object that maps each matching path to a function
 * importing that file, so no locale is loaded until its function is called. The pattern must stay
 * a literal string.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
