import { NONE_PENDING } from '@/back-end/adapters/product-offering'
import { bus } from '@/core/bus'
import { broadcast } from '@/core/events'
import { sum } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { UNCLEAR_MS } from '@/kit/changes'
import { inBackroom, type Count } from './count'
import type { CountOpener } from './count-opener'
import { hasNewShelfCap } from './count-rules'
import type { CountKind } from './what-to-send'
import { backroomChange } from '../item-on-screen/backroom-change'

interface CountOutcome {
  kind: CountKind
  isApproved: boolean
  /** The count was saved for later, not submitted. */
  isSaved?: boolean
}

/** Tells the associate the outcome of a count, and sends the new quantities to the other screens of the item. */
export function reportCount(count: Count, opener: CountOpener, outcome: CountOutcome) {
  const isReviewed = outcome.kind === 'salesFloor' && !outcome.isApproved && !opener.countsUnchanged
  const said = [messageOf(outcome, isReviewed), shelfCapMessage(count)].filter(Boolean).join(' ')
  if (count.isUnclear) $kvToastr.warning(said, UNCLEAR_MS)
  else (hasNewShelfCap(count) ? $kvToastr.error : $kvToastr.success)(said, isReviewed ? 7000 : undefined)

  const { info, indicators, pending, salesFloorQty = '' } = count
  const { upc, itemNbr } = info
  const { isApproved } = outcome
  backroomChange.forget()
  if (isApproved) {
    indicators.pendingSalesFloorCountQty = NONE_PENDING
    broadcast('refreshAlertsData', indicators, itemNbr)
  }
  const { onSalesFloor, backroom } = quantitiesAfter(count, opener, isApproved)
  broadcast('totalOHQtyUpdated', onSalesFloor, backroom, itemNbr)
  if (salesFloorQty !== '')
    broadcast('salesFloorQtyUpdated', salesFloorQty, isApproved, pending.salesFloorQty, upc, itemNbr)
}

function shelfCapMessage(count: Count) {
  if (hasNewShelfCap(count)) return count.shelfCapFailure ?? text('errShelfCapUpdate')
  return count.shelfCap.former !== undefined && text('shelfCapUpdated')
}

function messageOf({ kind, isApproved, isSaved }: CountOutcome, isReviewed: boolean) {
  if (isSaved) return text('itemSavedToPreWorkTabUntilUpdate')
  if (kind === 'onHand') return text(isApproved ? 'countAutoApproved' : 'countSentForApproval')
  if (kind === 'backroom') return text('updatesSaved')
  return [text('forSFCount'), isReviewed && text('salesFlrToolMgrReview')].filter(Boolean).join(' ')
}

/** Until a manager has approved a count, the quantities on record stay valid. */
function quantitiesAfter(count: Count, { countsBackroom }: CountOpener, isApproved: boolean) {
  const { salesFloorQty = '', backroomQty = '', onHand } = count
  const backroom = countsBackroom && isApproved ? backroomQty : inBackroom(count)
  return { onSalesFloor: isApproved ? salesFloorQty : sum(onHand.total, -backroom), backroom }
}

/**
 * Section work listens for the outcome on the bus. A count of the sales floor alone is only published once it is
 * approved.
 */
export function publishCount(count: Count, opener: CountOpener, { kind, isApproved }: CountOutcome) {
  if (!isApproved && kind !== 'onHand') return
  const { upc, scannedGets } = opener.params
  const { onSalesFloor, backroom } = quantitiesAfter(count, opener, isApproved)
  bus.broadcast('ON_HAND_EDIT_SYSTEM', {
    item: {
      upc,
      itemNbr: count.info.itemNbr,
      newQty: count.salesFloorQty,
      oldQty: count.pending.salesFloorQty,
      totalBackroomOHQty: backroom,
      autoApproval: isApproved,
      ...(isApproved ? { alerts: count.indicators } : { updatedSFQty: onSalesFloor }),
      scannedGets,
    },
  })
}

/** If the bins hold another quantity than the one on record, passes it on to the item screen. */
export function keepBackroomChange(count: Count) {
  const totalBROHQty = inBackroom(count)
  const updatedBRQty = sum(count.onHand.backroom, -totalBROHQty)
  if (!count.locations?.backroom.length || !updatedBRQty) return
  backroomChange.set({ updatedBRQty, totalBROHQty, itemNbr: count.info.itemNbr })
}
