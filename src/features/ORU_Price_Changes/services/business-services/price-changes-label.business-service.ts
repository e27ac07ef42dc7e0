import { reactive } from 'vue'
import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { appCache } from '@/core/app-cache'
import { text } from '@/core/text'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'

/** Sent as the label's code if the back end must not print a label. */
export const NO_LABEL = '-1'

const WITHOUT_LABEL = 'pricesWithoutLabel'

/** The retail groups whose new prices go without a label for now. */
function withoutLabel(): Set<string> {
  if (!appCache().has(WITHOUT_LABEL)) appCache().add(WITHOUT_LABEL, reactive(new Set()))
  return appCache().get(WITHOUT_LABEL)!
}

/** "No Label" holds for the work at hand only. This is called when the next work begins. */
export function endNoLabel(retailGroup?: string) {
  if (retailGroup === undefined) withoutLabel().clear()
  else withoutLabel().delete(retailGroup)
}

/**
 * The label for a new price, and its printer. Both may be empty. Each retail group has its own. A price that the store
 * sets itself has none, so the name of its kind takes that place, such as "Temp Price Action".
 */
export function priceLabel(retailGroup: string): LabelFormatEntry & { printer: string } {
  const { printer, priceLabels } = $printerSetup.getCurrentSettings()
  const label = priceLabels[retailGroup] ?? sharedLabel() ?? { code: '', description: '' }
  const none = withoutLabel().has(retailGroup) && { code: NO_LABEL, description: text('noLabel') }
  return { printer, ...label, ...none }
}

/** As long as all retail groups have the same label, it is also the one for prices without a group. */
function sharedLabel() {
  const [first, ...others] = Object.values($printerSetup.getCurrentSettings().priceLabels)
  return others.every(({ code, printer }) => code === first!.code && printer === first!.printer)
    ? first
    : undefined
}

/** What the printer setup begins with. A new retail group is offered the first one's label, or the one for items. */
export function labelToOffer(retailGroup: string): ReturnType<typeof priceLabel> {
  const { labels, priceLabels } = $printerSetup.getCurrentSettings()
  const { printer, ...known } = priceLabel(retailGroup)
  const { code, description } = known.code ? known : (Object.values(priceLabels)[0] ?? labels.items ?? known)
  return { printer, code, description }
}

/** Whether a new price gets a label, or the associate wants none. */
export function isLabelKnown(retailGroup: string) {
  const { printer, code } = priceLabel(retailGroup)
  return code === NO_LABEL || (!!printer && !!code)
}

/** Whether the associate has made this choice for this very retail group. */
export const isPrinterSetUp = (retailGroup: string) =>
  isLabelKnown(retailGroup) &&
  (withoutLabel().has(retailGroup) || retailGroup in $printerSetup.getCurrentSettings().priceLabels)

/** Keeps the printer and the label that the associate has chosen for a retail group. */
export function setUpPrinter(retailGroup: string, printer: string, label: LabelFormatEntry) {
  const settings = $printerSetup.getCurrentSettings()
  const { priceLabels } = settings
  const known = priceLabels[retailGroup]
  // One printer is for all work, and if it is replaced, then for all. But a retail group that begins with another
  // printer than the groups before it keeps that one for itself.
  const mayDiffer = known ? 'printer' in known : Object.keys(priceLabels).length > 0
  if (!mayDiffer || !settings.printer) $printerSetup.setCurrentSettings({ printer })
  const isOwn = !!printer && printer !== settings.printer
  endNoLabel(retailGroup)
  if (label.code === NO_LABEL) withoutLabel().add(retailGroup)
  else priceLabels[retailGroup] = isOwn ? { ...label, printer } : { ...label }
}

/** The label format and what it is used for. */
export const labelFacts = (retailGroup: string) => ({
  titleLft: text('labelFormat'),
  itemDsc1: priceLabel(retailGroup).description,
  titleRgt: text('retailGroup'),
  itemDsc2: retailGroup,
})

/** Sticky labels are printed separately, one for each piece on the sales floor. */
export const isSticky = (retailGroup: string) => priceLabel(retailGroup).description === '1x1LABEL'

const AUTO_PRINT = 'priceChangesAutoPrint'

/** Whether sticky labels are printed without asking for their number. */
export const printsByItself = () => appCache().get<boolean>(AUTO_PRINT) ?? true
export const setPrintsByItself = (isOn: boolean) => appCache().add(AUTO_PRINT, isOn)
