/*
 * Lists, as strings and without importing anything, the controller, services and widgets of each
 * printing state; the state names must match those registered with the router.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Printing/printing'

export default {
  module: 'oru.printing',
  states: {
    'printer-setup': { controller: `${folder}/printer-setup.controller`, services: [], widgets: ['Footer'] },
    'print-signs': {
      controller: `${folder}/print-signs.controller`,
      services: [],
      widgets: ['QtyInput', 'Footer'],
    },
    'batch-queue': {
      controller: `${folder}/batch-queue.controller`,
      services: ['AisleLocationServices'],
      widgets: ['Footer'],
    },
  },
} satisfies FeatureRows
