import { list } from '@/back-end/adapters/base'
import type { LoggingSession } from '@/back-end/operations/logging'
import { wasCancelled } from '@/back-end/service-error'
import { user } from '@/core/user'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import type { PrimeItem } from '../../services/catalog.operations'
import { $invAuditUtil } from '../inventory-audit-util.service'
import { $itemDataCache } from '../item-data-cache.service'
import { inGroups } from './batches'

const { removeCheckDigit, withCheckDigit } = $invAuditUtil

/** UPCs that are counted as one item. */
export interface Chain {
  /** The item's own UPC, under which the whole chain is counted. */
  upc: number
  hasXref: boolean
  /** The UPCs are packs of different sizes. */
  isType5: boolean
  /** The number of eaches that one scan of the looked-up UPC adds. Missing if its chain can't be loaded. */
  casePackMulti?: number
  others: number[]
}

/**
 * Loads the chain of each UPC. All UPCs of the chains are cached, so that their next scan needs no lookup. If the
 * request fails, each UPC is treated as an item of its own and is not cached.
 */
export async function findChains(upcs: readonly number[], session: LoggingSession) {
  const answer = await askForChains(upcs, session)
  const chains = new Map<number, Chain>()
  const packs: number[] = []
  for (const upc of upcs) {
    const alone = { upc, hasXref: false, isType5: false, casePackMulti: answer && 1, others: [] }
    const chain = answer?.get(upc) ?? alone
    chains.set(upc, chain)
    remember(upc, chain)
    if (chain.isType5) packs.push(...chain.others)
    else for (const other of chain.others) remember(other, chain)
  }
  // Each pack of a chain has its own number of eaches.
  const ofPacks = await askForChains(packs, session)
  for (const pack of packs) {
    const chain = ofPacks?.get(pack)
    if (chain) remember(pack, chain)
  }
  return chains
}

export function remember(scanned: number, { upc, casePackMulti }: Chain) {
  if (casePackMulti) $itemDataCache.addItemData(scanned, { upc, casePackMulti })
}

async function askForChains(
  upcs: readonly number[],
  session: LoggingSession,
): Promise<Map<number, Chain> | undefined> {
  try {
    const answers = await Promise.all(
      inGroups(upcs.map(withCheckDigit), 100).map((batch) =>
        session.callService(AnnualAuditServices.GetPrimeItemInfo, { user: user.getUser(), list: batch }),
      ),
    )
    return new Map(answers.flatMap((answer) => Object.entries(answer).map(readChain)))
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    console.error('no cross-references', failure)
  }
}

function readChain([gtin, found]: [string, PrimeItem]): [number, Chain] {
  const upc = removeCheckDigit(gtin)
  const prime = removeCheckDigit(found.primeUpc ?? 0) || upc
  const chain = {
    upc: prime,
    hasXref: String(found.isXRef) === 'true',
    isType5: String(found.type5item) === 'true',
    casePackMulti: Number(found.casePackMultiplier) || 1,
    others: [prime, ...list(found.xref).map(removeCheckDigit)].filter((other) => other !== upc),
  }
  return [upc, chain]
}
