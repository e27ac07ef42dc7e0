/*
 * Describes the visualMerch state as plain data: its controller's path, and no services or
 * widgets.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

export default {
  module: 'oru.visualMerch',
  states: {
    visualMerch: {
      controller: 'ORU_Visual_Merchandising/visual-merchandising/visual-merchandising.controller',
      services: [],
      widgets: [],
    },
  },
} satisfies FeatureRows
