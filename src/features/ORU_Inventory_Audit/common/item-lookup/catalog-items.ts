/*
 * Asks the product catalog for the descriptions, prices and places of items, and returns them as
 * maps keyed by numeric UPC. Both lookups send their lists through one batching helper. Failures
 * are logged and leave a map without entries, so callers go on with less detail, but a cancelled
 * request is thrown on to end the whole lookup.
 */
import type { LoggingSession, Operation } from '@/back-end/operations/logging'
import { wasCancelled } from '@/back-end/service-error'
import { user } from '@/core/user'
import type { AuditFloorLocation } from '../../services/adapters/annualAudit-adapter.service'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import type { CatalogOptions } from '../../services/catalog.operations'
import { $invAuditUtil } from '../inventory-audit-util.service'
import type { ItemDescription } from './audit-item'
import { catalogBatches } from './batches'

/** The catalog's details of the UPCs that it knows. The map stays empty if the request fails. */
export async function describeByCatalog(upcs: readonly number[], session: LoggingSession) {
  const descriptions = new Map<number, ItemDescription>()
  try {
    // Both answers are needed: if only the prices fail, the descriptions are dropped too, and the
    // caller looks up all these UPCs in the store's offering.
    const [items, prices] = await Promise.all([
      inBatches(AnnualAuditServices.GetQuarnBasicInfo, upcs, session),
      inBatches(AnnualAuditServices.GetQuarnPrice, upcs, session),
    ])
    // Number() drops leading zeros, so that the keys match the numeric UPCs that callers look up.
    const priceOf = new Map(prices.map(({ Gtin, retailPrice }) => [Number(Gtin), retailPrice]))
    for (const { gtin, ItemDesc, ItemNbr, DptNbr, accountDeptNbr } of items) {
      const upc = Number(gtin)
      const price = priceOf.get(upc)
      // A price of 0 is still shown as "0.00"; only a missing one becomes an empty string. The two
      // departments come from different fields, so they can differ.
      descriptions.set(upc, {
        scannedUpc: upc,
        desc: ItemDesc,
        price: price === undefined ? '' : $invAuditUtil.roundVal(price),
        itemNbr: ItemNbr,
        caseQty: 0,
        upcDeptNbr: Number(accountDeptNbr) || undefined,
        isAQ1: $invAuditUtil.isAQ1(DptNbr),
      })
    }
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    console.error('the product catalog fails', failure)
  }
  return descriptions
}

/** The places where items stand. Without an answer, the map is empty, and the items show no place. */
export async function findItemPlaces(upcs: readonly number[], session: LoggingSession) {
  try {
    const found = await inBatches(AnnualAuditServices.GetQuarnProductLocation, upcs, session)
    return new Map(found.map(({ gtin, locations }) => [Number(gtin), locations]))
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    console.error('no places of items', failure)
    return new Map<number, AuditFloorLocation[]>()
  }
}

async function inBatches<T>(
  operation: Operation<CatalogOptions, T[]>,
  upcs: readonly number[],
  session: LoggingSession,
): Promise<T[]> {
  // 250 UPCs go out as two parallel requests of 100 and 150. An empty list sends none and gives an
  // empty result. One failed batch fails them all.
  const answers = await Promise.all(
    catalogBatches(upcs).map((list) => session.callService(operation, { user: user.getUser(), list })),
  )
  return answers.flat()
}
