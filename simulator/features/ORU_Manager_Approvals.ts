/*
 * Lets a manager see the counts that wait for approval and decide on them. The first operation
 * gives the number for each department, the second shows what each count would change, and the
 * third approves or denies. The counts wait on the items themselves, so a decision takes the item
 * off the lists, without a separate queue to keep in step. All three operations are built by one
 * helper, which sets their addresses and refuses requests from other devices.
 */
import { itemOf } from '../back-end/known.ts'
import { Failure, storeOperation } from '../back-end/operation.ts'
import { settings } from '../back-end/settings.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import { dropPendingCount, enterInBooks, onHandAfter, pendingCount } from '../store/counts.ts'
import type { Item } from '../store/item.ts'
import { Refusal } from '../types.ts'

export const flags = ['@UA-MGR-APPR']

const REVIEW = 'ReviewProductCountUpdates'
/**
 * The codes are text and are compared strictly, so a number 1 would be refused.
 */
const APPROVED = '1'
const DENIED = '0'

/** The operations on counts that need a manager's approval. */
export const operations = [
  approvalOperation(REVIEW, {
    path: 'GetProductCountChangeRequestSummary',
    action: 'GetProductCountChangeRequestSummary',
    request:
      'GetProductCountChangeRequestSummaryRequest(device(id) task(code) user(credentials(userID) language(code)))',
    reply: 'GetProductCountChangeRequestSummaryResponse',
    answer(_, store) {
      // Departments in which nothing waits are dropped, and if none is left the request fails.
      const departments = store.departments
        .map((department) => ({ department, amount: pendingItems(store, department.number).length }))
        .filter(({ amount }) => amount)
      if (!departments.length) throw new Failure(404, 'No count waits for approval')
      return {
        countChangeRequests: {
          productCountChangeRequest: departments.map(({ department, amount }) => ({
            accountingArea: { accountingDepartment: department },
            numberOfChangeRequestsForDepartment: { amount },
          })),
        },
      }
    },
  }),

  approvalOperation('GetPIInfo', {
    path: 'getPIOHInfo',
    action: 'GetOHChangesCountForDept',
    request:
      'getPIOHInfoRequest(device(id) task(code) accountingDepartment(number) user(credentials(userID) type(type) supplier(supplierID) language(code)))',
    reply: 'getPIOHInfoResponse',
    // A department without waiting counts gives an empty list, where the summary fails.
    answer: ({ accountingDepartment }, store) => ({
      oHInfo: pendingItems(store, accountingDepartment.number).map(changeOf),
    }),
  }),

  approvalOperation(REVIEW, {
    path: 'FinalizeCountChangeRequest',
    action: 'GetCountChangeRequests',
    request:
      'FinalizeCountChangeRequestRequest(device(id) productCountChangeRequests(productCountChangeRequest(status(code) accountingDepartment(number) globalTradeItem(gtin) item(number) user(credentials(userID) type(type) language(code)))*) task(code))',
    answer({ productCountChangeRequests }, store) {
      const decisions: Fields[] = productCountChangeRequests.productCountChangeRequest
      if (!decisions.length) throw new Failure(404, 'Nothing is approved or denied')
      if (!store.user.roles.includes('MANAGER')) throw new Failure(405, 'User not authorized')
      // All decisions are checked before the first one is carried out, so one bad entry leaves
      // every item unchanged.
      const counts = decisions.map((decision) => decidedCount(decision, store))
      for (const { item, isApproved, counted } of counts) {
        // Approval enters the count in the books, while denial drops it and leaves the quantities
        // on hand alone.
        if (isApproved) enterInBooks(item, counted)
        else dropPendingCount(item)
      }
    },
  }),
]

/**
 * The part in which the approval operations differ. The reply is optional because a final decision
 * returns no content.
 */
interface ApprovalOperation {
  path: string
  action: string
  request: string
  reply?: string
  answer: (fields: Fields, store: Store) => object | void
}

function approvalOperation(service: string, { path, action, answer, ...shapes }: ApprovalOperation) {
  const inventory = '/SupplyChain/InventoryManagement'
  return storeOperation({
    ...shapes,
    path: `/storemgmttools/${path}`,
    account: 'storeManagement',
    namespace: `${inventory}/datatypes/${service}/1.0/`,
    action: `${inventory}/wsdl/${service}/1.0//soap11/${service}/${action}`,
    qualified: 'all',
    gateway: ['ORU', `/${path}`],
    answer(fields, store) {
      if (fields.device.id !== settings.approvalsDeviceId)
        throw new Refusal('That device may not approve counts')
      // This calls the function passed in and not itself, because a method's short name is not
      // bound inside its own body.
      return answer(fields, store)
    },
  })
}

const pendingItems = ({ items }: Store, department: string) =>
  items.filter((item) => item.acctDeptNbr === department && pendingCount(item))

/**
 * Expects an item from pendingItems, since it relies on a waiting count being there.
 */
function changeOf(item: Item) {
  const { salesFloorQty, backroomQty } = pendingCount(item)!
  const { onHandQty } = onHandAfter(item, { salesFloorQty, backroomQty })
  // With 10 on hand and 7 after the count, the change is -3. At a retail price of 2.50 the price
  // adjustment is then '-7.50'.
  const change = onHandQty - item.onHandQty
  const counter = { credentials: { userID: item.countedBy } }
  const taken = { user: counter, state: { eventTime: '2027-01-04T09:30:00.000Z' } }
  // A place that was not counted is undefined and left without a value, but a count of 0 is still
  // reported.
  return {
    globalTradeItem: { gtin: item.upc, description: item.description },
    item: { number: item.itemNbr },
    onHandUnit: { quantity: { amount: item.onHandQty } },
    productCountChangeRequests: {
      productCountChangeRequest: {
        suggestedQOH: { amount: onHandQty },
        suggestedQOHChange: { amount: change },
        priceAdjustment: {
          amount: { value: (change * item.retail).toFixed(2), currency: { code: 'USD' } },
        },
        isPriceChangeDriven: false,
        productLocations: {
          salesFloor:
            salesFloorQty === undefined
              ? undefined
              : { salesFloorCount: { amount: salesFloorQty }, ...taken },
          backroom:
            backroomQty === undefined ? undefined : { backroomCount: { amount: backroomQty }, ...taken },
        },
        countsCompletedBy: counter,
      },
    },
  }
}

/**
 * Turns one decision into the item, its waiting count and the verdict, and changes nothing itself.
 * The caller can therefore check a whole list first.
 */
function decidedCount(
  { status, accountingDepartment, globalTradeItem, item: { number } }: Fields,
  store: Store,
) {
  const item = itemOf(store, number)
  const counted = pendingCount(item)
  // The item number finds the item, and its UPC and department must agree too, so a decision
  // cannot reach an item by a mistaken number alone.
  if (item.upc !== globalTradeItem.gtin || item.acctDeptNbr !== accountingDepartment.number)
    throw new Refusal(`${number} is not ${globalTradeItem.gtin} of department ${accountingDepartment.number}`)
  if (![APPROVED, DENIED].includes(status.code)) throw new Refusal(`There is no status ${status.code}`)
  // Fails too when the count was already decided, because the item then has nothing waiting.
  if (!counted) throw new Failure(400, `No count of ${number} waits for approval`)
  return { item, counted, isApproved: status.code === APPROVED }
}
