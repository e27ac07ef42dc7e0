/*
 * Lists for each markdown and waste state the controller path and the services and widgets it
 * uses, all as strings. The service names are resolved through servicePaths. Among the widgets,
 * veskFooter and QtyRangeInput get their paths here, while ItemInfoHeader and RefactoredQtyInput
 * appear by name alone. Since nothing is imported, a misspelt path is not caught as a broken
 * import.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

/**
 * Prefix for everything under vesk_markdowns. VeskServices and its adapter lie one level higher
 * and are written out in full.
 */
const folder = 'ORU_VESK/vesk_markdowns'

/**
 * One object shared by the three scanner states, as they run the same controller. A change here
 * reaches all three, so a state that comes to need its own services or widgets needs its own
 * entry.
 */
const scanner = {
  controller: `${folder}/vesk-item-scanner/vesk-item-scanner.controller`,
  services: ['VeskServices', 'VeskMarkDownItem', 'VeskScannerHelper', 'VeskDataService'],
}

/**
 * The keys under `states` match the eleven names in the feature module, so both lists change
 * together. Folder names do not always follow the state: vesk-waste-item-entry has its controller
 * in vesk-waste-entry-item. The names in `services` and `widgets` must be spelled exactly like the
 * keys below, including the mixed capitals of VeskMarkDownItem and VeskMarkdownCorrectionService.
 */
export default {
  module: 'oru.vesk',
  states: {
    'vesk-single-markdown': {
      controller: `${folder}/vesk-single-markdown/vesk-single-markdown.controller`,
      services: [
        'VeskServices',
        'VeskMarkDownItem',
        'veskPopUp',
        'veskGlobalPrintTaskService',
        'VeskDataService',
      ],
      widgets: ['veskFooter', 'QtyRangeInput', 'RefactoredQtyInput'],
    },
    'vesk-item-scanner': scanner,
    'vesk-printer-setup': {
      controller: `${folder}/vesk-printer-setup/vesk-printer-setup.controller`,
      services: ['VeskMarkDownItem', 'veskGlobalPrintTaskService', 'veskPopUp'],
      widgets: ['veskFooter'],
    },
    'vesk-get-price': {
      controller: `${folder}/vesk-get-price/vesk-get-price.controller`,
      services: ['VeskMarkDownItem', 'veskPopUp', 'veskGlobalPrintTaskService'],
      widgets: ['veskFooter'],
    },
    'vesk-reprint-last-label': {
      controller: `${folder}/vesk-reprint-last-label/vesk-reprint-last-label.controller`,
      services: ['veskPopUp', 'veskGlobalPrintTaskService'],
      widgets: ['veskFooter', 'QtyRangeInput'],
    },
    'vesk-markdown-correction': {
      controller: `${folder}/vesk-markdown-correction/vesk-markdown-correction.controller`,
      services: ['VeskMarkDownItem', 'veskPopUp', 'VeskMarkdownCorrectionService'],
      widgets: ['veskFooter', 'QtyRangeInput', 'ItemInfoHeader', 'RefactoredQtyInput'],
    },
    'vesk-markdown-correction-scanner': scanner,
    'vesk-waste-entry-scan': scanner,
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
    'vesk-multiple-scan-item': {
      controller: `${folder}/vesk-multiple-scan-item/vesk-multiple-scan-item.controller`,
      services: [
        'VeskServices',
        'VeskMarkDownItem',
        'VeskScannerHelper',
        'veskPopUp',
        'veskGlobalPrintTaskService',
      ],
      widgets: ['ItemInfoHeader'],
    },
  },
  servicePaths: {
    VeskServices: ['ORU_VESK/services/vesk.services', 'ORU_VESK/services/adapters/vesk-adapter.service'],
    VeskMarkDownItem: [`${folder}/services/vesk-markdown-item.service`],
    VeskScannerHelper: [`${folder}/services/vesk-scanner-helper.service`],
    VeskDataService: [`${folder}/services/vesk-data.service`],
    veskGlobalPrintTaskService: [`${folder}/services/vesk-global-print-task.service`],
    VeskMarkdownCorrectionService: [`${folder}/services/vesk-markdown-correction.service`],
    veskPopUp: [`${folder}/widgets/vesk-popup/vesk-popup`],
  },
  widgetPaths: {
    veskFooter: { path: `${folder}/widgets/vesk-footer/vesk-footer` },
    QtyRangeInput: { path: `${folder}/widgets/range-qty-input/qty-input.directive` },
  },
} satisfies FeatureRows
