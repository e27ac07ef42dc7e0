import { list } from '@/back-end/adapters/base'
import { dateText, utcTime } from '@/core/formats/dates'
import { joinKnown, round10 } from '@/core/formats/helpers'
import { quantityOf } from '@/core/formats/quantity'

interface ApprovalSummary {
  deptAuditList: ApprovalDeptEntry[]
  totalAudits: number
}

export interface ApprovalDeptEntry {
  nbr: string
  /** The department's number and name. */
  desc: string
  /** The number of changes to approve, or "A" if it is unknown. */
  qty: number | 'A'
}

/** An item with a count that needs a manager's approval. */
export interface ChangedProductEntry {
  itemNbr: string
  gtin: string
  /** The item's name, or its number if it has no name. */
  desc: string
  onHand: number
  newOnHand: number
  adjOnHand: number
  /** The value of the change; negative for a loss. */
  dollarAdjValue: number
  isPriceChangeDriven: boolean
  salesFloor: PlaceCount
  backroom: PlaceCount
  countsCompletedBy?: string
}

/** The count in one place. Details that the store doesn't know are undefined. */
export interface PlaceCount {
  qty?: number
  completedBy?: string
  /** In UTC, such as "2027-01-04 09:30:00". */
  completedTime?: string
}

export const ManagerApprovalsAdapter = {
  adaptGetProductCountChangeRequestSummary({ countChangeRequests }: SentSummary): ApprovalSummary {
    const depts = list<SentDept>(countChangeRequests?.productCountChangeRequest).map((dept) => ({
      ...dept.accountingArea.accountingDepartment,
      qty: known(wholeNumber(dept.numberOfChangeRequestsForDepartment)),
    }))
    return {
      deptAuditList: depts.map(({ number, description, qty }) => ({
        nbr: known(number),
        desc: joinKnown(number, description),
        qty: qty || 'A',
      })),
      totalAudits: depts.reduce((sum, { qty }) => sum + qty, 0),
    }
  },

  /** Sorts by value, the largest gain or loss first. */
  adaptGetChangedProductsForDept: ({ oHInfo }: { oHInfo?: SentItem | SentItem[] }): ChangedProductEntry[] =>
    list<SentItem>(oHInfo)
      .map(readItem)
      .sort((one, other) => Math.abs(one.dollarAdjValue) - Math.abs(other.dollarAdjValue))
      .reverse(),
}

function readItem({
  globalTradeItem,
  item,
  onHandUnit,
  productCountChangeRequests,
}: SentItem): ChangedProductEntry {
  const change = productCountChangeRequests.productCountChangeRequest
  const { salesFloor, backroom } = change.productLocations ?? {}
  return {
    itemNbr: known(item.number),
    gtin: known(globalTradeItem.gtin),
    desc: globalTradeItem.description ?? known(item.number),
    onHand: known(wholeNumber(onHandUnit.quantity)),
    newOnHand: known(wholeNumber(change.suggestedQOH)),
    adjOnHand: known(wholeNumber(change.suggestedQOHChange)),
    dollarAdjValue: round10(known(quantityOf(change.priceAdjustment.amount.value)), -2),
    isPriceChangeDriven: change.isPriceChangeDriven === 'true',
    salesFloor: readPlace(salesFloor?.salesFloorCount, salesFloor),
    backroom: readPlace(backroom?.backroomCount, backroom),
    countsCompletedBy: change.countsCompletedBy?.credentials?.userID,
  }
}

const readPlace = (count?: SentAmount, { user, state }: SentPlace = {}): PlaceCount => ({
  qty: wholeNumber(count),
  completedBy: user?.credentials?.userID,
  completedTime: state?.eventTime && dateText(utcTime(state.eventTime), 'YYYY-MM-DD HH:mm:ss'),
})

function wholeNumber(sent?: SentAmount) {
  const number = parseInt(sent?.amount ?? '', 10)
  return Number.isNaN(number) ? undefined : number
}

/**
 * Throws if a number is missing, as the manager couldn't decide without it. The whole reply then counts as a failure.
 */
function known<T>(value: T | undefined): T {
  if (value === undefined) throw new Error('a changed count lacks a number')
  return value
}

interface SentSummary {
  countChangeRequests?: { productCountChangeRequest?: SentDept | SentDept[] }
}

interface SentDept {
  accountingArea: { accountingDepartment: { number?: string; description?: string } }
  numberOfChangeRequestsForDepartment: SentAmount
}

interface SentItem {
  globalTradeItem: { gtin?: string; description?: string }
  item: { number?: string }
  onHandUnit: { quantity: SentAmount }
  productCountChangeRequests: { productCountChangeRequest: SentChange }
}

interface SentChange {
  suggestedQOH: SentAmount
  suggestedQOHChange: SentAmount
  priceAdjustment: { amount: { value?: string } }
  isPriceChangeDriven?: string
  productLocations?: {
    salesFloor?: SentPlace & { salesFloorCount?: SentAmount }
    backroom?: SentPlace & { backroomCount?: SentAmount }
  }
  countsCompletedBy?: SentUser
}

interface SentPlace {
  user?: SentUser
  state?: { eventTime?: string }
}

interface SentUser {
  credentials?: { userID?: string }
}

interface SentAmount {
  amount?: string
}
