/*
 * Tells the app-wide table which scripts stand behind the four pallet screens. The names under
 * `services` and `widgets` are keys, which `servicePaths` and `widgetPaths` resolve to scripts.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Manage_Pallet/manage-pallet'

/**
 * Of the widgets, only `CommonAisleService` gets its path here; `Footer`, `ExpDateInput` and
 * `QtyInput` are named without one.
 */
export default {
  module: 'oru.managePallet',
  states: {
    managePalletSearch: {
      controller: `${folder}/manage-pallet-search.controller`,
      services: [],
      widgets: ['CommonAisleService'],
    },
    managePallet: {
      controller: `${folder}/manage-pallet.controller`,
      services: ['ManagePalletServices'],
      widgets: ['Footer', 'CommonAisleService', 'ExpDateInput', 'QtyInput'],
    },
    createPallet: {
      controller: `${folder}/create-pallet.controller`,
      services: [],
      widgets: ['Footer', 'ExpDateInput', 'QtyInput'],
    },
    combinePallet: {
      controller: `${folder}/combine-pallet.controller`,
      services: ['ManagePalletServices'],
      widgets: ['Footer'],
    },
  },
  servicePaths: { ManagePalletServices: ['ORU_Manage_Pallet/services/managePallet.service'] },
  widgetPaths: {
    CommonAisleService: { path: 'ORU_Mobile/services/commonAisleServices.service' },
  },
} satisfies FeatureRows
