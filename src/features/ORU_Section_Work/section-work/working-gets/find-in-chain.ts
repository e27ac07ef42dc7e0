import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { readLabel } from '@/shared/outs'
import { logEvent } from '../working-a-section/events'

/**
 * Finds the wanted item for a barcode that isn't its own: that of its case, or of another item in its
 * cross-reference chain. If there is none, a message says so.
 */
export async function findInChain<Get>(scanned: string, withUpc: (upc: string) => Get | undefined) {
  const asked = ItemLookupServicesPublic.GetProductOffering({ user: user.getUser(), upc: scanned })
  logEvent('LOG_CHECK_XREFS', 'SYSTEM', { item: { upc: scanned } })
  const offering = await answerTo(asked, 'errItemDetails')
  if (!offering) return
  const { indicators, item, globalTradeItem } = offering
  // A shelf label is scanned where the item is missing.
  const wanted = readLabel(scanned).upc && withUpc(globalTradeItem.gtin)
  if (wanted) return wanted
  const chain = indicators.isInCrossReferenceChain === 'true' ? await readChain(item.number) : []
  if (!chain) return
  for (const { upc } of chain) {
    const get = withUpc(String(upc))
    if (get) return get
  }
  $kvToastr.error(text('itemNotInGetList'), 3000)
}

const readChain = (itemNbr: string) =>
  answerTo(ItemLookupServicesPublic.GetItemXRefChain({ user: user.getUser(), itemNbr }), 'errCrossRef')
