import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

export const visualMerchandisingRows: FeatureRows = {
  module: 'oru.visualMerch',
  load: () => import('./visual-merchandising.module'),
  texts: [],
  states: {
    visualMerch: {
      controller: 'ORU_Visual_Merchandising/visual-merchandising/visual-merchandising.controller',
      services: [],
      widgets: [],
    },
  },
}
