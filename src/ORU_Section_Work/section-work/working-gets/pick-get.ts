/*
 * Connects an item to get with the shared dialogue for picking from a bin, supplying the item
 * lookup, the bin and the event reporting. The item needs a filled `bins` list by then, since the
 * first entry is taken without a check.
 */
import { answerTo } from '@/ORU_Mobile/core/ask-back-end'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { pickFromBin } from '@/ORU_Widgets_Components/widgets/work-pick/pick-from-bin'
import { logEvent } from '../working-a-section/events'
import { itemOf, type Get } from './get'

/** Takes an item out of the first bin that holds it. Settles once the associate has answered. */
export const pickGet = (get: Get, outcome: { whenPicked: () => void; whenUnanswered: () => void }) =>
  pickFromBin({
    ...outcome,
    findItem: () => findItem(get),
    bin: get.bins![0]!,
    appSection: 'Section Work',
    // The quantities are spread last, so they win over fields of the same name from itemOf.
    report: (action, by, quantities) => logEvent(action, by, { item: { ...itemOf(get), ...quantities } }),
  })

async function findItem(get: Get) {
  const asked = PickingServicesPublic.GetOruItemInfoForUPC({ user: user.getUser(), upc: get.upcNumber })
  // Logged once the request is under way and before its answer, so the event says nothing about
  // success.
  logEvent('BIN', 'SYSTEM', { item: itemOf(get) })
  return (await answerTo(asked, 'errGetPick'))?.oruItemInfo
}
