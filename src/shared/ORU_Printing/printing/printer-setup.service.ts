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
 * Prints labels and signs, and tells the associate how that ended. Nothing is printed while no printer is linked:
 * a feature opens the setup then, where the associate links one, chooses a label type and prints.
 */
export const $printerSetup = {
  getCurrentSettings,

  /** Links a printer that was scanned elsewhere, say. What is empty, off or absent stays as it is. */
  setCurrentSettings(changes: Partial<PrinterSettings>) {
    const given = Object.entries(changes).filter(([, value]) => value)
    Object.assign(getCurrentSettings(), Object.fromEntries(given))
    offerPrinter(changes.printer)
  },

  isAutoPrintOn: () => getCurrentSettings().autoPrint,

  setAutoPrint(isOn: boolean) {
    getCurrentSettings().autoPrint = isOn
  },

  autoPrintOption,

  /** Labels are made from those of weighed packages. */
  isInVmlMode: () => getCurrentSettings().labelType === WEIGHED,

  show: showSetup,

  offerPlaces,

  showSigns(item: LabelledItem) {
    getCurrentSettings().signData = item
    void $stateLoader.go('print-signs')
  },

  printItem,
  printItemLabel,
  multiLabelPrinting,
  printBin,
  printAL,
  printALSection,
  printPallet,
  printSigns,
}
