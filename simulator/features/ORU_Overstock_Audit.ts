import { itemOf } from '../back-end/known.ts'
import { Failure, storeOperation } from '../back-end/operation.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import { daysFromNow, type Item } from '../store/item.ts'

/** An item of an overstock audit. `code` tells how the associate judged it; 3 means that there was no need to. */
interface OverstockResult {
  upc: string
  code: number
  scans: number
  quantity: number
  /** When the audit ended. */
  time: string
}

declare module '../store.ts' {
  interface Store {
    /** The results of the associates' overstock audits. */
    overstockResults: OverstockResult[]
  }
}

export const records = ({ items }: Store): Pick<Store, 'overstockResults'> => ({
  overstockResults: newOverstockResults(items),
})

const DEPARTMENTS = 'allDepts deptList(deptList(deptNbr)*)?'
const RESULTS = 'resultsFromTs resultsToTs itemSumryInd auditCodes*'

/** The gateway offers none of these operations, only the store's server. */
export const operations = [
  storeOperation({
    ...named('FinalizeOverstockAudit', 'finalizeOverstockAudit'),
    request:
      'finalizeOverstockAudit(input scannedItemsList(itemNbr itemScannedCount itemGotFlagged itemStockStatusCode totalItemQuantity)*)',
    qualified: ['scannedItemsList'],
    answer({ scannedItemsList }, store) {
      const results = (scannedItemsList as Fields[]).map((scanned): OverstockResult => {
        const code = Number(scanned.itemStockStatusCode)
        if ((scanned.itemGotFlagged === 'true') !== code > 3)
          throw new Failure(400, 'Flagged is what was judged')
        return {
          upc: itemOf(store, scanned.itemNbr).upc,
          code,
          scans: Number(scanned.itemScannedCount),
          quantity: Number(scanned.totalItemQuantity),
          time: new Date().toISOString(),
        }
      })
      if (!results.length) throw new Failure(400, 'There is nothing to record')
      store.overstockResults.push(...results)
    },
  }),

  storeOperation({
    ...named('GetModlrDeptOvrstkAudtResltSumry', 'getModlrDeptOvrstkAudtResltSumry'),
    request: `getModlrDeptOvrstkAudtResltSumry(input ${DEPARTMENTS} ${RESULTS})`,
    reply: 'getModlrDeptOvrstkAudtResltSumryResp',
    answer(wanted, store) {
      const groups = grouped(foundBy(wanted, store), ({ modlrDeptNbr }) => modlrDeptNbr)
      return {
        resultList: groups.map((found) => ({ modlrDeptNbr: found[0]!.modlrDeptNbr, ...summary(found) })),
      }
    },
  }),

  storeOperation({
    ...named('GetModlrDeptCatgOvrstkAudtResltSumry', 'getModlrDeptCatgOvrstkAudtResltSumry'),
    request: `getModlrDeptCatgOvrstkAudtResltSumry(input ${DEPARTMENTS} allCatgs ${RESULTS})`,
    reply: 'getModlrDeptCatgOvrstkAudtResltSumryResp',
    answer(wanted, store) {
      const groups = grouped(foundBy(wanted, store), (one) => `${one.modlrDeptNbr}/${one.modlrCatgNbr}`)
      return {
        ovrstkResultList: groups.map((found) => {
          const { modlrDeptNbr, modlrCatgNbr } = found[0]!
          return { modlrDeptNbr, modlrCatgNbr, ...summary(found) }
        }),
      }
    },
  }),

  storeOperation({
    ...named('GetDtlOvrstckAudtReslt', 'getDtlOvrstckAudtReslt'),
    request: `getDtlOvrstckAudtReslt(input ${DEPARTMENTS} allCatgs catgList(catgList(catgNbr)*)? ${RESULTS})`,
    reply: 'getDtlOvrstckAudtResltResponse',
    answer: (wanted, store) => ({
      detailAuditResults: foundBy(wanted, store).map(({ item, code, modlrDeptNbr, modlrCatgNbr }) => {
        const { itemNbr, upc, primeItemNbr, primeUpcNbr, description, retail, size, color, acctDeptNbr } =
          item
        const told = {
          itemNbr,
          upc,
          primeItemNbr,
          primeUpcNbr,
          description,
          retail,
          size,
          color,
          acctDeptNbr,
        }
        return {
          modlrDeptNbr: { deptNumber: modlrDeptNbr },
          modlrCatgNbr: { catgNumber: modlrCatgNbr },
          itemList: { item: told, codeCounts: { code, count: 1 } },
        }
      }),
    }),
  }),

  storeOperation({
    path: '/mobility/getModlrCatgByModlrDept',
    account: 'storeTouring',
    service: 'GetModlrCatgByModlrDept',
    action: '/StoreSystems/StoreServices/wsdl/GetModlrCatgByModlrDept//1.0/soap11/GetModlrCatgByModlrDept',
    request: 'getModlrCatgByModlrDept(input allModlrDepts modlrDeptLst*)',
    answer: (_, { departments }) => ({
      modlrCatgList: departments.flatMap(({ number }) =>
        ['Shelves', 'Coolers', 'Displays'].map((modlrCatgDesc, place) => ({
          modlrDeptNbr: number,
          modlrCatgNbr: place + 1,
          modlrCatgDesc,
        })),
      ),
    }),
  }),
]

interface Found extends OverstockResult {
  item: Item
  modlrDeptNbr: string
  modlrCatgNbr: string
}

function foundBy(wanted: Fields, store: Store): Found[] {
  const { resultsFromTs, resultsToTs, auditCodes, deptList, catgList } = wanted
  const depts = deptList?.deptList.map(({ deptNbr }: Fields) => deptNbr)
  const categories = catgList?.catgList.map(({ catgNbr }: Fields) => catgNbr)
  if ((wanted.allDepts === 'true') !== !depts)
    throw new Failure(400, 'All departments, or those that are listed')
  return store.overstockResults
    .map((result) => {
      const item = itemOf(store, result.upc)
      const modlrCatgNbr = String(1 + (Number(item.itemNbr) % 3))
      return { ...result, item, modlrDeptNbr: item.acctDeptNbr, modlrCatgNbr }
    })
    .filter(
      ({ time, code, modlrDeptNbr, modlrCatgNbr }) =>
        new Date(time) >= new Date(resultsFromTs) &&
        new Date(time) <= new Date(resultsToTs) &&
        auditCodes.includes(String(code)) &&
        (!depts || depts.includes(modlrDeptNbr)) &&
        (!categories || categories.includes(modlrCatgNbr)),
    )
}

const grouped = (found: Found[], keyOf: (one: Found) => string): Found[][] =>
  [...new Set(found.map(keyOf))].map((key) => found.filter((one) => keyOf(one) === key))

const summary = (found: Found[]) => ({
  ovrstkAudtSumry: {
    totalItemsScanned: found.length,
    auditCount: [...new Set(found.map(({ code }) => code))].map((code) => ({
      code,
      count: found.filter((one) => one.code === code).length,
    })),
  },
})

function named(service: string, name: string) {
  return { path: `/mobility/${name}`, account: 'inventory', service } as const
}

/** The results of the last few days. */
const newOverstockResults = (items: Item[]): OverstockResult[] =>
  items.slice(0, 24).map(({ upc, casePackQty }, place) => ({
    upc,
    code: 3 + ((place * 7) % 4),
    scans: 1,
    quantity: casePackQty,
    time: daysFromNow(-(place % 3)),
  }))
