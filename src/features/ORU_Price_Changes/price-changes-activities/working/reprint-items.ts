/*
 * Reprints a mixed batch in two steps: first the sticky labels, then the shelf labels. Each item's
 * own retail group decides its kind, code and printer. The item under way is shared by both steps
 * and feeds the title of the wait.
 */
import { shallowRef } from 'vue'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { loggedTogether } from '@/kit/ask-back-end'
import { tellUnprinted } from '@/shared/ORU_Printing/printing/printing-labels/outcome'
import type { ActivatedItem } from '../../services/business-services/last-batch'
import { isSticky, priceLabel } from '../../services/business-services/price-changes-label.business-service'
import { printStickyLabels } from '../../services/business-services/sticky-labels'
import { PRICE_CHANGES } from '../../services/telling'

const NO_PLACE = '0000-0000-0000'

/** Prints the labels of items again: one for each place of the item, or sticky labels for each piece. */
export async function reprintItems(items: readonly ActivatedItem[]) {
  const sticky = items.filter((item) => isSticky(item.retailGroupDescription))
  const underWay = shallowRef(items[0])
  const wait = { title: () => `${text('reprinting')} ${underWay.value?.description}`, isChange: true }

  async function printSticky() {
    for (const item of sticky) {
      underWay.value = item
      await printStickyLabels(item)
    }
  }
  // This only fails if the associate cancels it.
  if (sticky.length) await $oruLoading.during(printSticky(), wait).catch(() => {})
  // This also ends an empty batch, since 0 equals 0.
  if (sticky.length === items.length) return

  // The shelf labels form a chain in which each print starts after the former one has ended. All
  // promises exist at once, so they can be handed over together, but the requests go out one by
  // one. An item with two places and one without any make a chain of three.
  let former: Promise<unknown> = Promise.resolve()
  const others = items.filter((item) => !sticky.includes(item))
  const labels = others.flatMap((item) => {
    const { code, printer } = priceLabel(item.retailGroupDescription)
    let call: ReturnType<typeof loggedTogether> | undefined
    return (item.places?.length ? item.places : [NO_PLACE]).map((place) => {
      const [ModularCategory, modularSection, modularPosition] = place.split('-')
      const print = former.then(() => {
        underWay.value = item
        // The call is made when the item's first label is due, and its other places share it.
        call ??= loggedTogether(PRICE_CHANGES, { application_name: 'ORU' })
        return call(PrinterServicesPublic.printShelfLabel, {
          itemNbr: item.itemNumber,
          code,
          printer,
          ModularCategory,
          modularSection,
          modularPosition,
          labelQty: 1,
        })
      })
      // The chain goes on after a failure, so one bad label doesn't block the rest. The print
      // promise itself still rejects, which lets the failure be told for that label.
      former = print.catch(() => {})
      return { name: place === NO_PLACE ? item.description : `${item.description} ${place}`, print }
    })
  })
  await $oruLoading.during(
    tellUnprinted(labels, () => 'failedToReprintItem'),
    { ...wait, canCancel: false },
  )
}
