import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { currency } from '@/core/formats/number-formats'
import { unlogged, type WhenFailed } from '@/kit/ask-back-end'
import { isStillTrue } from '@/kit/still-true'
import type { MarkdownItem } from './vesk-markdown-item.service'

/**
 * Checks, before a markdown or a waste entry is recorded, that the item still has the price on the screen. The form
 * stays open while the associate does other work, and a markdown of an old price may cost more than the item does now.
 * Prices on a markdown label or in the barcode don't change.
 */
export async function isStillPriced(
  item: MarkdownItem,
  whenFailed: WhenFailed,
  whenNew?: () => unknown,
): Promise<boolean> {
  if (item.veskBarcodeData || item.isPriceEmbedded) return true
  return isStillTrue({
    shown: item.retail,
    async read() {
      const asked = { upc: item.upc, forApp: true } as const
      const { price } = await unlogged(ItemLookupServicesPublic.GetProductOffering, asked)
      return Number(price?.amount.value)
    },
    whenNew(price) {
      item.retail = item.pricePerLb = price
      whenNew?.()
      return `${item.description ?? item.itemNbr}: ${currency(price)}`
    },
    title: 'changedMeanwhile',
    whenFailed,
  })
}
