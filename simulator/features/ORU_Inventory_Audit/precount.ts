/*
 * Serves the work on precounts: it lists those ready to be counted or audited, takes in counts and
 * audits, and resets an audit. The precounts live in the store's inventory, where a place, a
 * fixture type and a sequence number find one. A submission to /audits goes one of three ways: an
 * assignment goes to prep.ts, a recount to the tag it names, and anything else to a precount.
 * Counting sets the status of a precount, while auditing fills in its items, from which the audit
 * status is worked out at each request.
 */
import { restOperation } from '../../back-end/operation.ts'
import type { Fields } from '../../back-end/shape.ts'
import { checkSignature } from '../../back-end/signature.ts'
import type { Store } from '../../store.ts'
import { newPrecount, type Inventory, type Precount } from '../../store/inventory.ts'
import { Refusal } from '../../types.ts'
import { gtinOf, lockOf, loneOrList, ofThisAudit, withHolder } from './common.ts'
import { assigned, auditStatus } from './prep.ts'

const service = { domain: 'InvAudit.RestServices', headers: ofThisAudit } as const

export const operations = [
  restOperation({
    ...service,
    method: 'GET',
    path: '/precount/precountSummary',
    // No precount is in both summaries, because one takes status INITIAL and the other COMPLETED.
    answer: (_, { inventory: { precounts } }) => ({
      precountDetails: {
        precountSummary: summary(precounts.filter(isFor('COUNT'))),
        auditSummary: summary(precounts.filter(isFor('AUDIT'))),
      },
    }),
  }),

  ...['COUNT', 'AUDIT'].map((type) =>
    restOperation({
      ...service,
      method: 'GET',
      path: `/precount/:fixtureType/${type}`,
      answer({ fixtureType }, { inventory }) {
        const tasks = inventory.precounts.filter(
          (task) => task.fixtureType === fixtureType && isFor(type)(task),
        )
        return { task: loneOrList(tasks.map((task) => listed(task, type, inventory))) }
      },
    }),
  ),

  restOperation({
    ...service,
    method: 'GET',
    path: '/precount/:fixtureType/:type/:departmentId/:place',
    // A place without a precount gives an empty list here, not a refusal.
    answer: (fields, store) => ({
      quantities: loneOrList((taskAt(store, fields)?.items ?? []).map(({ upc }) => ({ gtin: gtinOf(upc) }))),
    }),
  }),

  restOperation({
    ...service,
    method: 'POST',
    path: '/audits',
    takes: 'nothing',
    // Assigning a precount needs no signature, but counting it does.
    check: (request, store) =>
      request.body.includes('"taskStatus":"INITIAL"') || checkSignature(request, '/audits', store),
    answer({ auditTaskSubmission }, store) {
      const [{ deptNumber, locations }] = auditTaskSubmission.deptLocation
      const [task] = locations as Fields[]
      const { taskType, taskStatus, itemCounts, seqNumber = 1 } = task!
      // An assignment leaves before the lock check, since it adds a precount and changes none.
      if (taskStatus === 'INITIAL') return assigned(store, task!, deptNumber)
      const holder = store.inventory.locks[lockOf({ ...task, type: taskType, seqNbr: seqNumber })]
      // A task that nobody has locked may be submitted by anyone; only another user's lock stops
      // it.
      if (holder && holder !== store.user.userid) throw new Refusal(`The task is with ${holder}`, 409)
      // The quantities are checked before anything is written, so a bad one leaves the precount or
      // tag as it was.
      if (taskStatus === 'COMPLETED') itemCounts.forEach(checkCount)
      if (taskType === 'RECOUNT') return recounted(store, task!)
      return { auditTaskSubmission: { deptLocation: { locations: counted(store, task!, deptNumber) } } }
    },
  }),

  restOperation({
    ...service,
    method: 'POST',
    path: '/tasks/taskreset/ANNUAL/AUDIT/:fixtureType',
    answer({ task, fixtureType }, store) {
      const { location, seqNbr } = task
      const found = taskAt(store, { place: location, fixtureType, seqNbr: seqNbr ?? 1 })
      if (!found) throw new Refusal(`There is nothing to reset at ${location}`, 404)
      // The field is deleted, not set to 0, because auditStatus takes 0 for an audited quantity.
      // Without it a completed precount is listed for its audit again, and its counted quantities
      // stay.
      for (const item of found.items) delete item.audited
    },
  }),
]

/** A precount as the services list it for its count or its audit. */
export const listed = ({ items: _, location, ...task }: Precount, type: string, inventory: Inventory) => ({
  ...withHolder({ ...task, type, location }, inventory),
  location: `${location}  `,
  taskName: 'COUNT',
})

/** A precount is first counted, and can then be audited once. */
export const isFor = (type: string) => (precount: Precount) =>
  type === 'AUDIT'
    ? precount.status === 'COMPLETED' && auditStatus(precount) === 'INITIAL'
    : precount.status === 'INITIAL'

/**
 * Groups by fixture type in order of first appearance: tasks of types A, B and A give a total of
 * 3, with 2 for A and 1 for B.
 */
function summary(tasks: Precount[]) {
  const names = [...new Set(tasks.map(({ fixtureType }) => fixtureType))]
  const counts = names.map((name) => ({
    name,
    count: tasks.filter(({ fixtureType }) => fixtureType === name).length,
  }))
  return { totalCount: tasks.length, counts: loneOrList(counts) }
}

/**
 * The sequence number may come as text, so '2' finds number 2, and without one the first precount
 * of the place is meant. The callers handle undefined in their own ways.
 */
export const taskAt = ({ inventory }: Store, { place, fixtureType, seqNbr }: Fields) =>
  inventory.precounts.find(
    (task) =>
      task.location === place && task.fixtureType === fixtureType && task.seqNbr === Number(seqNbr ?? 1),
  )

function checkCount({ upc, quantity }: Fields) {
  if (!upc) throw new Refusal('A count needs its UPC')
  // Zero is a valid count. A number sent as text, such as '5', is refused, because isInteger does
  // not convert it.
  if (!Number.isInteger(quantity) || quantity < 0 || quantity > 9999)
    throw new Refusal(`${quantity} is no count of ${upc}`)
}

/** Records a count. Without `seqNumber` a new precount begins, because a place can have several. */
function counted(store: Store, task: Fields, deptNumber: number) {
  const { precounts } = store.inventory
  const { location, locationName, locationType, fixtureType, taskType, taskStatus, seqNumber } = task
  if (!location || !fixtureType || deptNumber == null)
    throw new Refusal('A precount needs a place and a department')
  // A number that finds no precount also begins a new one, which then gets the next number of its
  // place and not the one sent.
  let precount = seqNumber && taskAt(store, { place: location, fixtureType, seqNbr: seqNumber })
  if (!precount) {
    precount = {
      ...newPrecount(precounts.length),
      fixtureType,
      location,
      locationName,
      locationType,
      departmentId: String(deptNumber),
      seqNbr: precounts.filter((other) => other.location === location).length + 1,
      itemIndicator: task.itemIndicator,
    }
    // The push comes after the numbering, so the new precount does not count itself: with two at
    // the location already, it becomes number 3.
    precounts.push(precount)
  }
  // Numeric keys make '00012' and 12 the same item. If an item is sent twice, its last quantity
  // counts.
  const counts = new Map((task.itemCounts as Fields[]).map(({ upc, quantity }) => [Number(upc), quantity]))
  // An item that the audit leaves out was not found, so it gets 0. With 3 of A and 2 of B counted,
  // an audit of only 3 of A ends in a mismatch.
  if (taskType === 'AUDIT')
    for (const item of precount.items) item.audited = counts.get(Number(item.upc)) ?? 0
  else {
    // A count replaces the whole list, and with it any audited quantities. The key has lost its
    // leading zeros, so 12345 is stored as '00000012345'.
    precount.items = [...counts].map(([upc, quantity]) => ({ upc: String(upc).padStart(11, '0'), quantity }))
    precount.status = taskStatus
  }
  return { barCode: precount.barcodeId, seqNumber: precount.seqNbr }
}

function recounted({ inventory, user }: Store, { location, itemCounts }: Fields) {
  const tag = inventory.tags.find(({ tag }) => String(tag) === location)
  if (!tag) throw new Refusal(`There is no tag ${location}`, 404)
  for (const { upc, quantity } of itemCounts as Fields[]) {
    // An item that the service missed is added with a service quantity of 0, so that all of the
    // store's quantity counts as an error in progress.ts.
    const item = tag.items.find((one) => Number(one.upc) === Number(upc))
    if (item) item.store = quantity
    else tag.items.push({ upc: String(upc), service: 0, store: quantity, sequence: [] })
  }
  tag.recount = 'COMPLETED'
  tag.recountedBy = `${user.userid}  `
}
