import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import type { UserDetails } from '@/core/user'
import { AnnualAuditAdapter } from './adapters/annualAudit-adapter.service'
import { inAudit, query, read } from './audit-call'

/** Identifies the precount that was audited. */
interface MismatchOptions extends WrapperOptions {
  deptNbr: number | string
  location: string
  fixtureType: string
  seqNbr?: number
  /** Keeps the request from being cancelled when the associate leaves the screen. */
  forApp?: true
}

interface StatusOptions extends WrapperOptions {
  tagid: number | string
  /** Set if `tagid` is the place of a precount instead of a tag. */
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

/** An item with the count that holds. */
export interface SettledItem {
  /** The GTIN with its check digit. */
  gtin: number
  quantity: number
  upcDeptNbr?: number
  price?: string
  autoAdded?: 'Y' | 'N'
}

interface EvaluatedItem extends SettledItem {
  /** Why the store's count holds instead of the service's. Empty if no reason was asked for. */
  reasonCode: string
}

export const mismatchOperations = {
  /** Loads the items for which an audit differs from its precount, and the names of the two counts. */
  GetCountMismatch: ({ user, deptNbr, location, fixtureType, seqNbr, forApp }: MismatchOptions) =>
    read({
      user,
      forApp,
      ...inAudit('RestServices'),
      reads: 'itemMismatchDetails',
      method: 'GET',
      urlSuffix: url`/mismatch/${deptNbr}/${location}` + query({ fixtureType, seqNbr }),
      adapter: AnnualAuditAdapter.adaptGetCountMismatch,
    }),

  /** Loads the items of a tag's recount. This includes items on which the counting service and the store agree. */
  GetRecountMismatch: ({ user, deptNbr, location, taskType, fixtureType, seqNbr }: RecountOptions) =>
    readItems(
      user,
      url`/mismatch/bytask/${deptNbr}/${location}/${taskType}` +
        query({ fixtureType: fixtureType.toUpperCase(), scanSeq: seqNbr }),
    ),

  /** Loads all items of a tag or a precount, with the counting service's count and the store's. */
  GetItemsInventoryStatus: ({ user, tagid, precount }: StatusOptions) =>
    readItems(
      user,
      url`/mismatch/bytag/${tagid}` +
        (precount
          ? url`?fixtureType=${precount.fixtureType}&scanSeq=${precount.seqNbr}&dept=${precount.dept}`
          : ''),
    ),

  /** Submits the counts that hold after the audit of a precount. */
  SubmitMismatch: ({ itemData, ...task }: SubmitOptions) => submit('RELEASE', task, itemData.map(settled)),

  /** Submits the counts that hold after the recount of a tag. */
  SubmitRecountMismatch: ({ itemData, ...task }: SubmitOptions<EvaluatedItem>) =>
    submit(
      'RECOUNTRELEASE',
      task,
      itemData.map(({ reasonCode, ...item }) => ({ ...settled(item), reasonCode, seqNbr: 1 })),
    ),
}

const readItems = (user: UserDetails, urlSuffix: string) =>
  read({
    user,
    ...inAudit('RestServices'),
    reads: 'recountMismatchDetails',
    method: 'GET',
    urlSuffix,
    adapter: AnnualAuditAdapter.adaptGetItemsInventoryStatus,
  })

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
