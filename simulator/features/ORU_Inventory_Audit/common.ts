import type { Fields } from '../../back-end/shape.ts'
import type { Store } from '../../store.ts'
import type { Inventory, Precount, Tag } from '../../store/inventory.ts'
import { withCheckDigit } from '../../store/item.ts'

export const flags = ['@UA-INV-AUD', '@UA-INV-AUD-MGR']

export const underWay = ({ audits }: Store) =>
  audits.find(({ status }) => ['INITIAL', 'INPROGRESS'].includes(status))

/** The header that names the audit under way. */
export const ofThisAudit = (store: Store) => ({ auditid: underWay(store)?.id })

export const lockOf = ({ type, location, seqNbr }: Fields, gtin?: number) =>
  gtin ? `ITEMMISS ${gtin}` : [type, location, seqNbr].join(' ')

/** The services send a single entry without a list around it. */
export const loneOrList = <T>(entries: T[]) => (entries.length === 1 ? entries[0] : entries)

/** The task in which the store recounts a tag that the counting service has counted. */
export const recountOf = ({ tag, departmentId }: Tag, type = 'RECOUNT') => ({
  type,
  location: tag,
  departmentId,
  seqNbr: 1,
})

/** Adds the task's status. A task is in progress while an associate has locked it. */
export function withHolder<Task extends Fields>(task: Task, { locks }: Inventory, gtin?: number) {
  const holder = locks[lockOf(task, gtin)]
  return { ...task, status: holder ? 'INPROGRESS' : 'INITIAL', lastChangeUserId: holder ?? null }
}

/** What was counted for a precount, item by item. */
export const quantitiesOf = ({ items, location, ...task }: Precount) =>
  loneOrList(
    items.map(({ upc, quantity }) => ({
      type: 'COUNT',
      fixtureType: task.fixtureType,
      departmentId: task.departmentId,
      location: `${location}  `,
      seqNbr: task.seqNbr,
      gtin: gtinOf(upc),
      inventoryCount: quantity,
    })),
  )

export const count = (quantity: number) => ({ inventoryCount: quantity, financialCount: quantity })

export const gtinOf = (upc: string) => Number(withCheckDigit(upc))
