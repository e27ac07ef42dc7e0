/*
 * Tells which bins have work waiting, either items to pick or a count that is due, broken down by
 * department, by bin or for one section of the sales floor. `wantedOf` turns a request into
 * department numbers, and `isFrom` turns those into a test on a held item, which the handlers
 * combine with `isToPick` and `isToCap`. Summaries leave out departments and bins without work,
 * whereas the lists made by `toCap` fail when nothing is found. The handlers only read the store.
 */
import type { Store } from '../../store.ts'
import type { Bin, Held } from '../../store/places.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { itemOf } from './item-lookup.ts'
import { duePallets } from './pallet-counts.ts'

/**
 * Shared part of the request shapes. The list sits inside an element of the same name, which is
 * why `wantedOf` reads `deptList.deptList`.
 */
export const DEPARTMENTS = 'allDepts deptList(deptList(deptNbr)*)?'

/** Section work waits for bins because of itself, and of price changes. */
const OF_SECTION_WORK = [4, 7]

export const operations = [
  storeOperation({
    path: '/mobility/deptAuditPickSummary',
    account: 'inventory',
    service: 'DeptAuditPickSummary',
    action: '/StoreSystems/StoreServices/wsdl/DeptAuditPickSummary//1.0/soap11/DeptAuditPickSummary',
    request: `deptAuditPickSummary(input ${DEPARTMENTS})`,
    gateway: ['ORU', '/deptAuditPickSummary'],
    reply: 'deptAuditPickSummaryResponse',
    answer(wanted, store) {
      const { bins, departments } = store
      // The two numbers count different things. `skuQty` counts held entries, so an item to pick
      // in two bins counts twice. `binAuditCount` counts bins, each once per department, so a bin
      // with items of two departments appears under both.
      const binList = wantedOf(wanted, store).map((deptNbr) => {
        const isMeant = isFrom(store, [deptNbr])
        return {
          dept: { deptNbr, deptDesc: departments.find(({ number }) => number === deptNbr)?.description },
          skuQty: bins.flatMap(({ items }) => items.filter(isToPick).filter(isMeant)).length,
          binAuditCount: bins.filter((bin) => isToCap(bin) && bin.items.some(isMeant)).length,
        }
      })
      // One of the two numbers is enough to keep a department: 0 picks and 2 bins to count stays,
      // 0 and 0 goes.
      return { binList: binList.filter(({ skuQty, binAuditCount }) => skuQty || binAuditCount) }
    },
  }),

  storeOperation({
    path: '/mobility/deptPickAuditBinSummary',
    account: 'inventory',
    service: 'DeptPickAuditBinSummary',
    action: '/StoreSystems/StoreServices/datatypes/DeptPickAuditBinSummary/1.0/',
    request: `deptPickAuditBinSummary(input ${DEPARTMENTS})`,
    gateway: ['ORU', '/deptPickAuditBinSummary'],
    reply: 'deptPickAuditBinSummaryResponse',
    answer(wanted, store) {
      const isMeant = isFrom(store, wantedOf(wanted, store))
      // A bin belongs to the wanted departments as soon as one of its items does. Its reasons are
      // then told in full, while `skuQty` counts only the items of those departments.
      const bins = store.bins
        .filter(({ items }) => items.some(isMeant))
        .map((bin) => ({
          bin: { ...told(bin), binBarCode: bin.barcode },
          skuQty: bin.items.filter(isToPick).filter(isMeant).length,
          binAuditReasonDetails: bin.capReasons?.map((auditCode) => ({ auditCode })),
        }))
      // Missing reasons and an empty list both count as none, so such a bin stays only if it has
      // something to pick.
      return {
        deptBinPickSummary: bins.filter((bin) => bin.skuQty || bin.binAuditReasonDetails?.length),
      }
    },
  }),

  storeOperation({
    path: '/mobility/deptAuditSummary',
    account: 'inventory',
    service: 'DeptAuditSummary',
    request: `deptAuditSummary(input ${DEPARTMENTS})`,
    gateway: ['ORU', '/deptAuditSummary'],
    reply: 'deptAuditSummaryResponse',
    /** A club counts its pallets. */
    answer(wanted, store) {
      // Bins and pallets both carry `items`, so the same department filter works on either.
      const bins = store.division === '1' ? store.bins.filter(isToCap) : duePallets(store)
      const binList = wantedOf(wanted, store).map((deptNbr) => ({
        binQty: bins.filter(({ items }) => items.some(isFrom(store, [deptNbr]))).length,
        dept: { deptNbr },
      }))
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
      // The types arrive as text and the bins keep numbers, hence the conversion. Without a list
      // this is undefined, and `toCap` then accepts any reason.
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
      // Ties a backroom bin to the section through its items: a held item counts if one of its
      // places on the sales floor is the one asked for.
      const standsThere = ({ upc }: Held) =>
        itemOf(store, upc).salesFloor.some(
          (at) => at.zone === zone && at.aisle === aisle && at.section === section,
        )
      return { binList: { bin: toCap(store, standsThere, OF_SECTION_WORK) } }
    },
  }),
]

/** When there are none, the back end says so by a code of its own. */
function toCap({ bins }: Store, isMeant: (held: Held) => boolean, reasons?: number[]) {
  // One shared reason is enough: a bin with reasons 2 and 7 passes for [4, 7]. It must also hold a
  // meant item, so an empty bin is never listed, whatever its reasons.
  const found = bins.filter(
    ({ items, capReasons }) =>
      capReasons?.some((reason) => !reasons || reasons.includes(reason)) && items.some(isMeant),
  )
  if (!found.length) throw new Failure(200, 'No bin waits for its audit')
  return found.map(told)
}

/**
 * Renames `sgln` to the `SGLN` of the replies. The barcode is not included;
 * `deptPickAuditBinSummary` adds it itself.
 */
export const told = ({ sgln, aisle, rack, slot, location, type }: Bin) => ({
  SGLN: sgln,
  aisle,
  rack,
  slot,
  location,
  type,
})

/**
 * `allDepts` is compared as text. With any value but "true" the listed departments are used, so
 * the list must then be present.
 */
export const wantedOf = ({ allDepts, deptList }: Fields, { departments }: Store): string[] =>
  allDepts === 'true'
    ? departments.map(({ number }) => number)
    : deptList.deptList.map(({ deptNbr }: Fields) => deptNbr)

/**
 * The department comes from the item's record, looked up by `upc` for each held entry that is
 * tested.
 */
export const isFrom = (store: Store, departments: string[]) => (held: Held) =>
  departments.includes(itemOf(store, held.upc).acctDeptNbr)

/**
 * A bin without the list and one with an empty list are alike: neither waits for a count.
 */
const isToCap = ({ capReasons }: Bin) => !!capReasons?.length
export const isToPick = ({ pickQuantity }: Held) => pickQuantity > 0
