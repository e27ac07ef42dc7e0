/*
 * Tells which bins or pallets wait for an audit, and takes a bin through it. Beginning records the
 * user, start time and mode in the store; cancelling or finalizing must name the same bin and
 * start time to remove that record. Finalizing makes the count the content of the bin, updates the
 * precounts as the mode demands and empties the cap reasons, which takes the bin out of the lists
 * of bins to cap.
 */
import type { Store } from '../../store.ts'
import type { Item } from '../../store/item.ts'
import { hold, type Held } from '../../store/places.ts'
import { DEPARTMENTS, duePallets, isFrom, isToCap, namesOf, wantedOf } from '../backroom.ts'
import { binAt, itemOf } from '../known.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'

const audit = { account: 'inventory', service: 'FinalizeAudit' } as const
/**
 * Part of both forms of the beginAudit request, which differ only in how they spell the event ID.
 */
const ofInventory = 'mode? isStoreInAnnualInv? locationID?'

/** The codes for bins that are to be capped for section work: its own, and that of price changes. */
const OF_SECTION_WORK = [4, 7]

export const operations = [
  storeOperation({
    path: '/mobility/deptAuditSummary',
    account: 'inventory',
    service: 'DeptAuditSummary',
    request: `deptAuditSummary(input ${DEPARTMENTS})`,
    gateway: ['ORU', '/deptAuditSummary'],
    reply: 'deptAuditSummaryResponse',
    /** A club counts pallets instead of bins. */
    answer(wanted, store) {
      const bins = store.division === '1' ? store.bins.filter(isToCap) : duePallets(store)
      // A bin counts once for each wanted department that has an item in it. One with items of two
      // departments is counted in both, so the quantities can add up to more than the number of
      // bins.
      const binList = wantedOf(wanted, store).map((deptNbr) => ({
        binQty: bins.filter(({ items }) => items.some(isFrom(store, [deptNbr]))).length,
        dept: { deptNbr },
      }))
      // Departments without a bin are left out. The list may end up empty, which is no failure
      // here, unlike in the requests that use toCap.
      return { binList: binList.filter(({ binQty }) => binQty) }
    },
  }),

  storeOperation({
    path: '/mobility/getDeptBinAuditSummary',
    account: 'inventory',
    service: 'GetDeptBinAuditSummary',
    request: `getDeptBinAuditSummary(input ${DEPARTMENTS} auditTypeList(auditType*)?)`,
    gateway: ['ORU', '/getDeptBinAuditSummary'],
    reply: 'getDeptBinAuditSummaryResponse',
    answer(wanted, store) {
      // The reasons come as text but are compared with numbers. Without a list this stays
      // undefined, which lets every reason pass.
      const reasons = wanted.auditTypeList?.auditType.map(Number)
      const bins = toCap(store, isFrom(store, wantedOf(wanted, store)), reasons)
      return { deptBinAuditSummary: bins.map((bin) => ({ bin })) }
    },
  }),

  storeOperation({
    path: '/mobility/getALBinAuditListForSectionWork',
    account: 'inventoryStrict',
    service: 'getALBinAuditListForSectionWork',
    request: 'getALBinAuditListForSectionWork(input aisleLocation(zone aisle section))',
    gateway: ['ORU', '/getALBinAuditListForSectionWork'],
    reply: 'getALBinAuditListForSectionWorkResponse',
    answer({ aisleLocation: { zone, aisle, section } }, store) {
      // Goes by where the items are sold, not by where the bin stands: one item sold in the
      // section is enough.
      const standsThere = ({ upc }: Held) =>
        itemOf(store, upc).salesFloor.some(
          (at) => at.zone === zone && at.aisle === aisle && at.section === section,
        )
      return { binList: { bin: toCap(store, standsThere, OF_SECTION_WORK) } }
    },
  }),

  storeOperation({
    ...audit,
    path: '/mobility/beginAudit',
    action: '/StoreSystems/StoreServices/wsdl/FinalizeAudit/1.0/beginAudit',
    request: `beginAudit(input auditBin(SGLN) mobileFlag deviceId processId ${ofInventory} eventID?)`,
    gateway: ['ORU', '/beginAudit'],
    gatewayRequest: `beginAudit(input auditBin(SGLN) mobileFlag deviceId processId ${ofInventory} eventId?)`,
    reply: 'beginAuditResponse',
    answer({ input, auditBin: { SGLN: sgln }, isStoreInAnnualInv, mode }, store) {
      // The result is not needed. The call stands first so that a failure in it leaves no audit
      // behind.
      binAt(store, sgln)
      const begun = store.binAudits.find((other) => other.sgln === sgln)
      if (begun && begun.userId !== input.userId)
        throw new Failure(402, `The audit is in progress by ${begun.userId}`)
      // When the same user begins again, the first start time is returned and no second record is
      // added. The mode of the first record stays in force, even if the new request names another.
      const auditStartTime = begun?.auditStartTime ?? new Date().toISOString()
      if (!begun) store.binAudits.push({ sgln, userId: input.userId, auditStartTime, mode })
      // The audit is already recorded at this point, so code 401 is returned along with the start
      // time instead of being thrown. The caller can still cancel or finalize with that time.
      const isPrecounted = isStoreInAnnualInv === 'true' && mode !== 'AUDIT' && store.precounts.includes(sgln)
      return {
        auditStartTime,
        error: isPrecounted ? { code: 401, description: 'The bin is precounted' } : undefined,
      }
    },
  }),

  storeOperation({
    ...audit,
    path: '/mobility/cancelAudit',
    action: '/StoreSystems/StoreServices/wsdl/FinalizeAudit/1.0/cancelAudit',
    request: 'cancelAudit(input auditBin(SGLN) auditStartTime precountDeletedFlag?)',
    gateway: ['ORU', '/cancelAudit'],
    answer({ input, auditBin, auditStartTime }, store) {
      // Somebody else's audit gets 402 here; a bin without an audit passes this test and gets 404
      // from end.
      if (store.binAudits.some(({ sgln, userId }) => sgln === auditBin.SGLN && userId !== input.userId))
        throw new Failure(402, 'The audit is somebody else’s')
      end(store, auditBin.SGLN, auditStartTime)
    },
  }),

  storeOperation({
    ...audit,
    path: '/mobility/finalizeAudit',
    request:
      'finalizeAudit(input auditStartTime bin(SGLN) itemsInBin(item(itemNbr upc primeItemNbr primeUpc) auditQty)* isStoreInAnnualInv? deleteCompletedPreCount?)',
    qualified: ['itemsInBin', 'item'],
    gateway: ['ORU', '/finalizeAudit'],
    reply: 'finalizeAuditResponse',
    /** The count replaces the content of the bin: items that are not in it leave the books. */
    answer({ auditStartTime, bin: { SGLN }, itemsInBin }, store) {
      const bin = binAt(store, SGLN)
      // Checks the whole count before anything changes, so one bad entry leaves the audit open and
      // the bin as it was. Zero, negative numbers and text that is no number all fail, since NaN >
      // 0 is false.
      const counted = (itemsInBin as Fields[]).map(({ item, auditQty }) => {
        if (!(Number(auditQty) > 0)) throw new Failure(400, `"${auditQty}" is no quantity`)
        return { item: itemOf(store, item.upc), quantity: Number(auditQty) }
      })
      // Comes before the changes to the bin, so a wrong start time changes nothing. The mode is
      // taken from the record because this request does not carry it.
      const { mode } = end(store, SGLN, auditStartTime)
      // The filter makes a separate list, so the loop does not walk the bin's items while hold
      // changes them. If the books have 5 of A and 2 of B, and the count is 4 of A and 1 of C, B
      // is set to 0, then A to 4 and C to 1.
      const missing = bin.items.filter(({ upc }) => !counted.some(({ item }) => item.upc === upc))
      for (const { upc } of missing) hold(bin, itemOf(store, upc), 0)
      for (const { item, quantity } of counted) hold(bin, item, quantity)
      // From here on beginAudit can report this bin as precounted.
      if (mode === 'PRECOUNT') store.precounts.push(SGLN)
      if (mode === 'AUDIT') auditPrecount(store, SGLN, counted)
      bin.isAudited = true
      // toCap wants at least one reason, so an empty list keeps the bin out of its results.
      bin.capReasons = []
      // The first audit of the store supplies the event ID, which is undefined if there is none.
      // An audit begun without a mode gets no details back.
      const [running] = store.audits
      if (mode) return { status: 0, barCode: bin.barcode, eventID: running?.id, locationID: SGLN, mode }
    },
  }),

  storeOperation({
    path: '/mobility/deleteCompletedPreCountAudit',
    account: 'inventory',
    service: 'deleteCompletedPreCountAudit',
    gateway: ['ORU', '/deleteCompletedPreCountAudit'],
    request: 'deleteCompletedPreCountAudit(input bin(SGLN))',
    reply: 'deleteCompletedPreCountAuditResponse',
    answer: () => ({ error: { code: 200, description: 'The precount was deleted' } }),
  }),
]

/** Without any bin to cap, the back end replies with the error code 200. */
function toCap({ bins }: Store, isMeant: (held: Held) => boolean, reasons?: number[]) {
  // A bin needs both a fitting reason and a fitting item. With the reasons 4 and 7, a bin capped
  // for 2 and 7 passes and one capped for 2 alone does not; a bin without capReasons is left out.
  const found = bins.filter(
    ({ items, capReasons }) =>
      capReasons?.some((reason) => !reasons || reasons.includes(reason)) && items.some(isMeant),
  )
  if (!found.length) throw new Failure(200, 'No bin waits for its audit')
  return found.map(namesOf)
}

/**
 * Removes the audit from the store and returns its record, whose mode finalizing needs. Since the
 * start time must match too, a late request from an earlier audit of the bin cannot end the
 * present one.
 */
function end(store: Store, sgln: string, auditStartTime: string) {
  const ended = store.binAudits.find(
    (other) => other.sgln === sgln && other.auditStartTime === auditStartTime,
  )
  if (!ended) throw new Failure(404, 'No such audit is under way')
  store.binAudits = store.binAudits.filter((other) => other !== ended)
  return ended
}

/** Records the audit of a bin that was counted ahead of the annual inventory. */
function auditPrecount({ inventory }: Store, sgln: string, counted: { item: Item; quantity: number }[]) {
  // Without a precount of this location nothing happens. A precounted item that the audit did not
  // find gets 0, and a counted item that was not precounted is not added.
  const precount = inventory.precounts.find(({ location }) => location === sgln)
  for (const precounted of precount?.items ?? [])
    precounted.audited = counted.find(({ item }) => item.upc === precounted.upc)?.quantity ?? 0
}
