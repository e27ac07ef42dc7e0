import { LoggingServices, type LoggingSession } from '@/back-end/operations/logging'
import { appScope } from '@/core/app-scope'
import type { AuditFloorLocation } from '../services/adapters/annualAudit-adapter.service'
import type { AuditItemRecord, ItemDescription } from './item-lookup/audit-item'
import { describeByCatalog, findItemPlaces } from './item-lookup/catalog-items'
import { findChains, remember, type Chain } from './item-lookup/chains'
import { describeByOffering, type WhenUnknown } from './item-lookup/offered-items'

export interface ScanItemOptions extends WhenUnknown {
  /** "Y" for items that come with their task, "N" for those that the associate adds. */
  isAutoAdded?: 'Y' | 'N'
}

export const $invAuditScanItem = {
  /**
   * Looks up items by UPC and returns the last one first. All UPCs of their chains are cached. The promise is
   * rejected only if the lookup was cancelled. Items that can't be found are left out, and the associate gets a
   * message.
   */
  async getItemInfo(upcs: readonly number[], options: ScanItemOptions = {}): Promise<AuditItemRecord[]> {
    if (!upcs.length) return []
    const session = LoggingServices.StartSession()
    const { inCatalog, offered, unlisted } = await lookUp([...new Set(upcs)], session, options)
    const found = [...offered.reverse(), ...inCatalog.reverse()]
    const packs = await asTheirItems(found.filter(isPack), session)
    LoggingServices.LogEvent(
      { appSection: 'Inventory Auditing', version: appScope.appVersion, list: upcs, upc: unlisted },
      session,
    )
    return [...found.filter((item) => !isPack(item)), ...packs].map((item) => ({
      ...item,
      autoAdded: options.isAutoAdded,
    }))
  },
}

/**
 * Looks up all UPCs in the product catalog at once. Those that it doesn't list are looked up one by one in the
 * store's own offering.
 */
async function lookUp(upcs: readonly number[], session: LoggingSession, options: ScanItemOptions) {
  const descriptions = await describeByCatalog(upcs, session)
  const listed = upcs.filter((upc) => descriptions.has(upc))
  const unlisted = upcs.filter((upc) => !descriptions.has(upc))
  const [places, chains] = await Promise.all([findItemPlaces(listed, session), findChains(listed, session)])
  return {
    inCatalog: listed.map((upc) => record(descriptions.get(upc)!, chains.get(upc)!, places.get(upc))),
    offered: await fromOffering(unlisted, session, options),
    unlisted,
  }
}

async function fromOffering(upcs: readonly number[], session: LoggingSession, options: ScanItemOptions) {
  const items = await describeByOffering(upcs, session, options)
  const own = items.map(({ upc }) => upc)
  // If there are several items, the catalog has just failed for a whole list, so it is not asked for their places
  // either.
  const places = await findItemPlaces(own.length === 1 ? own : [], session)
  const chains = await findChains(own, session)
  return items.map((item) => {
    const chain = chains.get(item.upc)!
    if (item.scannedUpc) remember(item.scannedUpc, chain)
    // The scanned number may be no UPC: the label of a weighed item holds more than that, and the associate may have
    // typed an item number.
    return record({ ...item, scannedUpc: item.upc }, chain, places.get(item.upc))
  })
}

const record = (
  description: ItemDescription,
  { others: _, ...chain }: Chain,
  locations?: AuditFloorLocation[],
): AuditItemRecord => ({ ...description, ...chain, locations })

const isPack = ({ isType5, upc, scannedUpc }: AuditItemRecord) => isType5 && upc !== scannedUpc

/**
 * Packs are counted on the row of their single item: one scan adds as many eaches as the pack holds. If that item is
 * unknown, the row has only its UPC, because the name and price of the pack would be wrong.
 */
async function asTheirItems(packs: AuditItemRecord[], session: LoggingSession) {
  if (!packs.length) return []
  const byItem = new Map(packs.map((pack) => [pack.upc, pack]))
  const whenUnknown = { hasToShowUpcOnFailure: true }
  const { inCatalog, offered } = await lookUp([...byItem.keys()], session, whenUnknown)
  const items = [...inCatalog, ...offered].filter(({ type }) => !type)
  return [...byItem.values()].map((pack) => ({
    ...(items.find(({ upc }) => upc === pack.upc) ?? alone(pack)),
    casePackMulti: pack.casePackMulti,
  }))
}

const alone = ({ upc, upcDeptNbr }: AuditItemRecord): AuditItemRecord => ({
  upc,
  scannedUpc: upc,
  upcDeptNbr,
  hasXref: false,
  isType5: true,
})
