/*
 * Answers the requests of a store's count work: which departments and items are to be counted,
 * what has been counted so far, and which bins or pallets still need an audit. The counts sit on
 * the items as `item.count`, and `store.completedCounts` holds the numbers of the departments that
 * are closed. An exception request gives a department's items an empty count, later entries fill
 * it, and a recount empties it again. Once a department is closed, entries and recounts for its
 * items with a count are refused until the undo operation reopens it.
 */
import { itemOf } from '../back-end/known.ts'
import { Failure, storeOperation } from '../back-end/operation.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import {
  backroomCount,
  enterInBooks,
  heldToCount,
  newCompletedCounts,
  onHandAfter,
  toBeCounted,
} from '../store/counts.ts'
import type { Item } from '../store/item.ts'
import { Refusal } from '../types.ts'

declare module '../store.ts' {
  interface Store {
    /** The departments that have completed their counts. */
    completedCounts: string[]
  }
}

export const flags = ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-FENSEL-DESC']

export const records = (): Pick<Store, 'completedCounts'> => ({ completedCounts: newCompletedCounts() })

export const operations = [
  storeOperation({
    path: '/mobility/getDeptCountSummary',
    account: 'inventory',
    service: 'getDeptCountSummary',
    request: 'getDeptCountSummary(input allDepts deptNbrList(deptNbr*)?)',
    reply: 'getDeptCountSummaryResponse',
    answer(wanted, store) {
      // Filtering the store's own list by this set keeps the order of `store.departments` and
      // leaves out departments with nothing to count.
      const counted = new Set(toBeCounted(store).map(({ acctDeptNbr }) => acctDeptNbr))
      const departments = store.departments
        .map(({ number }) => number)
        .filter((number) => counted.has(number))
      // `isComplete` does not follow from the open counts. A department with 0 open counts stays
      // incomplete until `completeCountsByDept` names it.
      return {
        deptCountsList: {
          deptCountSummary: departments.filter(isWanted(wanted)).map((deptNbr) => ({
            deptNbr,
            totalOpenCounts: toBeCounted(store, deptNbr).filter((item) => isOpen(store, item)).length,
            isComplete: store.completedCounts.includes(deptNbr),
          })),
        },
      }
    },
  }),

  storeOperation({
    path: '/mobility/getDeptCountDetails',
    account: 'inventory',
    service: 'getDeptCountDetails',
    request: 'getDeptCountDetails(coreInput allDepts deptNbrList(deptNbr*)? returnBinList)',
    reply: 'getDeptCountDetailsResponse',
    answer: (wanted, store) => ({
      itemCountDetailsList: {
        itemCountDetails: toBeCounted(store)
          .filter(({ acctDeptNbr }) => isWanted(wanted)(acctDeptNbr))
          .map((item) => details(store, item)),
      },
    }),
  }),

  storeOperation({
    path: '/mobility/deptBinsToAuditForCounts',
    account: 'inventory',
    service: 'deptBinsToAuditForCounts',
    request: 'deptBinsToAuditForCounts(input deptNbr)',
    reply: 'deptBinsToAuditForCountsResponse',
    answer({ deptNbr }, store) {
      // The word "all" becomes `undefined`, which lifts the limit to one department.
      const items = toBeCounted(store, deptNbr === 'all' ? undefined : deptNbr)
      // The set takes in a bin or pallet once, even if several items share it. The lookups below
      // compare by identity, so they rely on `heldToCount` giving the same objects that
      // `store.bins` and `store.pallets` hold.
      const toAudit = new Set(
        items.flatMap((item) => heldToCount(store, item)).filter(({ isAudited }) => !isAudited),
      )
      // With nothing left to audit, the answer has no list at all instead of an empty one.
      if (!toAudit.size) return
      if (store.division !== '1') {
        // Pallets are told by the section where they are, so two unaudited pallets in one section
        // give a single entry.
        const places = new Set(
          store.pallets.filter((pallet) => toAudit.has(pallet)).map(({ sectionId }) => sectionId),
        )
        const alBinPallets = store.sections
          .filter(({ id }) => places.has(id))
          .map(({ sgln, zone, aisle, section }) => ({ alBin: { sgln, zone, aisle, section } }))
        return { unAuditedALBinsList: { alBinPallets } }
      }
      const binInfo = store.bins
        .filter((bin) => toAudit.has(bin))
        .map(({ sgln, aisle, rack, slot }) => ({ SGLN: sgln, aisle, rack, slot }))
      return { unAuditedBinsList: { binInfo } }
    },
  }),

  ...['completeCountsByDept', 'undoCompleteCountsByDept'].map((operation) =>
    storeOperation({
      path: '/mobility/completeCountsByDept',
      toldBy: `${operation}Request`,
      account: 'inventory',
      service: 'CompleteCountsByDept',
      action: `/StoreSystems/StoreServices/wsdl/CompleteCountsByDept/1.0/soap11/CompleteCountsByDept/${operation}`,
      request: `${operation}Request(input dept(deptNbr))`,
      answer({ dept: { deptNbr } }, store) {
        if (!toBeCounted(store, deptNbr).length) throw new Failure(404, 'The department has no counts')
        // Taking the department out first keeps it from being listed twice. With 5 and 13
        // completed, completing 5 again gives 13, 5, and undoing 5 gives just 13.
        const others = store.completedCounts.filter((department) => department !== deptNbr)
        store.completedCounts = operation.startsWith('undo') ? others : [...others, deptNbr]
      },
    }),
  ),

  storeOperation({
    path: '/mobility/recountItem',
    account: 'inventory',
    service: 'recountItem',
    action: '/StoreSystems/StoreServices/wsdl/recountItem/1.0/soap11/recountItem/recountItem',
    request: 'recountItem(input item(itemNbr? upcNbr?) recountBackRoom recountSalesFloor)',
    answer({ item: { itemNbr, upcNbr }, recountBackRoom, recountSalesFloor }, store) {
      const item = itemOf(store, itemNbr ?? upcNbr)
      // This has to be checked here, because `refuseWhenCompleted` lets an item without a count
      // pass.
      if (!item.count) throw new Failure(404, 'The item has no counts')
      refuseWhenCompleted(store, item)
      // Flags arrive as text, hence the comparison with "true". The quantity is deleted and not
      // set to 0, since 0 is a valid count and would leave the item counted.
      if (recountSalesFloor === 'true') delete item.count.salesFloorQty
      if (recountBackRoom !== 'true') return
      delete item.count.backroomQty
      // The audit mark belongs to the bin or pallet and not to the item, so whatever else is held
      // there needs its audit again too.
      for (const held of heldToCount(store, item)) held.isAudited = false
    },
  }),

  storeOperation({
    path: '/mobility/workCountException',
    account: 'inventory',
    service: 'workCountException',
    action:
      '/StoreSystems/StoreServices/wsdl/workCountException/1.0/soap11/workCountException/workCountException',
    request:
      'workCountException(input item(itemNbr? upcNbr?) salesFloorQty? backroomQty? createOnlySFCountRecord? applicationName? configName?)',
    gateway: ['ORU', '/workCountException'],
    reply: 'workCountExceptionResponse',
    answer({ input, item: { itemNbr, upcNbr }, ...counted }, store) {
      const item = itemOf(store, itemNbr ?? upcNbr)
      refuseWhenCompleted(store, item)
      // The department's count is entered before approval is decided, so it shows the new
      // quantities even while the books wait for a manager.
      enterCount(store, item, counted)
      if (counted.applicationName?.startsWith('PRICE_CHANGE')) countForPriceChange(store, item)
      // The limit applies to the change of the whole on-hand quantity. From 24 to 33 is a
      // difference of 9 and is booked at once, while 24 to 35 is 11 and waits. A request for only
      // a sales floor record waits whatever the difference.
      if (counted.createOnlySFCountRecord !== 'true' && isTakenAtOnce(item, counted)) {
        enterInBooks(item, counted)
        return { isItemAutoApproved: true }
      }
      const { salesFloorQty, backroomQty } = counted
      item.countedBy = input.userId
      // Only quantities that were sent are replaced, so a pending one from an earlier request
      // stays. A sent "0" is a real count and becomes 0.
      if (salesFloorQty !== undefined) item.pendingSalesFloorCountQty = Number(salesFloorQty)
      if (backroomQty !== undefined) item.pendingBackroomCountQty = Number(backroomQty)
      return { isItemAutoApproved: false }
    },
  }),

  storeOperation({
    path: '/storemgmttools/oruExceptionsOnDemand',
    toldBy: 'modularDepartment',
    account: 'storeManagement',
    service: 'OruExceptionsOnDemand',
    action: '/StoreSystems/StoreServices/datatypes/OruExceptionsOnDemand/1.0/',
    request:
      'oruExceptionsOnDemandRequest(input OruExceptionsOnDemandInput(modularDepartment(number) exceptionType))',
    qualified: ['OruExceptionsOnDemandInput', 'modularDepartment'],
    answer({ OruExceptionsOnDemandInput: { modularDepartment, exceptionType } }, store) {
      if (exceptionType !== 'count') throw new Refusal(`There is no exception type ${exceptionType}`)
      const items = store.items.filter(({ acctDeptNbr }) => acctDeptNbr === modularDepartment.number)
      // `??=` keeps counts that were already entered, so asking twice for the same department
      // loses nothing.
      for (const item of items) item.count ??= {}
    },
  }),
]

/** After the count, the item's new prices can be activated. */
function countForPriceChange({ pendingPriceChanges }: Store, { upc }: Item) {
  for (const change of pendingPriceChanges) if (change.upc === upc) change.screenActionCode = 'PRT'
}

/**
 * The list is read only when `allDepts` is not "true", and must then be present. Numbers are
 * compared as text, so "5" does not match "05".
 */
const isWanted =
  ({ allDepts, deptNbrList }: Fields) =>
  (department: string) =>
    allDepts === 'true' || deptNbrList.deptNbr.includes(department)

/**
 * An item stays open until both parts are counted. A sales floor quantity of 0 counts as counted,
 * and only a missing one does not.
 */
const isOpen = (store: Store, item: Item) =>
  item.count?.salesFloorQty === undefined || !backroomCount(store, item).isCounted

/** Without a count, there is no quantity either. */
function details(store: Store, item: Item) {
  const { quantity, isCounted, allBinsAudited } = backroomCount(store, item)
  return {
    itemInfo: {
      itemNbr: item.itemNbr,
      upc: item.upc,
      primeItemNbr: item.primeItemNbr,
      primeUpcNbr: item.primeUpcNbr,
      description: item.description,
      retail: item.retail,
      size: item.size,
      color: item.color,
      acctDeptNbr: item.acctDeptNbr,
      casePackQty: item.casePackQty,
      epcInd: false,
      easInd: item.hasEASTag,
    },
    salesFloorCountDetails: {
      salesFloorQty: item.count?.salesFloorQty,
      isCounted: item.count?.salesFloorQty !== undefined,
    },
    backRoomCountDetails: {
      backRoomQty: isCounted ? quantity : undefined,
      isCounted,
      auditDetails: { allBinsAudited },
    },
  }
}

function refuseWhenCompleted({ completedCounts }: Store, { acctDeptNbr, count }: Item) {
  // An item without a count passes even in a completed department, so its quantities can still be
  // corrected outside the department's work.
  if (count && completedCounts.includes(acctDeptNbr))
    throw new Failure(500, 'Dept is completed, uncomplete the dept first')
}

/** Enters a count for the department's work. If the item is in no bin, its backroom count is 0. */
function enterCount(store: Store, item: Item, { salesFloorQty, backroomQty }: Fields) {
  if (!item.count) return
  if (salesFloorQty !== undefined) {
    item.count.salesFloorQty = Number(salesFloorQty)
    // `??=` leaves an earlier backroom count alone. A backroom quantity in the same request is
    // entered afterwards and so wins over this 0.
    if (!heldToCount(store, item).length) item.count.backroomQty ??= 0
  }
  if (backroomQty !== undefined) item.count.backroomQty = Number(backroomQty)
}

/** The store's rule approves differences of up to 10. All others wait for a manager. */
const isTakenAtOnce = (item: Item, counted: Fields) =>
  counted.configName === 'COUNT_AUTOAPPROVE' &&
  Math.abs(onHandAfter(item, counted).onHandQty - item.onHandQty) <= 10
