import type { StateDefinition } from '@/ORU_Mobile/core/screens/screen'
import { VisualMerchController } from './visual-merchandising.controller'
import VisualMerchPage from './visual-merchandising.vue'

export const visualMerchandisingStates: StateDefinition[] = [
  {
    state: 'visualMerch',
    config: { url: '/visualMerch', cache: false, page: VisualMerchPage, controller: VisualMerchController },
  },
]
