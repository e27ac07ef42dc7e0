import { reactive } from 'vue'
import { appCache } from '@/core/app-cache'
import { text } from '@/core/text'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'

/** Sent as the label's code if the back end must not print a label. */
export const NO_LABEL = '-1'

const CHOICE = 'priceChangesLabelChoice'

/** Whether price changes go without a label. The label settings for other screens stay as they are. */
export function labelChoice(): { isNone: boolean } {
  if (!appCache().has(CHOICE)) appCache().add(CHOICE, reactive({ isNone: false }))
  return appCache().get(CHOICE)!
}

/** The label for a new price, and its printer. */
export function priceLabel() {
  const { printer, labelType, description } = $printerSetup.getCurrentSettings()
  return labelChoice().isNone
    ? { printer, labelType: NO_LABEL, description: text('noLabel') }
    : { printer, labelType, description }
}

/** The label format and what it is used for. */
export const labelFacts = (retailGroup: string) => ({
  titleLft: text('labelFormat'),
  itemDsc1: priceLabel().description,
  titleRgt: text('retailGroup'),
  itemDsc2: retailGroup,
})

/** The code of the label for requests. Without a choice it is 0. */
export const chosenLabelType = () => priceLabel().labelType || '0'

export function isPrinterSetUp() {
  const { printer, labelType } = priceLabel()
  return labelType === NO_LABEL || (!!printer && !!labelType)
}

/** Price changes by the store use the label that is set for the printer, so only a printer is needed. */
export function isPrinterLinked() {
  const { printer, labelType } = priceLabel()
  return labelType === NO_LABEL || !!printer
}

/** Sticky labels are printed separately, one for each piece on the sales floor. */
export const isSticky = () => priceLabel().description === '1x1LABEL'

const AUTO_PRINT = 'priceChangesAutoPrint'

/** Whether sticky labels are printed without asking for their number. */
export const printsByItself = () => appCache().get<boolean>(AUTO_PRINT) ?? true
export const setPrintsByItself = (isOn: boolean) => appCache().add(AUTO_PRINT, isOn)
