import type { StateDefinition } from '@/ORU_Mobile/core/screens/screen'
import BinListSearchPage from '@/ORU_Binning/binning/bin-list-search.vue'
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
import MultiSkuCountsPage from './multi-sku-counts-flow.vue'
import { SalesFloorToolController } from './sales-floor-tool.controller'
import SalesFloorToolPage from './sales-floor-tool.vue'

export const salesFloorToolStates: StateDefinition[] = [
  {
    state: 'main-sales-floor-tool',
    config: {
      url: '/main-sales-floor-tool',
      page: SalesFloorToolMainPage,
      controller: SalesFloorToolMainController,
    },
  },
  {
    state: 'sales-floor-tool',
    config: { url: '/sales-floor-tool', page: SalesFloorToolPage, controller: SalesFloorToolController },
  },
  {
    state: 'sales-floor-tool.activities-dept-list',
    config: {
      url: '/sales-floor-tool/activities-dept-list',
      view: 'sf-tool-main',
      page: DeptListPage,
      controller: ActivitiesDeptListController,
    },
  },
  {
    state: 'activities',
    config: { url: '/activities?dept', page: ActivitiesFlowPage, controller: ActivityFlowController },
  },
  {
    state: 'multi-sku-counts',
    config: { url: '/multi-sku-counts?dept', page: MultiSkuCountsPage, controller: ActivityFlowController },
  },
  {
    state: 'activities-dept-item-list',
    config: {
      url: '/activities-dept-item-list?dept',
      page: DeptItemListPage,
      controller: ActivitiesDeptItemListController,
    },
  },
  {
    state: 'activities-bin-search',
    config: {
      url: '/activities-bin-search?binSearchStr',
      page: BinListSearchPage,
      controller: ActivitiesBinSearchListController,
    },
  },
  {
    state: 'edit-inventory',
    config: {
      url: '/edit-inventory?upc&isItemCounted&countedQty&deptNbr&alwaysSaveSalesFloorOnUpdate&applicationName&isScanned&countReason&isFoF&scannedGets&isSipc&allowZeroOh',
      page: EditInventoryPage,
      controller: EditInventoryController,
    },
  },
  {
    state: 'edit-inventory-tallis-and-intl',
    config: {
      url: '/edit-inventory-tallis-and-intl?upc&isItemCounted&countedQty&deptNbr&alwaysSaveSalesFloorOnUpdate&applicationName&isScanned&countReason',
      page: EditInventoryPage,
      controller: editInventoryControllerTallisAndIntl,
    },
  },
  {
    state: 'counts-on-demand-dept-list',
    config: {
      url: '/counts-on-demand-dept-list',
      page: CountsOnDemandPage,
      controller: CountsOnDemandDeptListController,
    },
  },
  {
    state: 'item-lookup',
    config: { url: '/item-lookup?upc&editMode&success', page: ItemInfoPage, controller: ItemInfoController },
  },
  {
    state: 'items-in-xref',
    config: { url: '/items-in-mod?itemNbr', page: ItemsInXRefPage, controller: ItemsInXRefController },
  },
  {
    state: 'create-local-70-type',
    config: {
      url: '/create-local-70-type?UPC&vendorId',
      page: CreateItemPage,
      controller: NOFCreateItemController,
    },
  },
  {
    state: 'create-local-70-type-vendor',
    config: { url: '/create-local-70-type-vendor?vendor', page: VendorPage, controller: VendorNofController },
  },
]
