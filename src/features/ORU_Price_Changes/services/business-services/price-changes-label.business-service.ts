import { reactive } from 'vue'
import { appCache } from '@/core/app-cache'
import { text } from '@/core/text'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'

/** In place of a label's code: the back end prints none. */
export const NO_LABEL = '-1'

const CHOICE = 'priceChangesLabelChoice'

/** Price changes may go without a label. What the associate prints elsewhere stays as it is. */
export function labelChoice(): { isNone: boolean } {
  if (!appCache().has(CHOICE)) appCache().add(CHOICE, reactive({ isNone: false }))
  return appCache().get(CHOICE)!
}

/** The label that a new price gets, and its printer. */
export function priceLabel() {
  const { printer, labelType, description } = $printerSetup.getCurrentSettings()
  return labelChoice().isNone
    ? { printer, labelType: NO_LABEL, description: text('noLabel') }
    : { printer, labelType, description }
}

/** Which label is printed, and for what. */
export const labelFacts = (retailGroup: string) => ({
  titleLft: text('labelFormat'),
  itemDsc1: priceLabel().description,
  titleRgt: text('retailGroup'),
  itemDsc2: retailGroup,
})

/** As requests name it. Without a choice it is 0. */
export const chosenLabelType = () => priceLabel().labelType || '0'

export function isPrinterSetUp() {
  const { printer, labelType } = priceLabel()
  return labelType === NO_LABEL || (!!printer && !!labelType)
}

/** The store's own price changes take whatever label the printer is set to. */
export function isPrinterLinked() {
  const { printer, labelType } = priceLabel()
  return labelType === NO_LABEL || !!printer
}

/** They are printed apart, one for each piece on the sales floor. */
export const isSticky = () => priceLabel().description === '1x1LABEL'

const AUTO_PRINT = 'priceChangesAutoPrint'

/** Sticky labels are printed without asking how many. */
export const printsByItself = () => appCache().get<boolean>(AUTO_PRINT) ?? true
export const setPrintsByItself = (isOn: boolean) => appCache().add(AUTO_PRINT, isOn)
