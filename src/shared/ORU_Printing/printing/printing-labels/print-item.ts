import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { $oruLoading } from '@/core/overlays/loading'
import { $stateLoader } from '@/core/screens/state-loader'
import { loggedTogether } from '@/kit/ask-back-end'
import { isShelfLabel, offerPlaces, WEIGHED, type LabelledItem } from './labels'
import { multiLabelPrinting } from './multi-label'
import { printItemLabel, type ItemPrint } from './print-item-label'
import { getCurrentSettings } from './printer-settings'

/**
 * Prints the chosen label of an item, and resolves once it is printed. Given the item's record, some labels ask first
 * how many are wanted, or which package is meant. Shelf labels without places are printed for every place that the item
 * has.
 */
export async function printItem(
  itemNbr: string,
  { itemInfo, places, shouldPrintQRB }: ItemPrint & { itemInfo?: LabelledItem } = {},
) {
  const { printer, labelType: code, description } = getCurrentSettings()
  if (!printer) return
  const label = { code, description }
  if (itemInfo && code === WEIGHED) return void $stateLoader.go('vml-item-reprint', { itemNbr })
  if (itemInfo && (code === 'm' || description === '1x1LABEL'))
    return void multiLabelPrinting(label, itemInfo)
  // The associate stays signed in until the label is sent.
  const wanted = places ?? (isShelfLabel(code) ? await $oruLoading.quietly(findPlaces(itemNbr)) : [])
  // By now the associate may be linking another printer.
  await printItemLabel(itemNbr, label, { places: wanted, shouldPrintQRB, printer })
}

/** Without an answer the label names no place. */
export async function findPlaces(itemNbr: string): Promise<string[]> {
  const asked = { itemNbr, allLocations: true }
  const call = loggedTogether('Printing', asked)
  try {
    const { modular } = await call(ItemLookupServicesPublic.GetProductLocations, { ...asked, forApp: true })
    return offerPlaces(itemNbr, modular)
  } catch {
    return []
  }
}
