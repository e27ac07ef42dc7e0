/*
 * Answers the requests about a single item: its sales and activity, assortment, markdown plan,
 * activation and manual orders. Each handler looks the item up in the store and then either builds
 * a reply from its fields or changes the item itself. Sales are not stored but calculated from the
 * item number and the shelf capacity. Checking and placing a manual order share orderingOf, so
 * both go by the same limits, and an order that was placed shows as pending at the next check.
 */
import { daysFromNow, type Item } from '../../store/item.ts'
import { Refusal } from '../../types.ts'
import { itemOf } from '../known.ts'
import { Failure, restOperation, storeOperation } from '../operation.ts'

/**
 * What the two history requests have in common. The constant assertion keeps the literal types of
 * the fixed values, which would otherwise widen to string.
 */
const inventory = (operation: string) =>
  ({
    path: `/storemgmttools/${operation}`,
    account: 'storeManagement',
    namespace: '/SupplyChain/InventoryManagement/datatypes/GetPIInfo/1.0/',
    action: `/SupplyChain/InventoryManagement/wsdl/GetPIInfo/1.0//soap11/GetPIInfo/${operation}`,
    qualified: 'all',
    gateway: ['ORU', `/${operation}`],
    reply: `${operation}Response`,
  }) as const

/**
 * Put into both history requests, so that they describe the user alike.
 */
const USER = 'user(credentials(userID) type(type) language(code))'

/**
 * What checking and placing an order have in common. The namespace also serves as the action.
 */
const manualOrder = (operation: string) => {
  const namespace = `/StoreSystems/StoreServices/datatypes/${operation}/1.0/`
  return {
    path: `/mobility/${operation}`,
    account: 'inventory',
    namespace,
    action: namespace,
    gateway: ['ORU', `/${operation}`],
    reply: `${operation}Response`,
  } as const
}

/** The operations for the item screen. */
export const operations = [
  storeOperation({
    ...inventory('getPISalesHistory'),
    request: `getPISalesHistoryRequest(item(number) ${USER})`,
    answer: ({ item }, store) => ({ pISalesHistory: salesOf(itemOf(store, item.number)) }),
  }),

  storeOperation({
    ...inventory('getPIHistory'),
    request: `getPIHistoryRequest(pIHistory(numberOfRecords ${USER} Item(number)))`,
    answer: ({ pIHistory }, store) => ({ pIHistory: activityOf(itemOf(store, pIHistory.Item.number)) }),
  }),

  storeOperation({
    path: '/mobility/setScanDate',
    account: 'inventoryStrict',
    service: 'ScanDate',
    request: 'setScanDate(input itemNbr)',
    gateway: ['ORU', '/setScanDate'],
    // The void discards the value of the assignment, so the request is answered without content.
    // The date set here is what activityOf later reports as the last scan.
    answer: ({ itemNbr }, store) => void (itemOf(store, itemNbr).lastScanDate = new Date().toISOString()),
  }),

  storeOperation({
    path: '/mobility/IsItemBinnedOnlyInPOAssortment',
    account: 'inventory',
    service: 'IsItemBinnedOnlyInPOAssortment',
    request: 'isItemBinnedOnlyInPOAssortment(input itemNbr)',
    gateway: ['ORU', '/isItemBinnedOnlyInPOAssortment'],
    reply: 'isItemBinnedOnlyInPOAssortmentResponse',
    answer({ itemNbr }, store) {
      const { assortment } = itemOf(store, itemNbr)
      // Without an assortment only the flag is sent, and the quantities are missing rather than 0.
      if (!assortment) return { isOnlyInPOAssort: false }
      return {
        isOnlyInPOAssort: true,
        assortPrime: assortment.itemNbr,
        itemAssortQty: assortment.quantity,
        totalAssortQty: assortment.total,
      }
    },
  }),

  ...[true, false].map((isActive) => {
    // One pass for each direction. The two requests differ in path, action and the value they set,
    // but both name the service activateAnItem.
    const operation = isActive ? 'activateAnItem' : 'inactivateAnItem'
    const service = isActive ? 'activateAnItem' : 'itemOnFeature'
    return storeOperation({
      path: `/mobility/${operation}`,
      account: 'inventoryStrict',
      service: 'activateAnItem',
      action: `/StoreSystems/StoreServices/wsdl/${service}/1.0//soap11/activateAnItem/${operation}`,
      request: `${operation}(coreInput item(itemNbr))`,
      gateway: ['ORU', `/${operation}`],
      // An inactive item can no longer be ordered by hand, unless its own ordering settings say
      // otherwise; see orderingOf.
      answer: ({ item }, store) => void (itemOf(store, item.itemNbr).isActive = isActive),
    })
  }),

  restOperation({
    domain: 'Markdown',
    method: 'GET',
    path: 'md-scenarios-inquiry/mdDetails',
    answer: ({ item }, store) => markdownPlanOf(itemOf(store, item)),
  }),

  storeOperation({
    ...manualOrder('checkManualOrderableStatus'),
    request: 'checkManualOrderableStatus(coreInput transactionID orderItem(itemNbr upcNbr?))',
    // An item is orderable exactly when it has no refusal, and then the reason fields are
    // undefined. A pending quantity of 0 counts as no order, so its details are left out.
    answer({ orderItem }, store) {
      const item = itemOf(store, orderItem.itemNbr)
      const { refusal, most, canExceed, isAuthorized } = orderingOf(item)
      return {
        itemOrderableDetails: {
          isItemOrderable: !refusal,
          reasonCode: refusal?.code,
          reasonDescription: refusal?.description,
          maxOrderableQty: most,
          allowOverrideMaxOrderableQty: canExceed,
          isDCOut: !!item.supplyOut,
        },
        userOrderAuthorityDetails: { isUserAuthorizedToOrder: isAuthorized },
        pendingOrderDetails: item.manualOrderQty
          ? { requestedOrderQty: item.manualOrderQty, orderRequestedDateTime: item.manualOrderTime }
          : undefined,
      }
    },
  }),

  storeOperation({
    ...manualOrder('placeManualOrder'),
    request:
      'placeManualOrder(coreInput transactionID orderRequestDetails(orderItem(itemNbr) requestedOrderQty))',
    qualified: ['orderRequestDetails'],
    // All checks come before the first assignment, so a refused order leaves an earlier one as it
    // was.
    answer({ orderRequestDetails: { orderItem, requestedOrderQty } }, store) {
      const item = itemOf(store, orderItem.itemNbr)
      const { refusal, most, canExceed, isAuthorized } = orderingOf(item)
      // Only plain digits pass: "2.5", "-1" and a missing quantity are refused.
      if (!/^\d+$/.test(requestedOrderQty))
        throw new Refusal(`"${requestedOrderQty}" is no quantity to order`)
      const quantity = Number(requestedOrderQty)
      // A quantity of 0 is let through even for an item with a refusal, so that an order can still
      // be withdrawn. The user must be authorized in either case.
      if (!isAuthorized || (quantity && refusal)) throw new Failure(401, 'The item cannot be ordered')
      // With a limit of 120, an order of 120 passes and 121 fails, unless the item may exceed its
      // limit.
      if (quantity > most && !canExceed) throw new Failure(400, `At most ${most} can be ordered`)
      // The new quantity replaces an earlier one. After a 0 the check finds no pending order.
      item.manualOrderQty = quantity
      item.manualOrderTime = new Date().toISOString()
      return {
        placedOrderDetails: {
          placedOrderQty: requestedOrderQty,
          orderReviewDate: item.orderDate,
          orderArrivalDate: item.arrivalDate,
        },
      }
    },
  }),
]

/** An item on clearance is 33 percent off now, and 66 percent next week. */
function markdownPlanOf({ clearance, wasPrice }: Item) {
  if (!clearance) return { gateDetails: [] }
  // The price times the remaining percent is already in cents, so it is rounded there and then
  // divided. A former price of 10.00 gives 670 cents or 6.70 at 33 percent off, and 3.40 at 66.
  const gate = (gateStatus: string, days: number, percent: number) => ({
    gateStatus,
    effectiveDt: daysFromNow(days),
    pricingType: 'PERCENT OFF',
    pricingValue: percent,
    mdRetail: Math.round(wasPrice * (100 - percent)) / 100,
  })
  return { strategyType: 'END OF SEASON', gateDetails: [gate('EXECUTED', -7, 33), gate('APPROVED', 7, 66)] }
}

/** Sales by day and by week, the newest first. Items with a larger shelf sell more. */
function salesOf({ shelfCapacityQty, itemNbr }: Item) {
  // Gives the same figure for the same item and place each time. Item 12 with a shelf for 30 sells
  // (12 + 7) % 5 + 2 = 6 at place 1. The item number must be numeric, or the sum becomes NaN.
  const sold = (place: number) => ((Number(itemNbr) + place * 7) % 5) + Math.floor(shelfCapacityQty / 12)
  const days = [1, 2, 3, 4, 5, 6, 7].map((ago) => ({
    day: localTime(ago).slice(0, 10) + 'T00:00:00.000',
    ...soldUnit(sold(ago)),
  }))
  // Weeks run from 52 down to 47, whatever today's date is. Each is seven times the daily figure
  // at the same place, not the sum of the days above.
  const weeks = [1, 2, 3, 4, 5, 6].map((ago) => ({ week: 53 - ago, ...soldUnit(sold(ago) * 7) }))
  return {
    dailyAverageSales: { amount: average(days) },
    weeklyAverageSales: { amount: average(weeks) },
    dailySales: days,
    weeklySales: weeks,
  }
}

const soldUnit = (amount: number) => ({ soldUnit: { quantity: { amount } } })

/**
 * Gives text with two decimals: seven days that sum to 29 make "4.14". The list must not be empty,
 * as the sum is divided by its length.
 */
const average = (entries: ReturnType<typeof soldUnit>[]) =>
  (entries.reduce((sum, { soldUnit }) => sum + soldUnit.quantity.amount, 0) / entries.length).toFixed(2)

/** The latest event of each kind. For a kind without events, the number of days that were searched. */
function activityOf(item: Item) {
  // The Z is removed, so the moment is sent without a time zone.
  const at = (moment: string) => ({ state: { eventTime: moment.replace('Z', '') } })
  // The last scan and the days without a scan exclude each other: one of the two is undefined. The
  // receipt is placed four days back, with one case pack as its quantity.
  return {
    lastScanUnit: item.lastScanDate ? { ...at(item.lastScanDate), scanUserID: 'mlopez7' } : undefined,
    noScanDataSinceXDays: item.lastScanDate ? undefined : 30,
    lastSaleUnit: { ...at(item.lastSaleDate), lastOnHandAdjustmentQuantity: { amount: 1 } },
    lastReceivingUnit: { ...at(localTime(4)), lastOnHandAdjustmentQuantity: { amount: item.casePackQty } },
    noPickDataSinceXDays: 30,
    noShelfCapChangeDataSinceXDays: 30,
    noOnHandChangeDataSinceXDays: 30,
    noLastShelfAvailScanDataSinceXDays: 30,
  }
}

/** The local time some days ago, as in "2027-01-01T09:30:00.000". */
function localTime(daysAgo: number) {
  const day = new Date(Date.now() - daysAgo * 86_400_000)
  // toISOString writes UTC, so the moment is first moved by the zone's offset to make the digits
  // read as local time. At an offset of 300 minutes, 14:30 UTC becomes 09:30. The cut after 23
  // characters removes the Z.
  return new Date(day.getTime() - day.getTimezoneOffset() * 60_000).toISOString().slice(0, 23)
}

/**
 * The defaults come first and the item's own settings last, so whatever ordering contains wins. A
 * case pack of 12 allows 120 by default. An item without such settings keeps the defaults, as
 * spreading undefined adds nothing.
 */
const orderingOf = ({ casePackQty, isActive, ordering }: Item) => ({
  most: casePackQty * 10,
  canExceed: false,
  isAuthorized: true,
  refusal: isActive ? undefined : { code: '-39', description: 'Item is inactive' },
  ...ordering,
})
