import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { logEvent } from '../working-a-section/events'

/**
 * Checks whether the scanned item can replace one that is wanted, because both are in the same cross-reference chain.
 * If not, a message says so.
 */
export async function findInChain<Get>(scanned: string, withUpc: (upc: string) => Get | undefined) {
  const asked = ItemLookupServicesPublic.GetProductOffering({ user: user.getUser(), upc: scanned })
  logEvent('LOG_CHECK_XREFS', 'SYSTEM', { item: { upc: scanned } })
  const offering = await answerTo(asked, 'errItemDetails')
  if (!offering) return
  const { indicators, item } = offering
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
