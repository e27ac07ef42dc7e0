import { LoggingServices } from '@/back-end/operations/logging'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { wasCancelled } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { user } from '@/core/user'
import type { ActivatedItem } from '../../services/business-services/last-batch'
import { isSticky, priceLabel } from '../../services/business-services/price-changes-label.business-service'
import { printStickyLabels } from '../../services/business-services/sticky-labels'
import { commonFields, tellFailure } from '../../services/telling'

const NO_PLACE = '0000-0000-0000'

/** Prints the labels of an item again: one for each of its places, or one for each piece. */
export async function reprintItem(item: ActivatedItem): Promise<{ isGivenUp: boolean }> {
  const session = LoggingServices.StartSession()
  const { labelType: code, printer } = priceLabel()

  async function printForPlace(place: string) {
    const [ModularCategory, modularSection, modularPosition] = place.split('-')
    await session.callService(PrinterServicesPublic.printShelfLabel, {
      user: user.getUser(),
      itemNbr: item.itemNumber,
      code,
      printer,
      ModularCategory,
      modularSection,
      modularPosition,
      labelQty: 1,
    })
  }

  async function printAll() {
    for (const place of item.places.length ? item.places : [NO_PLACE]) {
      await printForPlace(place).catch((failure) => {
        if (wasCancelled(failure)) throw failure
        tellFailure('failedToReprintItem', 2500)
      })
    }
  }

  const title = () => `${text('reprinting')} ${item.description}`
  try {
    await $oruLoading.during(isSticky() ? printStickyLabels(item) : printAll(), { title })
    return { isGivenUp: false }
  } catch {
    return { isGivenUp: true }
  } finally {
    LoggingServices.LogEvent({ ...commonFields(), application_name: 'ORU' }, session)
  }
}
