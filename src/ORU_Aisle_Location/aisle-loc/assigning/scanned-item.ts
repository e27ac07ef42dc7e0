import { inPopup } from '@/ORU_Mobile/core/telling'
import { answerTo } from '@/ORU_Mobile/core/ask-back-end'
import type { OruItemInfo } from '@/ORU_SOAPClient/adapters/item-info'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'

/** Whether a scan can be the label of an item or of a section. */
export const isNumber = (scanned: string | undefined): scanned is string =>
  !!scanned?.trim() && isFinite(Number(scanned))

/** The item behind a scan. */
export async function scannedItem(upc: string): Promise<OruItemInfo | undefined> {
  const options = { user: user.getUser(), upc }
  const answer = await answerTo(
    PickingServicesPublic.GetOruItemInfoForUPC(options),
    inPopup('errItemDetails'),
  )
  return answer?.oruItemInfo
}
