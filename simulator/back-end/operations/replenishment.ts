/*
 * Reports the supply of an item: the orders on their way, those still to be placed, and the reason
 * if the supply is out. Every request must first name this very store. The order plan is then
 * worked out afresh from the item's quantities and dates, and nothing is stored.
 */
import type { Store } from '../../store.ts'
import type { Item } from '../../store/item.ts'
import { Refusal } from '../../types.ts'
import { itemOf } from '../known.ts'
import { gatewayOperation, restOperation } from '../operation.ts'
import { settings } from '../settings.ts'
import type { Fields } from '../shape.ts'

/**
 * The same plan is offered directly and through the gateway, so both operations spread this one
 * description.
 */
const orderPlan = { method: 'GET', path: '/v1/api/orderplan', answer: orderPlanOf } as const

/** The operations on automatic orders. */
export const operations = [
  restOperation({ domain: 'Pravon', takes: 'nothing', ...orderPlan }),

  gatewayOperation({ application: 'Pravon', ...orderPlan }),

  restOperation({
    domain: 'Ostrel',
    method: 'GET',
    path: '/storeapi/itemexceptions/:country/:division/:location/:item',
    takes: 'nothing',
    answer(fields, store) {
      checkStore(fields, store)
      // An item without a supply problem gives three undefined fields, not a failure.
      const { supplyOut } = itemOf(store, fields.item)
      return {
        outsReason: supplyOut?.reason,
        getExpiryDate: supplyOut?.until,
        replenishmentMemo: supplyOut?.memo,
      }
    },
  }),
]

function checkStore({ country, division, location }: Fields, store: Store) {
  if (country !== store.country || division !== store.division || location !== store.site)
    throw new Refusal(`This is store ${store.site} in ${store.country}, division ${store.division}`)
}

function orderPlanOf(fields: Fields, store: Store) {
  checkStore(fields, store)
  // The application is checked after the store and before the language and horizon, so an unknown
  // one gets a 401 even if those are wrong too.
  if (fields.applicationId !== settings.orderPlanApplicationId) throw new Refusal('Unknown application', 401)
  // Accepts a form like 'en-US'. The negated comparison also refuses a missing horizon.
  if (!/^[a-z]{2}-[A-Z]{2}$/.test(fields.languageCode) || !(fields.horizon > 0))
    throw new Refusal('An order plan has a language and a horizon in days')
  const item = itemOf(store, fields.item)
  const { supplyOut } = item
  return {
    orders: [...underWay(item), ...toCome(item)],
    outsDto: supplyOut && { outsReason: supplyOut.reason, getWellDate: supplyOut.until },
  }
}

/**
 * The further back the goods are, the later they come: one day more from the warehouse, two if
 * only ordered. The dates are computed before order looks at the quantity, so arrivalDate must be
 * valid even if all quantities are 0.
 */
const underWay = ({ inTransitQty, inWhseQty, onOrderQty, arrivalDate }: Item) => [
  ...order('IT', inTransitQty, arrivalDate),
  ...order('IW', inWhseQty, daysAfter(arrivalDate, 1)),
  ...order('OO', onOrderQty, daysAfter(arrivalDate, 2)),
]

/** The system orders one case a week. While the supply is out, the warehouse sends none. */
const toCome = ({ isActive, casePackQty, orderDate, supplyOut }: Item) =>
  isActive
    ? [0, 7].flatMap((days) =>
        order(
          days ? 'PlannedOrder' : 'ScheduledOrder',
          casePackQty,
          daysAfter(orderDate, days + 3),
          daysAfter(orderDate, days),
          !supplyOut,
        ),
      )
    : []

/**
 * Returns a list of one or none, so callers can spread it and a quantity of 0 leaves no trace. An
 * order date marks an order as unconfirmed. If a case of 12 isn't sent, quantity is 0 while
 * unconstrainedQuantity stays 12.
 */
const order = (
  type: string,
  quantity: number,
  deliveryDate: string,
  orderDate: string | null = null,
  isSent = true,
) =>
  quantity
    ? [
        {
          deliveryDate,
          orderDate,
          order: [
            {
              type,
              quantity: isSent ? quantity : 0,
              unconstrainedQuantity: quantity,
              channelType: 'PICKS',
              isConfirmed: !orderDate,
            },
          ],
        },
      ]
    : []

/**
 * Adds days of exactly 24 hours and returns an ISO timestamp in UTC. An invalid date throws a
 * RangeError.
 */
const daysAfter = (date: string, days: number) =>
  new Date(new Date(date).getTime() + days * 86_400_000).toISOString()
