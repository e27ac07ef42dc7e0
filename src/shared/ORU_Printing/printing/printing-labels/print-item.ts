import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { $oruLoading } from '@/core/overlays/loading'
import { $stateLoader } from '@/core/screens/state-loader'
import { loggedTogether } from '@/kit/ask-back-end'
import { isShelfLabel, offerPlaces, WEIGHED, type LabelledItem } from './labels'
import { multiLabelPrinting } from './multi-label'
import { printItemLabel } from './print-item-label'
import { getCurrentSettings } from './printer-settings'

interface ItemPrint {
  /** The default is the type that the associate has chosen for items. */
  label?: LabelFormatEntry
  itemInfo?: LabelledItem
  /** The item's places on the shelf, as in "0092-0001-0003". */
  places?: readonly string[]
}

/**
 * Prints a label for an item, and resolves once it is printed. With `itemInfo`, some types first ask for the quantity
 * or the package. A shelf label without `places` is printed for all places of the item.
 */
export async function printItem(
  itemNbr: string,
  { label = getCurrentSettings().labels.items, itemInfo, places }: ItemPrint = {},
) {
  const { printer } = getCurrentSettings()
  if (!printer || !label) return
  const { code, description } = label
  if (itemInfo && code === WEIGHED) return void $stateLoader.go('vml-item-reprint', { itemNbr })
  if (itemInfo && (code === 'm' || description === '1x1LABEL'))
    return void multiLabelPrinting(label, itemInfo)
  // `quietly` keeps the associate signed in until the label is sent.
  const wanted = places ?? (isShelfLabel(code) ? await $oruLoading.quietly(shelvesOf(itemNbr)) : [])
  // The associate may have linked another printer since.
  await printItemLabel(itemNbr, label, { places: wanted, printer })
}

/** The places of an item on the shelf. The list is empty if they can't be read, and the label then names no place. */
export async function shelvesOf(itemNbr: string): Promise<string[]> {
  const asked = { itemNbr, allLocations: true }
  const call = loggedTogether('Printing', asked)
  try {
    const { modular } = await call(ItemLookupServicesPublic.GetProductLocations, { ...asked, forApp: true })
    return offerPlaces(itemNbr, modular)
  } catch {
    return []
  }
}
