/*
 * Reprints the labels of one item and tells the caller whether this was given up. Sticky labels go
 * out as one job, while shelf labels are sent one place at a time. The kind of label, its code and
 * the printer are asked for without naming the item's retail group.
 */
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { loggedTogether } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import type { ActivatedItem } from '../../services/business-services/last-batch'
import {
  chosenLabelType,
  isSticky,
  priceLabel,
} from '../../services/business-services/price-changes-label.business-service'
import { printStickyLabels } from '../../services/business-services/sticky-labels'
import { PRICE_CHANGES, tellFailure } from '../../services/telling'

const NO_PLACE = '0000-0000-0000'

/** Prints the labels of an item again: one for each of its places, or one for each piece. */
export async function reprintItem(item: ActivatedItem): Promise<{ isGivenUp: boolean }> {
  const call = loggedTogether(PRICE_CHANGES, { application_name: 'ORU' })
  const title = () => `${text('reprinting')} ${item.description}`

  function printForPlace(place: string) {
    // A place is three parts joined by hyphens, so '12-3-45' gives category '12', section '3' and
    // position '45'.
    const [ModularCategory, modularSection, modularPosition] = place.split('-')
    return call(PrinterServicesPublic.printShelfLabel, {
      itemNbr: item.itemNumber,
      code: chosenLabelType(),
      printer: priceLabel().printer,
      ModularCategory,
      modularSection,
      modularPosition,
      labelQty: 1,
    })
  }

  if (isSticky()) {
    const isPrinted = $oruLoading.during(printStickyLabels(item), { title, isChange: true }).then(() => true)
    // Any rejection of the sticky job, including a cancelled wait, becomes isGivenUp and is not
    // thrown to the caller.
    return { isGivenUp: !(await isPrinted.catch(() => false)) }
  }
  const tellUnprinted = () => tellFailure('failedToReprintItem', 2500)
  // An item without places still gets one label, with NO_PLACE filling the three parts.
  for (const place of item.places.length ? item.places : [NO_PLACE])
    await succeeds(item.description, printForPlace(place), tellUnprinted, { title, canCancel: false })
  return { isGivenUp: false }
}
