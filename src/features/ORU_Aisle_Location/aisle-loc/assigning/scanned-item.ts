import type { OruItemInfo } from '@/back-end/adapters/item-info'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'

/** Whether a scan can be the label of an item or of a section. */
export const isNumber = (scanned: string | undefined): scanned is string =>
  !!scanned?.trim() && isFinite(Number(scanned))

/** Looks up a scanned item. */
export async function scannedItem(upc: string): Promise<OruItemInfo | undefined> {
  const options = { user: user.getUser(), upc }
  const answer = await answerTo(
    PickingServicesPublic.GetOruItemInfoForUPC(options),
    inPopup('errItemDetails'),
  )
  return answer?.oruItemInfo
}
