import { $stateLoader } from '@/core/screens/state-loader'
import { offerPlaces, WEIGHED, type LabelledItem } from './printing-labels/labels'
import { multiLabelPrinting } from './printing-labels/multi-label'
import { printItem } from './printing-labels/print-item'
import { printItemLabel } from './printing-labels/print-item-label'
import { printAL, printALSection, printBin, printPallet } from './printing-labels/print-places'
import { printSigns } from './printing-labels/print-signs'
import { getCurrentSettings, offerPrinter, type PrinterSettings } from './printing-labels/printer-settings'
import { autoPrintOption } from './setting-up/auto-print'
import { showSetup } from './setting-up/show-setup'

/**
 * Prints labels and signs, and tells the associate how that ended. Without a linked printer, nothing is printed. A
 * feature then opens the setup, where the associate links a printer, chooses a label type and prints.
 */
export const $printerSetup = {
  getCurrentSettings,

  /** Changes the settings, for example to link a printer that another screen has scanned. Ignores empty values. */
  setCurrentSettings(changes: Partial<PrinterSettings>) {
    const given = Object.entries(changes).filter(([, value]) => value)
    Object.assign(getCurrentSettings(), Object.fromEntries(given))
    offerPrinter(changes.printer)
  },

  isAutoPrintOn: () => getCurrentSettings().autoPrint,

  /** No screen uses this function. The printer setup changes the setting itself. */
  setAutoPrint(isOn: boolean) {
    getCurrentSettings().autoPrint = isOn
  },

  autoPrintOption,

  /** Whether labels of weighed packages are chosen, which are made from the package's old label. */
  isInVmlMode: () => getCurrentSettings().labels.items?.code === WEIGHED,

  show: showSetup,

  offerPlaces,

  showSigns: (item: LabelledItem) => void $stateLoader.go('print-signs', { item }),

  printItem,
  printItemLabel,
  multiLabelPrinting,
  printBin,
  printAL,
  printALSection,
  printPallet,
  printSigns,
}
