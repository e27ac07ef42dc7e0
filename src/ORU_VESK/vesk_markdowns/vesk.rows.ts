import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_VESK/vesk_markdowns'

export default {
  module: 'oru.vesk',
  states: {
    'vesk-waste-entry-scan': {
      controller: `${folder}/vesk-item-scanner/vesk-item-scanner.controller`,
      services: ['VeskServices', 'VeskMarkDownItem', 'VeskScannerHelper', 'VeskDataService'],
    },
    'vesk-waste-item-entry': {
      controller: `${folder}/vesk-waste-entry-item/vesk-waste-entry-item.controller`,
      services: ['VeskServices', 'VeskMarkDownItem', 'veskPopUp'],
      widgets: ['veskFooter', 'RefactoredQtyInput', 'QtyRangeInput'],
    },
    'vesk-markdown-zero': {
      controller: `${folder}/vesk-markdown-zero/vesk-markdown-zero.controller`,
      services: ['VeskServices', 'veskPopUp', 'VeskDataService'],
      widgets: ['veskFooter', 'QtyRangeInput'],
    },
  },
  servicePaths: {
    VeskServices: ['ORU_VESK/services/vesk.services', 'ORU_VESK/services/adapters/vesk-adapter.service'],
    VeskMarkDownItem: [`${folder}/services/vesk-markdown-item.service`],
    VeskScannerHelper: [`${folder}/services/vesk-scanner-helper.service`],
    VeskDataService: [`${folder}/services/vesk-data.service`],
    veskPopUp: [`${folder}/widgets/vesk-popup/vesk-popup`],
  },
  widgetPaths: {
    veskFooter: { path: `${folder}/widgets/vesk-footer/vesk-footer` },
    QtyRangeInput: { path: `${folder}/widgets/range-qty-input/qty-input.directive` },
  },
} satisfies FeatureRows
