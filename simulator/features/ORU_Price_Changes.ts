import { itemOf } from '../back-end/known.ts'
import { Failure, storeOperation } from '../back-end/operation.ts'
import { checkPrinter } from '../back-end/operations/printer.ts'
import { pricing } from '../back-end/pricing-operation.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import { findItem, type Item } from '../store/item.ts'
import type { PendingPriceChange } from '../store/price-changes.ts'

declare module '../store.ts' {
  interface Store {
    /** The groups in which associates work price changes. */
    retailGroups: { code: string; name: string }[]
  }
}

/** The first flag also switches on the training videos. */
export const flags = ['@UA-PRICE-CHG', '@UA-STORE-PRICE-CHG', '@UA-CLR-TOOL', '@UA-CLEARANCE-ALERT']

export const records = (): Pick<Store, 'retailGroups'> => ({
  retailGroups: [
    { code: '1', name: 'Regular Retail' },
    { code: '2', name: 'Rollback' },
    { code: '3', name: 'Clearance' },
  ],
})

const NO_LABEL = '-1'
const types = 'workTypeExceptionList(workTypeException*)'
const activityFlags =
  'activityStatusFlags(getPendingCountsFlag getWorkedCountsFlag getPendingLateCountsFlag?)'
const label = 'labelType PrinterMACAddress'

/** A price change with its item. */
interface Waiting {
  change: PendingPriceChange
  item: Item
}

const onItem = 'item(itemNbr upcNbr)'
const byStore = (operation: string) => ({ ...pricing(operation), account: 'inventory' }) as const

/** The operations on price changes that wait for an associate, and on those that a store makes by itself. */
export const operations = [
  storeOperation({
    ...pricing('checkPriceChangesPermitted'),
    request: 'checkPriceChangesPermitted(input pricechgPermissionResource priceChgPermissionState)',
    answer: (_, { audits }) => ({
      pchgPermitted: !audits.some(({ status }) => status === 'INPROGRESS'),
    }),
  }),

  storeOperation({
    ...pricing('getDeptExceptionSummary'),
    request: `getDeptExceptionSummary(input ${types} lateExceptionPeriod? ${activityFlags} lateExceptionPeriod?)`,
    qualified: ['workTypeExceptionList'],
    answer(wanted, store) {
      const found = waitingIn(store, wanted)
      const departments = store.departments.filter(({ number }) => found.some(isOf(number)))
      return {
        totalDeptPendingExceptions: found.length,
        deptExceptionSummaryList: {
          deptExceptionSummary: departments.map(({ number, description }) => ({
            deptNbr: number,
            deptName: description,
            ...count(found.filter(isOf(number)), wanted),
          })),
        },
      }
    },
  }),

  storeOperation({
    ...pricing('getDeptExceptionSummaryByLocation'),
    request: `getDeptExceptionSummaryByLocation(input ${types} ${activityFlags} lateExceptionPeriod? deptNbr)`,
    qualified: ['workTypeExceptionList'],
    answer(wanted, store) {
      const found = waitingIn(store, wanted).filter(isOf(wanted.deptNbr))
      const places = new Set(found.map(({ item }) => aisleOf(item)).filter(Boolean))
      return {
        exceptionSummaryByAisleLocation: {
          salesFloor: {
            zone: [...places].map((place) => {
              const [zone, aisle] = place!.split(' ')
              const here = found.filter(({ item }) => aisleOf(item) === place)
              return { id: zone, aisle: { id: aisle }, exceptionCount: count(here, wanted) }
            }),
          },
          unLocatedExceptionCount: count(
            found.filter(({ item }) => !aisleOf(item)),
            wanted,
          ),
        },
      }
    },
  }),

  storeOperation({
    ...pricing('getPendingPriceChangeDetails'),
    request: `getPendingPriceChangeDetails(input deptNbr? screenActionCodeList(screenActionCode*) ${types} noLocation? aisleLocation(zone aisle)? sortBy? getPendingLateExceptionsFlag lateExceptionPeriod)`,
    answer(wanted, store) {
      const { deptNbr, noLocation, aisleLocation: at, screenActionCodeList } = wanted
      const here = waitingIn(store, wanted)
        .filter(({ item }) => !deptNbr || item.acctDeptNbr === deptNbr)
        .filter(({ item }) => !noLocation || aisleOf(item) === (at && `${at.zone} ${at.aisle}`))
      const found = here.filter(({ change }) =>
        screenActionCodeList.screenActionCode.includes(change.screenActionCode),
      )
      const having = (...codes: string[]) =>
        here.filter(({ change }) => codes.includes(change.screenActionCode)).length
      const scans = having('SCNT')
      const prints = having('PRT')
      return {
        pendingPriceChangeList: {
          retailGroups: store.retailGroups
            .map(({ code }) => ({ code, own: found.filter(({ change }) => change.retailGroup === code) }))
            .filter(({ own }) => own.length)
            .map(({ code, own }) => ({ id: code, aisleSections: inSections(own) })),
          priceChangeScreenBatchCount: {
            countTabBatchCount: here.length - scans - prints,
            scountTabBatchCount: scans,
            printTabBatchCount: prints,
          },
        },
      }
    },
  }),

  storeOperation({
    ...pricing('getPriceChangeConfigParams'),
    request: 'getPriceChangeConfigParams(input)',
    answer: (_, { retailGroups }) => ({
      ParamLabelList: {
        ParamLabelDetails: {
          labelConfigName: 'RETAIL_GROUP',
          LabelConfigValueList: retailGroups.map(({ code, name }) => ({
            labelConfigCode: code,
            labelConfigValue: name,
          })),
        },
      },
    }),
  }),

  storeOperation({
    ...pricing('scanPointPriceChangeDetails'),
    request: `scanPointPriceChangeDetails(input item(itemNbr) ${types})`,
    qualified: ['workTypeExceptionList'],
    answer(wanted, store) {
      const item = itemOf(store, wanted.item.itemNbr)
      return {
        items: waitingIn(store, wanted)
          .filter((one) => one.item === item)
          .map(({ change: { id: priceChangeId, retailGroup, screenActionCode, workType, countReason } }) => ({
            retailGroup,
            priceChangeId,
            screenActionCode,
            workType,
            countReason,
          })),
      }
    },
  }),

  storeOperation({
    ...pricing('activatePriceChange'),
    reply: undefined,
    request: `activatePriceChange(input priceChangeIDList(priceChangeID) ${label} Action)`,
    qualified: ['priceChangeIDList'],
    answer({ priceChangeIDList, ...wanted }, store) {
      activate(store, ({ id }) => id === priceChangeIDList.priceChangeID, wanted)
    },
  }),

  storeOperation({
    ...pricing('printLabelChange'),
    request: `printLabelChange(input itemNumList(itemNum) ${label})`,
    qualified: ['itemNumList'],
    answer({ itemNumList, ...wanted }, store) {
      const { upc } = itemOf(store, itemNumList.itemNum)
      activate(store, (change) => change.upc === upc && change.workType === 'LC', wanted)
      return { printedLabelCount: wanted.labelType === NO_LABEL ? 0 : 1 }
    },
  }),

  storeOperation({
    ...pricing('activateTempPriceChange'),
    reply: undefined,
    request: `activateTempPriceChange(input item(itemNumber upcNumber) ${label} Action)`,
    answer({ item, ...wanted }, store) {
      const known = itemOf(store, item.itemNumber)
      if (wanted.Action === 'RETURNTOBASE' && known.priceChange?.underWay) return returnToBase(known)
      const isMeant = ({ upc, workType }: PendingPriceChange) =>
        upc === known.upc && ['ME', 'AE'].includes(workType)
      activate(store, isMeant, wanted)
    },
  }),

  storeOperation({
    ...pricing('checkPendingPriceChangeCount'),
    request: 'checkPendingPriceChangeCount(coreInput item(itemNbr upcNbr))',
    answer({ item }, store) {
      const { upc } = itemOf(store, item.itemNbr)
      const waits = store.pendingPriceChanges.some((change) => change.upc === upc)
      return {
        pending_pc_status: waits ? 'PENDING' : 'COMPLETED',
        pending_pc_count: waits ? 1 : 0,
        total_item_count: 1,
      }
    },
  }),

  storeOperation({
    ...pricing('updatePriceChangeQuantity'),
    reply: undefined,
    request: 'updatePriceChangeQuantity(coreInput item(upcNbr) priceChangeId finalizeAction priceChangeQty)',
    answer({ priceChangeId, finalizeAction, priceChangeQty }, store) {
      const change = store.pendingPriceChanges.find(({ id }) => id === priceChangeId)
      if (!change) throw new Failure(404, 'There is no such price change')
      change.quantity = Number(priceChangeQty)
      if (finalizeAction === 'true') change.screenActionCode = 'PRT'
    },
  }),

  storeOperation({
    ...byStore('getSIPCPriceThreshold'),
    request: `getSIPCPriceThreshold(coreInput ${onItem} priceChangeType)`,
    answer({ item: { upcNbr } }, store) {
      const item = itemOf(store, upcNbr)
      return {
        minPrice: (item.wasPrice / 10).toFixed(2),
        maxPrice: item.wasPrice.toFixed(2),
        maxCostPrice: costOf(item).toFixed(2),
      }
    },
  }),

  storeOperation({
    ...byStore('createPriceChange'),
    request: `createPriceChange(coreInput ${onItem} newSellPrice pricingEventNumber syncCrossReference priceChangeType pc_end_date)`,
    answer({ item: { itemNbr }, newSellPrice, priceChangeType, pc_end_date: endDate }, store) {
      if (!/^\d+\.\d\d$/.test(newSellPrice)) throw new Failure(400, `${newSellPrice} is no price`)
      if (!/^(\d\d-\d\d-\d{4}|\?)$/.test(endDate)) throw new Failure(400, `${endDate} is no day`)
      const { upc, priceChange } = itemOf(store, itemNbr)
      const isClearance = priceChangeType === 'SI_CLEARANCE'
      const id = String(Math.max(9000, ...store.pendingPriceChanges.map((change) => Number(change.id))) + 1)
      store.pendingPriceChanges.push({
        id,
        upc,
        exception: isClearance ? 'CLEARANCE_PC' : 'MARKDOWN_EXCP',
        workType: isClearance ? 'SC' : 'AE',
        screenActionCode: 'PRT',
        ...(isClearance && priceChange?.countFirst),
        retailGroup: '3',
        newRetail: Number(newSellPrice),
        ofStore: {
          description: isClearance ? 'SI_INITIATEDCLEARANCE' : priceChangeType,
          startDate: new Date().toISOString().slice(0, 10),
          endDate: endDate.replace(/(.*)-(.*)/, '$2-$1'),
        },
      })
      return { PriceChangeIdList: { priceChangeId: id } }
    },
  }),

  storeOperation({
    ...byStore('deletePriceChange'),
    reply: undefined,
    request:
      'deletePriceChange(input priceChangeIDList(priceChangeID*) TempPriceItemDetail(itemNbr eventNbr sequenceNbr))',
    qualified: ['priceChangeIDList'],
    answer({ priceChangeIDList: { priceChangeID } }, store) {
      const isMeant = ({ id }: PendingPriceChange) => priceChangeID.includes(id)
      if (!store.pendingPriceChanges.some(isMeant)) throw new Failure(404, 'There is no such price change')
      store.pendingPriceChanges = store.pendingPriceChanges.filter((change) => !isMeant(change))
    },
  }),

  storeOperation({
    ...byStore('getSIClearanceRulesStatus'),
    request: 'getSIClearanceRulesStatus(input priceChangeID)',
    answer({ priceChangeID }, store) {
      const change = store.pendingPriceChanges.find(({ id }) => id === priceChangeID)
      if (!change) throw new Failure(404, 'There is no such price change')
      const { screenActionCode, countReason } = change
      return { screenActionCode, countReason, currPendCountRequest: 'NONE' }
    },
  }),

  storeOperation({
    ...byStore('checkTPAForMgrApproval'),
    request: `checkTPAForMgrApproval(coreInput ${onItem})`,
    answer({ item: { itemNbr } }, store) {
      const item = itemOf(store, itemNbr)
      const change = store.pendingPriceChanges.find(({ upc, ofStore }) => upc === item.upc && ofStore)
      return { isPCForMgrApproval: !!change && change.newRetail! < costOf(item) }
    },
  }),

  storeOperation({
    ...byStore('keepOnStoreInitiatedClearance'),
    reply: undefined,
    request: 'keepOnStoreInitiatedClearance(coreInput itemNbr)',
    answer({ itemNbr }, store) {
      const { upc, priceChange } = itemOf(store, itemNbr)
      if (priceChange?.underWay?.description !== 'SI_INITIATEDCLEARANCE')
        throw new Failure(404, 'The item is not on clearance')
      const isReview = (change: PendingPriceChange) => change.upc === upc && change.workType === 'JE'
      store.pendingPriceChanges = store.pendingPriceChanges.filter((change) => !isReview(change))
    },
  }),
]

const isOf =
  (department: string) =>
  ({ item }: Waiting) =>
    item.acctDeptNbr === department

const waitingIn = ({ pendingPriceChanges, items }: Store, { workTypeExceptionList }: Fields): Waiting[] =>
  pendingPriceChanges
    .filter(({ exception }) => workTypeExceptionList.workTypeException.includes(exception))
    .flatMap((change) => {
      const item = findItem(items, change.upc)
      return item ? [{ change, item }] : []
    })

/** The zone and aisle of an item, or undefined if it has no place. */
const aisleOf = ({ salesFloor: [at] }: Item) => at && `${at.zone} ${at.aisle}`

const count = (found: Waiting[], { activityStatusFlags }: Fields) => ({
  pendingExceptionCount: found.length,
  pendingLateExceptionCount:
    activityStatusFlags.getPendingLateCountsFlag === 'Y'
      ? found.filter(({ change }) => change.isLate).length
      : undefined,
})

function inSections(found: Waiting[]) {
  const sectionOf = ({ item: { salesFloor } }: Waiting) => salesFloor[0]?.section ?? ''
  return [...new Set(found.map(sectionOf))].map((section) => {
    const own = found.filter((one) => sectionOf(one) === section)
    const [at] = own[0]!.item.salesFloor
    return {
      zone: at?.zone,
      aisle: at?.aisle,
      section,
      modularCategories: {
        id: at?.modular?.category ?? '0',
        description: at ? `Shelf ${section}` : 'Without a shelf',
        modularSections: { id: at?.modular?.section ?? '0', items: own.map(told) },
      },
    }
  })
}

function told({ change, item }: Waiting) {
  const isCounted = change.screenActionCode === 'PRT'
  return {
    upc: item.upc,
    itemNumber: item.itemNbr,
    description: item.description,
    itemSize: item.size,
    itemColor: item.color,
    priceChangeId: change.id,
    workType: change.workType,
    screenActionCode: change.screenActionCode,
    priceChangeStatus: isCounted ? 'PENDINGTOPRINT' : 'PENDINGPICOUNTING',
    lateException: !!change.isLate,
    labelReason: change.labelReason,
    labelRequired: change.labelRequired,
    countReason: change.countReason,
    isScanCountItem: change.screenActionCode === 'SCNT',
    onHandQuantity: item.onHandQty,
    priceChangeQuantity: change.quantity ?? 0,
    currentRetailPrice: item.retail.toFixed(2),
    newRetailPrice: change.newRetail?.toFixed(2),
    crossReferencePrimeItemNumber: item.primeItemNbr === item.itemNbr ? 0 : item.primeItemNbr,
    salesFloor: {
      modularLocations: item.salesFloor
        .filter(({ modular }) => modular)
        .map(({ modular }) => ({
          categoryNumber: modular!.category,
          sectionNumber: modular!.section,
          positionNumber: modular!.position,
        })),
    },
  }
}

function returnToBase(item: Item) {
  item.retail = item.wasPrice
  delete item.priceChange
}

/** Activates the new price, even without a printer for its label. */
function activate(
  store: Store,
  isMeant: (change: PendingPriceChange) => boolean,
  { labelType, PrinterMACAddress }: Fields,
) {
  const change = store.pendingPriceChanges.find(isMeant)
  if (!change) throw new Failure(500, 'There is no such price change')
  if (change.screenActionCode !== 'PRT') throw new Failure(412, 'It has to be counted first')
  const item = itemOf(store, change.upc)
  if (change.newRetail === 0) returnToBase(item)
  else {
    item.retail = change.newRetail ?? item.retail
    if (change.ofStore) item.priceChange = { underWay: change.ofStore }
  }
  store.pendingPriceChanges = store.pendingPriceChanges.filter((other) => other !== change)
  if (labelType === NO_LABEL) return
  try {
    checkPrinter(store, PrinterMACAddress)
  } catch {
    throw new Failure(503, 'The label was not printed')
  }
}

const costOf = ({ wasPrice, margin }: Item) => wasPrice * (1 - margin / 100)
