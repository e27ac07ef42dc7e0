import type { StateDefinition } from '@/ORU_Mobile/core/screens/screen'
import { NOFCreateItemController } from './create-local-70-type.controller'
import CreateItemPage from './create-local-70-type.vue'
import { VendorNofController } from './create-local-70-type-vendor.controller'
import VendorPage from './create-local-70-type-vendor.vue'
import { ItemInfoController } from './item-info.controller'
import ItemInfoPage from './item-info.vue'
import { ItemsInXRefController } from './items-in-xref.controller'
import ItemsInXRefPage from './items-in-xref.vue'
import { SalesFloorToolMainController } from './main-sales-floor-tool.controller'
import SalesFloorToolMainPage from './main-sales-floor-tool.vue'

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
