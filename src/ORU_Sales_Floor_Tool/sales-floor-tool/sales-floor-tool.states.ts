import type { StateDefinition } from '@/ORU_Mobile/core/screens/screen'
import { ItemInfoController } from './item-info.controller'
import ItemInfoPage from './item-info.vue'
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
]
