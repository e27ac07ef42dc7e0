import type { Store } from '../store.ts'
import { Refusal, type SimulatedRequest, type SimulatedResponse } from '../types.ts'
import { giveToken } from './gateway.ts'
import { takeEvent } from './event-stream.ts'
import { collectLog } from './logs.ts'
import { inStoreServer, silence, type Operation } from './operation.ts'
import { aisleLocationOperations } from './operations/aisle-location.ts'
import { annualAuditOperations } from './operations/annual-audit.ts'
import { associateOperations } from './operations/associate.ts'
import { binningOperations } from './operations/binning.ts'
import { binAuditOperations } from './operations/bin-audit.ts'
import { binContentOperations } from './operations/bin-content.ts'
import { binsToPickOperations } from './operations/bins-to-pick.ts'
import { binsToWorkOperations } from './operations/bins-to-work.ts'
import { countsOperations } from './operations/counts.ts'
import { downstockOperations } from './operations/downstock.ts'
import { featureSpaceOperations } from './operations/feature-space.ts'
import { freshFreightOperations } from './operations/fresh-freight.ts'
import { freshProductionOperations } from './operations/fresh-production.ts'
import { inventoryAuditOperations } from './operations/inventory-audit.ts'
import { inventoryDayOperations } from './operations/inventory-day.ts'
import { inventoryProgressOperations } from './operations/inventory-progress.ts'
import { itemHistoryOperations } from './operations/item-history.ts'
import { itemLocationsOperations } from './operations/item-locations.ts'
import { itemLookupOperations } from './operations/item-lookup.ts'
import { itemUpdateOperations } from './operations/item-update.ts'
import { managerApprovalsOperations } from './operations/manager-approvals.ts'
import { markdownsOperations } from './operations/markdowns.ts'
import { modularsOperations } from './operations/modulars.ts'
import { notOnFileOperations } from './operations/not-on-file.ts'
import { overstockAuditOperations } from './operations/overstock-audit.ts'
import { outsOperations } from './operations/outs.ts'
import { palletCountsOperations } from './operations/pallet-counts.ts'
import { palletsOperations } from './operations/pallets.ts'
import { precountsOperations } from './operations/precounts.ts'
import { prepOperations } from './operations/prep.ts'
import { pickingOperations } from './operations/picking.ts'
import { priceActivitiesOperations } from './operations/price-activities.ts'
import { priceChangesOperations } from './operations/price-changes.ts'
import { printingOperations } from './operations/printing.ts'
import { replenishmentOperations } from './operations/replenishment.ts'
import { sectionContentOperations } from './operations/section-content.ts'
import { sectionWorkOperations } from './operations/section-work.ts'
import { sectionsOperations } from './operations/sections.ts'
import { settledCountsOperations } from './operations/settled-counts.ts'
import { storeOperations } from './operations/store.ts'
import { storePricesOperations } from './operations/store-prices.ts'
import { supplyOutsOperations } from './operations/supply-outs.ts'

/** Each feature adds its own. */
const operations: readonly Operation[] = [
  giveToken,
  collectLog,
  takeEvent,
  ...storeOperations,
  ...associateOperations,
  ...annualAuditOperations,
  ...inventoryAuditOperations,
  ...prepOperations,
  ...precountsOperations,
  ...inventoryDayOperations,
  ...inventoryProgressOperations,
  ...settledCountsOperations,
  ...itemLookupOperations,
  ...itemLocationsOperations,
  ...itemUpdateOperations,
  ...pickingOperations,
  ...notOnFileOperations,
  ...binningOperations,
  ...binContentOperations,
  ...binAuditOperations,
  ...binsToWorkOperations,
  ...binsToPickOperations,
  ...freshFreightOperations,
  ...aisleLocationOperations,
  ...sectionsOperations,
  ...sectionContentOperations,
  ...sectionWorkOperations,
  ...modularsOperations,
  ...markdownsOperations,
  ...outsOperations,
  ...supplyOutsOperations,
  ...palletsOperations,
  ...palletCountsOperations,
  ...overstockAuditOperations,
  ...downstockOperations,
  ...countsOperations,
  ...managerApprovalsOperations,
  ...itemHistoryOperations,
  ...replenishmentOperations,
  ...printingOperations,
  ...priceChangesOperations,
  ...priceActivitiesOperations,
  ...storePricesOperations,
  ...freshProductionOperations,
  ...featureSpaceOperations,
]

/** The one door to the simulated back end. */
export async function answer(request: SimulatedRequest, store: Store): Promise<SimulatedResponse> {
  const isInStore = new URL(request.url).port === '60402'
  if (isInStore && !request.url.startsWith(inStoreServer(store))) return silence
  for (const operation of operations) {
    const reply = operation(request, store)
    if (reply) return reply
  }
  throw new Refusal(`There is nothing at ${request.method} ${request.url}`, 404)
}
