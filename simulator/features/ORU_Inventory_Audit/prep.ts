/*
 * Gives managers the state of the precounts and lets them correct, reprint and release them; it
 * also creates the assigned ones. Progress is not stored but derived at each request from the
 * status of a precount and the audited quantities of its items. Those two are written by
 * precount.ts, which uses the audit status in turn to decide what is ready for an audit. A
 * correction changes the counted quantity, and so can settle a mismatch.
 */
import { precountAt } from '../../back-end/known.ts'
import { Failure, restOperation } from '../../back-end/operation.ts'
import type { Fields } from '../../back-end/shape.ts'
import type { Store } from '../../store.ts'
import { newPrecount, type Precount } from '../../store/inventory.ts'
import { Refusal } from '../../types.ts'
import { loneOrList, ofThisAudit, quantitiesOf } from './common.ts'

const counts = { domain: 'InvAudit.RestServices', headers: ofThisAudit } as const
const statuses = { domain: 'InvAudit.AuditStatusServices', headers: ofThisAudit, method: 'GET' } as const

/** The managers' operations on precounts: progress, corrections, label reprints and release. */
export const operations = [
  restOperation({
    ...statuses,
    path: '/inventorystatus/precount',
    answer(_, { inventory: { precounts } }) {
      // The names come from all precounts, so a fixture type whose precounts are all deleted still
      // appears, with zeros.
      const names = [...new Set(precounts.map(({ fixtureType }) => fixtureType))]
      const fixtureTypeList = names.map((fixtureType) => ({
        fixtureType,
        ...figures(precounts.filter((precount) => precount.fixtureType === fixtureType)),
      }))
      return {
        inventoryPrepStatusSummary: { ...figures(precounts), fixtureTypeList: loneOrList(fixtureTypeList) },
      }
    },
  }),

  restOperation({
    ...statuses,
    path: '/inventorystatus/precount/:fixtureType',
    answer({ fixtureType }, { inventory: { precounts } }) {
      // Deleted precounts stay in this list and show their status, although the figures above
      // leave them out.
      const precountTaskList = precounts
        .filter((precount) => precount.fixtureType === fixtureType)
        .map((precount) => ({
          precountStatus: precount.status,
          auditStatus: auditStatus(precount),
          task: placeOf(precount),
        }))
      return { inventoryPrepStatusDetail: { precountTaskList: loneOrList(precountTaskList) } }
    },
  }),

  restOperation({
    ...counts,
    method: 'GET',
    path: '/quantities/:label',
    headers: (store) => ({ ...ofThisAudit(store), audittype: 'ANNUAL' }),
    answer({ label }, { inventory: { precounts } }) {
      const precount = precounts.find(({ barcodeId }) => barcodeId === label)
      if (!precount) throw new Refusal(`No precount has the label ${label}`)
      // A deleted precount is still found by its label, so it gets an answer of its own, apart
      // from that for an unknown label.
      if (precount.status === 'DELETED') throw new Failure('002', 'The precount was deleted')
      return { quantities: quantitiesOf(precount) }
    },
  }),

  restOperation({
    ...counts,
    method: 'PUT',
    path: '/precount/release',
    answer(_, { audits }) {
      // Only the first audit that has not begun is released. Its new status is the one that
      // scannedPrecount in task.ts looks for, and a second call is refused unless another audit is
      // still INITIAL.
      const audit = audits.find(({ status }) => status === 'INITIAL')
      if (!audit) throw new Refusal('There are no precounts to release', 409)
      audit.status = 'INPROGRESS'
    },
  }),

  restOperation({
    ...counts,
    method: 'POST',
    path: '/tasks/completed/task/:taskType/:fixtureType/quantity',
    answer({ quantitysubmition: { task, entries }, fixtureType }, store) {
      const precount = precountAt(store, { ...task, fixtureType, dept: task.departmentId })
      for (const { gtin, inventoryCount, financialCount } of entries as Fields[]) {
        // The stored UPC has leading zeros and the number sent has none, so '00000012345' matches
        // 12345.
        const item = precount.items.find(({ upc }) => Number(upc) === gtin)
        if (!item) throw new Refusal(`${gtin} is not on the label`)
        // Both counts must be the same text of one to four digits with '.00': '12.00' passes,
        // while '12' and '12.50' do not.
        if (!/^\d{1,4}\.00$/.test(inventoryCount) || inventoryCount !== financialCount)
          throw new Refusal(`${inventoryCount} is no count of ${gtin}`)
        // The audited quantity stays. An item counted as 5 and audited as 4 agrees once it is
        // corrected to '4.00'.
        item.quantity = Number(inventoryCount)
      }
    },
  }),

  restOperation({
    ...counts,
    method: 'GET',
    path: '/precount/reprintTasks/:location',
    // The list of UPCs is null, not empty, for a precount that is not of single items.
    answer: ({ location }, { inventory: { precounts } }) => ({
      reprintList: loneOrList(
        precounts
          .filter((precount) => precount.location === location && precount.status !== 'DELETED')
          .map(({ barcodeId, fixtureType, departmentId, seqNbr, itemIndicator, items }) => ({
            fixtureType,
            departmentId: Number(departmentId),
            seqNbr,
            barCode: `${barcodeId}  `,
            upcList: itemIndicator === 'Y' ? items.map(({ upc }) => Number(upc)) : null,
          })),
      ),
    }),
  }),
]

/** Assigns a new precount. A place can have several, each with its own number. */
export function assigned(store: Store, task: Fields, deptNumber: number) {
  const { location, locationName, locationType, fixtureType, itemIndicator, itemCounts, upc, notes } = task
  if (!location || !fixtureType || !deptNumber || !upc)
    throw new Refusal('A precount needs a place, a department and an item')
  // The comparison with 0 binds first, so this compares two booleans: 'Y' needs a filled list, and
  // any other indicator needs an empty one.
  if ((itemIndicator === 'Y') !== itemCounts.length > 0)
    throw new Refusal('Only a precount of single items has a list of them')
  const { precounts } = store.inventory
  // The length and the sequence number are both taken before the push. The number counts every
  // precount at the location, whatever its fixture type.
  const precount: Precount = {
    ...newPrecount(precounts.length),
    fixtureType,
    location,
    locationName,
    locationType,
    departmentId: String(deptNumber),
    seqNbr: precounts.filter((other) => other.location === location).length + 1,
    itemIndicator,
    instrTxt: notes,
    items: itemCounts.map((item: Fields) => ({ upc: String(item.upc).padStart(11, '0'), quantity: 0 })),
  }
  precounts.push(precount)
}

const placeOf = ({ barcodeId, fixtureType, location, locationName, seqNbr, itemIndicator }: Precount) => ({
  barcodeId,
  fixtureType,
  location,
  locationName,
  seqNbr,
  itemIndicator,
})

/**
 * Of four precounts, let one be deleted, one be uncounted and two be completed, one of these in
 * topstock. That gives 3 precounts with 2 completed, and 1 audit. A mismatch counts in the audit
 * total but not as completed.
 */
function figures(all: Precount[]) {
  const precounts = all.filter(({ status }) => status !== 'DELETED')
  const audits = precounts.filter(({ status }) => status === 'COMPLETED').map(auditStatus)
  return {
    precountTotal: precounts.length,
    precountCompleted: audits.length,
    auditTotal: audits.filter((status) => status !== 'NA').length,
    auditCompleted: audits.filter((status) => status === 'COMPLETED').length,
  }
}

/** Topstock is not audited. If the audit has found other quantities, a manager settles the mismatch. */
export function auditStatus({ fixtureType, items }: Precount) {
  if (fixtureType === 'TOPSTOCK') return 'NA'
  // An audited quantity of 0 is a result, so only undefined means that the audit is still due. An
  // empty list must stop here, because every() would call it completed.
  if (!items.length || items.some(({ audited }) => audited === undefined)) return 'INITIAL'
  return items.every(({ audited, quantity }) => audited === quantity) ? 'COMPLETED' : 'MISMATCH'
}
