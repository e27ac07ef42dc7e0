/*
 * Stores the agreed quantity when a mismatch between two counts of the annual inventory is
 * settled. The answer checks that the task fits the type in the path and that its counts agree,
 * then hands it on: RELEASE changes a precount, another type changes a tag. Both ways match an
 * entry to a stored item by GTIN and add the item if none matches.
 */
import type { Store } from '../../store.ts'
import { Refusal } from '../../types.ts'
import { restOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { gtinOf, ofThisAudit } from './inventory-audit.ts'
import { taskAt } from './precounts.ts'

/** Where two counts differ, the store says which of them holds. */
export const operations = [
  restOperation({
    domain: 'InvAudit.RestServices',
    headers: ofThisAudit,
    method: 'PUT',
    path: '/mismatch/submit/:taskType',
    answer({ taskType, mismatchItemQtySubmision: task }, store) {
      if (task.taskType !== taskType || task.eventType !== 'ANNUAL')
        throw new Refusal(`This is no ${taskType} of the annual inventory`)
      const entries = task.entries as Fields[]
      // Checks the counts of all entries before the first one is written, so that a bad count is
      // refused with nothing changed.
      entries.forEach(checkEntry)
      if (taskType === 'RELEASE') release(store, task)
      else settleTag(store, task)
      return { status: '0' }
    },
  }),
]

function checkEntry({ gtin, inventoryCount, financialCount }: Fields) {
  if (!gtin) throw new Refusal('A count needs its GTIN')
  // The negated comparison also catches a missing count, which "inventoryCount < 0" would let
  // through.
  if (!(inventoryCount >= 0) || inventoryCount !== financialCount)
    throw new Refusal(`${inventoryCount} and ${financialCount} are no count of ${gtin}`)
}

function release(store: Store, { location, fixtureType, seqNbr, entries }: Fields) {
  const precount = taskAt(store, { place: location, fixtureType, seqNbr })
  if (!precount) throw new Refusal(`There is no precount at ${location}`, 404)
  for (const { gtin, inventoryCount: quantity } of entries) {
    const item = precount.items.find(({ upc }) => gtinOf(upc) === gtin)
    if (item) Object.assign(item, { quantity, audited: quantity })
    else precount.items.push({ upc: upcOf(gtin), quantity, audited: quantity })
  }
}

const reasons = ['SERVICE_MISCOUNTED', 'BAD_STORE_PREP', 'ITEM_SOLD', '']

function settleTag({ inventory }: Store, { location, entries }: Fields) {
  const tag = inventory.tags.find((one) => String(one.tag) === location)
  if (!tag) throw new Refusal(`There is no tag ${location}`, 404)
  for (const { gtin, inventoryCount: quantity, reasonCode } of entries) {
    if (!reasons.includes(reasonCode)) throw new Refusal(`"${reasonCode}" is no reason`)
    const item = tag.items.find(({ upc }) => gtinOf(upc) === gtin)
    if (item) Object.assign(item, { service: quantity, store: quantity })
    else tag.items.push({ upc: upcOf(gtin), service: quantity, store: quantity, sequence: [] })
  }
}

/**
 * Drops the last digit, the check digit of a GTIN, and restores leading zeros that a number can't
 * hold: 36000291452 becomes "03600029145".
 */
const upcOf = (gtin: number) => String(Math.trunc(gtin / 10)).padStart(11, '0')
