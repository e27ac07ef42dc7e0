/*
 * Shows where two counts of an item differ and stores the count that the store settles on.
 * Precounts compare `quantity` with `audited`; tags compare the counting service's `service` with
 * the store's own `store`. Submitting a decision sets both sides to the same number, which is what
 * ends a difference. A GTIN here carries a check digit and the stored UPC does not, so the code
 * converts between them on the way in and out.
 */
import { Failure, restOperation } from '../../back-end/operation.ts'
import type { Fields } from '../../back-end/shape.ts'
import type { Store } from '../../store.ts'
import type { Precount, Tag } from '../../store/inventory.ts'
import { Refusal } from '../../types.ts'
import { count, gtinOf, loneOrList, ofThisAudit } from './common.ts'
import { taskAt } from './precount.ts'

const service = { domain: 'InvAudit.RestServices', headers: ofThisAudit } as const

/** The operations on differences between two counts, and on the store's decision which count holds. */
export const operations = [
  restOperation({
    ...service,
    method: 'GET',
    path: '/mismatch/bytag/:place',
    answer(fields, { inventory }) {
      // Only precounts have a fixture type, so its presence decides whether the place is a
      // precount's location or the number of a tag.
      const items = fields.fixtureType
        ? itemsOfPrecount(inventory.precounts, fields)
        : itemsOfTag(inventory.tags, fields.place)
      return { recountMismatchDetails: { recountMismatch: loneOrList(items) } }
    },
  }),

  restOperation({
    ...service,
    method: 'GET',
    path: '/mismatch/:departmentId/:place',
    answer(fields, { inventory }) {
      // Without a sequence number, the first task at the location is meant.
      const items = precountOf(inventory.precounts, fields, fields.seqNbr ?? '1').items
      // An item not audited yet takes its own quantity as the default and so never differs.
      // Counted 6 and audited 4 is listed; counted 6 without an audit is not.
      const differing = items.filter(({ quantity, audited = quantity }) => audited !== quantity)
      return {
        itemMismatchDetails: {
          counted: 'Precount',
          audited: 'Audit',
          precountMismatch: loneOrList(
            differing.map(({ upc, quantity, audited }) => ({
              gtin: gtinOf(upc),
              countQuantity: count(quantity),
              auditQuantity: count(audited!),
            })),
          ),
        },
      }
    },
  }),

  restOperation({
    ...service,
    method: 'GET',
    path: '/mismatch/bytask/:departmentId/:place/:type',
    answer({ place, type: taskType }, { inventory }) {
      // Unlike the read by tag, this one also answers while a recount is open, and marks each item
      // as a match or mismatch.
      const found = inventory.tags.find(({ tag }) => String(tag) === place)
      if (!found) throw new Refusal(`There is no tag ${place}`, 404)
      return {
        recountMismatchDetails: {
          recountMismatch: loneOrList(
            found.items.map(({ upc, service, store, sequence }) => ({
              gtin: gtinOf(upc),
              type: service === store ? 'MATCH' : 'MISMATCH',
              taskType,
              inventoryCounted: count(service),
              korvoCounted: { ...count(store), userId: found.recountedBy },
              countSequence: loneOrList(sequence.map((scanSequence) => ({ scanSequence }))),
            })),
          ),
        },
      }
    },
  }),

  restOperation({
    ...service,
    method: 'PUT',
    path: '/mismatch/submit/:taskType',
    answer({ taskType, mismatchItemQtySubmision: task }, store) {
      // The type in the body must repeat the one in the path.
      if (task.taskType !== taskType || task.eventType !== 'ANNUAL')
        throw new Refusal(`This is no ${taskType} of the annual inventory`)
      const entries = task.entries as Fields[]
      // Checks the counts of the whole list before either branch writes the first of them.
      entries.forEach(checkEntry)
      // A release settles a precount; the other types settle a tag.
      if (taskType === 'RELEASE') release(store, task)
      else settleTag(store, task)
    },
  }),
]

function itemsOfTag(tags: Tag[], place: string) {
  const found = tags.find(({ tag }) => String(tag) === place)
  if (!found) throw new Failure('009', `There is no tag ${place}`)
  // The store's counts may still change during a recount, so the tag shows none until it is over.
  if (found.recount === 'INITIAL' || found.recount === 'INPROGRESS')
    throw new Failure('005', 'The tag is being recounted')
  return found.items.map(({ upc, service, store, sequence }) => ({
    gtin: gtinOf(upc),
    type: service === store ? 'Match' : 'Uncompared',
    inventoryCounted: count(service),
    korvoCounted: count(store),
    countSequence: loneOrList(sequence.map((scanSequence) => ({ scanSequence }))),
  }))
}

/**
 * This request calls the department `dept` and the sequence `scanSeq`, hence the renaming. A
 * precount has one quantity to show here, which fills both counts.
 */
const itemsOfPrecount = (precounts: Precount[], fields: Fields) =>
  precountOf(precounts, { ...fields, departmentId: fields.dept }, fields.scanSeq).items.map(
    ({ upc, quantity }) => ({
      gtin: gtinOf(upc),
      inventoryCounted: count(quantity),
      korvoCounted: count(quantity),
    }),
  )

/**
 * All four fields must match, as one location can hold several tasks. `seqNbr` is compared as text
 * because it comes from the request.
 */
function precountOf(precounts: Precount[], { place, fixtureType, departmentId }: Fields, seqNbr: string) {
  const found = precounts.find(
    (task) =>
      task.location === place &&
      task.fixtureType === fixtureType &&
      task.departmentId === departmentId &&
      String(task.seqNbr) === seqNbr,
  )
  if (!found) throw new Failure('009', 'The task has no quantities')
  return found
}

function checkEntry({ gtin, inventoryCount, financialCount }: Fields) {
  if (!gtin) throw new Refusal('A count needs its GTIN')
  // Zero is a valid count. The test is written as "not at least 0" so that a missing count fails
  // too.
  if (!(inventoryCount >= 0) || inventoryCount !== financialCount)
    throw new Refusal(`${inventoryCount} and ${financialCount} are no count of ${gtin}`)
}

/**
 * Overwrites both numbers of each item, so that the item no longer shows as a mismatch. An item
 * that the precount lacks is added; items that are not sent keep their values.
 */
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

/**
 * Sets both counts of each item sent to the decided quantity. A tag with a completed recount
 * leaves the list of open differences once all its items agree. An item new to the tag has no scan
 * sequence, so it gets an empty one.
 */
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
 * Turns a GTIN back into a stored UPC by dropping the check digit and restoring the leading zeros:
 * 12345 becomes 1234 and then 00000001234.
 */
const upcOf = (gtin: number) => String(Math.trunc(gtin / 10)).padStart(11, '0')
