/*
 * Leads from an item to the screen where its count or review is done, or to its cross-reference
 * details. The screen action code alone picks the count screen, and each screen gets its own set
 * of parameters.
 */
import type { PlaceName } from '@/core/screens/place'
import { $stateLoader } from '@/core/screens/state-loader'
import { note } from '@/kit/ask-back-end'
import { PRICE_CHANGES } from '../../services/telling'

interface ItemToCount {
  upc: string
  priceChangeId?: string
  screenActionCode: string
  countReason?: string
  /**
   * This is text, so only exactly 'true' counts. The text 'false' would be truthy in a plain
   * check.
   */
  isScanCountItem?: string
  /** Whether the store itself started the price change. Without the count, that price change is cancelled. */
  isSipc?: boolean
}

/** Opens the screen for what must be done before a price change can be activated. */
export function requestCount(item: ItemToCount) {
  const { upc, screenActionCode, isScanCountItem, isSipc } = item
  // A reason of only spaces becomes undefined, like a missing one.
  const countReason = item.countReason?.trim() || undefined
  const state = countScreenOf(screenActionCode)
  if (state === 'price-changes-store-initiated-review')
    return $stateLoader.go(state, { upc, sipcDescription: 'SI_INITIATEDCLEARANCE' })
  // The whole item travels as JSON text here. The code SCNT makes it a scan count even if the
  // item's own flag is not set.
  if (state === 'price-changes-financial-count')
    return $stateLoader.go(state, {
      item: JSON.stringify(item),
      isScanCountItem: isScanCountItem === 'true' || screenActionCode === 'SCNT',
      isSipc,
    })
  return $stateLoader.go(state, {
    upc,
    applicationName: isSipc ? countReason : 'PRICE_CHANGE',
    alwaysSaveSalesFloorOnUpdate: true,
    countReason,
    isSipc,
  })
}

/**
 * Any code not named here leads to the inventory screen, so a new code needs its own case if it
 * belongs elsewhere.
 */
const countScreenOf = (screenActionCode: string) =>
  screenActionCode === 'JCNT'
    ? 'price-changes-store-initiated-review'
    : ['CNT', 'SCNT'].includes(screenActionCode)
      ? 'price-changes-financial-count'
      : ('edit-inventory' satisfies PlaceName)

export function goToCrossReferenceDetails({ itemNumber }: { itemNumber: string }) {
  note(PRICE_CHANGES, {
    application_name: 'PRICE_CHANGES',
    itemNumber,
    serviceName: 'goToCrossReferenceDetails',
  })
  void $stateLoader.go('items-in-xref', { itemNbr: itemNumber })
}
