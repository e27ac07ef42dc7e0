/*
 * Ties a get to the shared bin-picking dialog: the caller decides what follows each outcome, while
 * the item lookup and the events are bound to the get here. The get must already have a bin.
 */
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { pickFromBin } from '@/shared/picks/pick-from-bin'
import { logEvent } from '../working-a-section/events'
import { itemOf, type Get } from './get'

/** Picks an item from the first bin that holds it. Resolves when the associate has answered the dialog. */
export const pickGet = (
  get: Get,
  outcome: { whenPicked: () => void; whenUnanswered: () => void; whenNew: () => void },
) =>
  pickFromBin({
    ...outcome,
    upc: Number(get.upcNumber),
    findItem: () => findItem(get),
    bin: get.bins![0]!,
    appSection: 'Section Work',
    report: (action, by, quantities) => logEvent(action, by, { item: { ...itemOf(get), ...quantities } }),
  })

async function findItem(get: Get) {
  const asked = PickingServicesPublic.GetOruItemInfoForUPC({ user: user.getUser(), upc: get.upcNumber })
  // Logged before the answer is awaited, so a lookup that fails still leaves its event.
  logEvent('BIN', 'SYSTEM', { item: itemOf(get) })
  // Without an answer, this resolves to undefined instead of throwing.
  return (await answerTo(asked, 'errGetPick'))?.oruItemInfo
}
