import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import { AnnualAuditAdapter } from './adapters/annualAudit-adapter.service'
import { inAudit, query, unlessEmpty } from './audit-call'

/** The precount of a place that was audited. */
interface MismatchOptions extends WrapperOptions {
  deptNbr: number | string
  location: string
  fixtureType: string
  seqNbr?: number
  /** Whatever screen is left meanwhile. */
  forApp?: true
}

interface StatusOptions extends WrapperOptions {
  tagid: number | string
  /** Where it is no tag, but the place of a precount. */
  precount?: { fixtureType: string; seqNbr: number; dept: number | string }
}

interface RecountOptions extends WrapperOptions {
  deptNbr: number | string
  location: string
  taskType: 'RECOUNT' | 'RECOUNTRELEASE'
  fixtureType: string
  seqNbr?: number
}

interface SubmitOptions<Item = SettledItem> extends WrapperOptions {
  deptNbr: number | string
  location: string
  fixtureType: string
  seqNbr?: number
  itemData: readonly Item[]
}

/** An item, and the count that is to hold. */
export interface SettledItem {
  /** With its check digit. */
  gtin: number
  quantity: number
  upcDeptNbr?: number
  price?: string
  autoAdded?: 'Y' | 'N'
}

interface EvaluatedItem extends SettledItem {
  /** Why the store's count holds against the service's; empty where that is not the question. */
  reasonCode: string
}

export const mismatchOperations = {
  /** What an audit counted otherwise than the precount, and what the two counts are called. */
  GetCountMismatch: ({ user, deptNbr, location, fixtureType, seqNbr, forApp }: MismatchOptions) =>
    unlessEmpty(
      callRest({
        user,
        forApp,
        ...inAudit('RestServices'),
        reads: 'itemMismatchDetails',
        method: 'GET',
        urlSuffix: url`/mismatch/${deptNbr}/${location}` + query({ fixtureType, seqNbr }),
        adapter: AnnualAuditAdapter.adaptGetCountMismatch,
      }),
      { counted: '', audited: '', items: [] },
    ),

  /** The items of a tag's recount: those on which the counting service and the store disagree, and the others. */
  GetRecountMismatch: ({ user, deptNbr, location, taskType, fixtureType, seqNbr }: RecountOptions) =>
    callRest({
      user,
      ...inAudit('RestServices'),
      reads: 'recountMismatchDetails',
      method: 'GET',
      urlSuffix:
        url`/mismatch/bytask/${deptNbr}/${location}/${taskType}` +
        query({ fixtureType: fixtureType.toUpperCase(), scanSeq: seqNbr }),
      adapter: AnnualAuditAdapter.adaptGetItemsInventoryStatus,
    }),

  /** All items of a tag or a precount, with the counting service's count and the store's. */
  GetItemsInventoryStatus: ({ user, tagid, precount }: StatusOptions) =>
    unlessEmpty(
      callRest({
        user,
        ...inAudit('RestServices'),
        reads: 'recountMismatchDetails',
        method: 'GET',
        urlSuffix:
          url`/mismatch/bytag/${tagid}` +
          (precount
            ? url`?fixtureType=${precount.fixtureType}&scanSeq=${precount.seqNbr}&dept=${precount.dept}`
            : ''),
        adapter: AnnualAuditAdapter.adaptGetItemsInventoryStatus,
      }),
      [],
    ),

  /** What the store has of a precounted place, where its audit came to another count. */
  SubmitMismatch: ({ itemData, ...task }: SubmitOptions) => submit('RELEASE', task, itemData.map(settled)),

  /** What the store has at a tag, where its recount came to another count than the service. */
  SubmitRecountMismatch: ({ itemData, ...task }: SubmitOptions<EvaluatedItem>) =>
    submit(
      'RECOUNTRELEASE',
      task,
      itemData.map(({ reasonCode, ...item }) => ({ ...settled(item), reasonCode, seqNbr: 1 })),
    ),
}

const settled = ({ gtin, quantity, price, upcDeptNbr, autoAdded }: SettledItem) => ({
  gtin,
  inventoryCount: quantity,
  financialCount: quantity,
  upcDeptNbr,
  itemRetailAmount: price,
  autoAdded,
})

const submit = (
  taskType: string,
  { user, deptNbr, location, fixtureType, seqNbr }: Omit<SubmitOptions, 'itemData'>,
  entries: object[],
) =>
  callRest({
    user,
    ...inAudit('RestServices'),
    changes: true,
    method: 'PUT',
    urlSuffix: url`/mismatch/submit/${taskType}`,
    data: {
      mismatchItemQtySubmision: {
        eventType: 'ANNUAL',
        department: deptNbr,
        location,
        taskType,
        fixtureType: fixtureType.toUpperCase(),
        entries,
        seqNbr: seqNbr ?? null,
      },
    },
  })
