import { LoggingServices, type LoggingSession } from '@/back-end/operations/logging'
import { appScope } from '@/core/app-scope'
import type { AuditFloorLocation } from '../services/adapters/annualAudit-adapter.service'
import type { AuditItemRecord, ItemDescription } from './item-lookup/audit-item'
import { describeByCatalog, findPlaces } from './item-lookup/catalog-items'
import { findChains, remember, type Chain } from './item-lookup/chains'
import { describeByOffering, type WhenUnknown } from './item-lookup/offered-items'

export interface ScanItemOptions extends WhenUnknown {
  /** "Y" for items that come with their task, "N" for those that the associate adds. */
  isAutoAdded?: 'Y' | 'N'
}

export const $invAuditScanItem = {
  /**
   * The items behind some UPCs, the last one first. Every UPC of their chains is remembered.
   * It fails only when it was cancelled: what cannot be had is missing, and the associate is told.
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

/** First the product catalog, for all at once; what it does not list, the store's own offering, one by one. */
async function lookUp(upcs: readonly number[], session: LoggingSession, options: ScanItemOptions) {
  const descriptions = await describeByCatalog(upcs, session)
  const listed = upcs.filter((upc) => descriptions.has(upc))
  const unlisted = upcs.filter((upc) => !descriptions.has(upc))
  const [places, chains] = await Promise.all([findPlaces(listed, session), findChains(listed, session)])
  return {
    inCatalog: listed.map((upc) => record(descriptions.get(upc)!, chains.get(upc)!, places.get(upc))),
    offered: await fromOffering(unlisted, session, options),
    unlisted,
  }
}

async function fromOffering(upcs: readonly number[], session: LoggingSession, options: ScanItemOptions) {
  const items = await describeByOffering(upcs, session, options)
  const own = items.map(({ upc }) => upc)
  // Several come from a list that the catalog failed to describe: it would not know their places either.
  const places = await findPlaces(own.length === 1 ? own : [], session)
  const chains = await findChains(own, session)
  return items.map((item) => {
    const chain = chains.get(item.upc)!
    if (item.scannedUpc) remember(item.scannedUpc, chain)
    // A weighed item's label holds more than its UPC, and an item number is none.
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
 * A pack is counted on the row of its item, which one scan raises by what the pack holds. Where nobody knows that item,
 * the row has its UPC alone: the name and the price of the pack would be wrong.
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
