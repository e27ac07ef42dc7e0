/*
 * Lists the tasks that remain in the annual inventory, by department, and takes the counts of
 * missed items. Tasks are not stored as such: each request derives them from the precounts, tags,
 * missed items and locks of the inventory. A task therefore leaves its list once the record behind
 * it changes, as when a missed item gets its count.
 */
import { Failure, restOperation } from '../../back-end/operation.ts'
import type { Fields } from '../../back-end/shape.ts'
import type { Inventory } from '../../store/inventory.ts'
import { Refusal } from '../../types.ts'
import { gtinOf, lockOf, loneOrList, ofThisAudit, recountOf, withHolder } from './common.ts'
import { isFor, listed } from './precount.ts'

const tasks = { domain: 'InvAudit.RestServices', headers: ofThisAudit, method: 'GET' } as const
const itemTasks = { domain: 'InvAudit.ItemTaskServices', headers: ofThisAudit } as const

/** The operations on the store's work after the counting service: recounts and missed items. */
export const operations = [
  restOperation({
    ...tasks,
    path: '/tasks/ANNUAL/:type/departments',
    answer: ({ type }, { inventory }) => summary(tasksOf(type, inventory)),
  }),

  restOperation({
    ...tasks,
    path: '/tasks/ANNUAL/:type/:departmentId',
    answer: ({ type, departmentId }, { inventory }) =>
      unlessEmpty('task', ofDepartment(tasksOf(type, inventory), departmentId)),
  }),

  restOperation({
    ...itemTasks,
    method: 'GET',
    path: '/itemtask/MISSEDITEM/departments',
    answer: (_, { inventory }) => summary(missedItems(inventory)),
  }),

  restOperation({
    ...itemTasks,
    method: 'GET',
    path: '/itemtask/:departmentId/MISSEDITEM',
    answer: ({ departmentId }, { inventory }) =>
      unlessEmpty('itemTask', ofDepartment(missedItems(inventory), departmentId)),
  }),

  restOperation({
    ...itemTasks,
    method: 'PUT',
    path: '/itemtask',
    answer({ itemTask }, { inventory, user }) {
      // Only the first entry of the list is used.
      const [{ gtin, inventoryCount, financialCount, location, status, type }] = itemTask
      const item = inventory.missed.find(({ upc }) => gtinOf(upc) === gtin)
      // With a GTIN, the key of the lock depends on nothing else, so the empty fields do no harm.
      // `missedItems` looks up its holder under the same key.
      const task = lockOf({}, gtin)
      if (!item || type !== 'MISSEDITEM' || status !== 'COMPLETED')
        throw new Refusal(`${gtin} is no item to be counted`)
      // Both counts must be the same whole number.
      if (!Number.isInteger(inventoryCount) || inventoryCount !== financialCount)
        throw new Refusal(`${inventoryCount} is no count of ${gtin}`)
      // Passes if nobody has locked the item or the user holds the lock; another holder causes a
      // 409.
      if ((inventory.locks[task] ?? user.userid) !== user.userid)
        throw new Refusal(`The item is with ${inventory.locks[task]}`, 409)
      const tag = inventory.tags.find((one) => String(one.tag) === location)
      // A null location means that the item was found without a tag. Any other location must name
      // a known tag.
      if (location !== null && !tag) throw new Failure('011', `There is no tag ${location}`)
      // From here on the item counts as done. `counted` is an object, so even a quantity of 0
      // takes the item off the list.
      item.counted = { quantity: inventoryCount, tag: tag?.tag }
      delete inventory.locks[task]
    },
  }),
]

/**
 * Precounts give the tasks for COUNT and AUDIT, tags those for other types. A RECOUNT lists tags
 * whose recount is open, even if no item differs. Any other type lists tags whose recount is
 * completed and still has differences. The status sent comes from the lock, not from `recount`.
 */
function tasksOf(type: string, inventory: Inventory): Fields[] {
  if (type === 'COUNT' || type === 'AUDIT')
    return inventory.precounts.filter(isFor(type)).map((task) => listed(task, type, inventory))
  return inventory.tags
    .map((tag) => ({ tag, differing: tag.items.filter(({ service, store }) => service !== store).length }))
    .filter(({ tag: { recount }, differing }) =>
      type === 'RECOUNT'
        ? recount === 'INITIAL' || recount === 'INPROGRESS'
        : recount === 'COMPLETED' && differing,
    )
    .map(({ tag, differing }) => ({
      ...withHolder(recountOf(tag, type), inventory),
      numberOfItems: differing,
      taskName: 'RECOUNT   ',
      barcodeId: null,
    }))
}

const missedItems = (inventory: Inventory): Fields[] =>
  inventory.missed
    .filter(({ counted }) => !counted)
    .map(({ upc, departmentId, fixtureType }) => {
      // The GTIN goes into `withHolder` as well, since it makes the key of the lock.
      const gtin = gtinOf(upc)
      return { ...withHolder({ departmentId, fixtureType }, inventory, gtin), gtin, location: null }
    })

/**
 * The comparison is strict, so department ids must be text, as they are in a path.
 */
const ofDepartment = (tasks: Fields[], wanted: string) =>
  tasks.filter(({ departmentId }) => departmentId === wanted)

/**
 * Counts the tasks of each department, in the order in which departments first appear. Tasks in 5,
 * 92 and 5 give 2 for 5 and 1 for 92.
 */
function summary(tasks: Fields[]) {
  const departments = [...new Set(tasks.map(({ departmentId }) => departmentId))]
  return unlessEmpty(
    'departmentssummary',
    departments.map((deptId) => ({
      deptId,
      locationCount: ofDepartment(tasks, deptId).length,
      locationType: 'SF',
    })),
  )
}

/** Without entries, the services reply with an empty body. */
const unlessEmpty = (name: string, entries: Fields[]) =>
  entries.length ? { [name]: loneOrList(entries) } : ''
