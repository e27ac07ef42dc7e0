import type { OfferingReplenishment } from '@/back-end/adapters/product-offering'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { wasCancelled, type ServiceError } from '@/back-end/service-error'
import { sum } from '@/core/formats/quantity'
import { user } from '@/core/user'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { priceLabel, printsByItself } from './price-changes-label.business-service'

interface LabelledItem {
  itemNumber: string
  upc: string
  description: string
  retailGroupDescription: string
}

/** Prints a label for each piece on the sales floor. Throws only if the associate cancels. */
export async function printStickyLabels({
  itemNumber,
  upc,
  description,
  retailGroupDescription,
}: LabelledItem) {
  const { printer, ...label } = priceLabel(retailGroupDescription)
  const item = { itemNbr: itemNumber, upc, description }
  const stock = await stockOf(upc)
  const defaultLabelQuantity = stock && onSalesFloor(stock)
  if (defaultLabelQuantity !== undefined && defaultLabelQuantity < 1) return
  // If the number of pieces is unknown, the associate is asked for it.
  const options = { printer, defaultLabelQuantity, autoSubmit: !!stock && printsByItself() }
  const isAnswered = await $printerSetup.multiLabelPrinting(label, item, options)
  if (!isAnswered) throw { aborted: true } satisfies ServiceError
}

async function stockOf(upc: string): Promise<OfferingReplenishment | undefined> {
  try {
    const options = { user: user.getUser(), upc: Number(upc), forApp: true } as const
    return (await ItemLookupServicesPublic.GetProductOffering(options)).replenishment
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
  }
}

/** A pending count is newer than the quantity on record. */
function onSalesFloor(stock: OfferingReplenishment) {
  const { pendingSalesFloorCountQty: counted, onHandQty, fractionalOnHandQty, backroomQty } = stock
  return Math.trunc(counted > 0 ? counted : sum(sum(onHandQty, fractionalOnHandQty), -backroomQty))
}
