/*
 * Checks how `readOrderPlan` lists orders by arrival, sums up the nearest arrivals and reports
 * that supply is out. `order` expands a short text into an order with a single line, `read` hands
 * such orders to the reader, and `written` shortens the final list to comparable texts.
 */
import { expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { readOrderPlan } from './order-plan'

/**
 * Describes an order in a short text: "IT 36 03-14" arrives on March 14, "PlannedOrder 12 03-14 03-10" will be placed
 * on March 10.
 */
function order(told: string) {
  // The parts are told by their position, so a channel type can only be given after both dates.
  const [type = '', quantity, deliveryDate, orderDate, channelType = 'STAPLE'] = told.split(' ')
  // December falls in 2026 and all other months in 2027, which lets a plan cross the turn of the
  // year. At 23:00 UTC the next day has begun in zones further east, yet the tests expect the day
  // as written.
  const at = (day?: string) => (day ? `${day.startsWith('12') ? 2026 : 2027}-${day}T23:00:00.000Z` : null)
  const line = { type, quantity: Number(quantity), unconstrainedQuantity: 4, channelType }
  return { deliveryDate: at(deliveryDate)!, orderDate: at(orderDate), order: [line] }
}

const read = (...orders: string[]) => readOrderPlan({ orders: orders.map(order) })

const written = (...orders: string[]) =>
  read(...orders).finalList.map(
    ({ type, quantity, deliveryDate }) => `${type} ${quantity} ${deliveryDate!.slice(5)}`,
  )

test('orders are sorted by their arrival, also across the turn of the year', () => {
  // The orders are deliberately unsorted. "Other" is left out of the list, and its earlier date
  // doesn't make it the next arrival either.
  const orders = ['OO 12 01-02', 'IT 36 12-30', 'OO 24 01-05', 'IW 48 01-08', 'Other 7 01-01']
  expect(written(...orders)).toEqual([
    'inTransit 36 12-30',
    'onOrder 12 01-02',
    'onOrder 24 01-05',
    'nextArrival 48 01-08',
  ])
  expect(read(...orders).earlierOrders).toEqual({
    inTransitQty: 36,
    inTransitItemArrivalDate: '2026-12-30',
    nextItemArrivalQty: 12,
    nextitemArrivalDate: '2027-01-02',
  })
})

test('the next arrival is the first one with a quantity above zero', () => {
  // Of two orders in transit, the later one is reported, with its own 6 and not the sum of 42.
  const { earlierOrders } = read('IT 36 03-01', 'IT 6 03-02', 'IW 0 03-03', 'PlannedOrder 12 03-09 03-05')
  expect(earlierOrders).toMatchObject({ inTransitQty: 6, inTransitItemArrivalDate: '2027-03-02' })
  expect(read('IT 6 03-02', 'IW 0 03-03', 'PlannedOrder 12 03-09 03-05').earlierOrders).toMatchObject({
    nextItemArrivalQty: 12,
    nextitemArrivalDate: '2027-03-09',
  })
})

test.each([{}, { orders: null, outsDto: null }])('a plan without orders has no arrivals: %j', (plan) => {
  // `toEqual` ignores undefined properties, so the dates may be missing or undefined here.
  expect(readOrderPlan(plan)).toEqual({
    finalList: [],
    earlierOrders: { inTransitQty: 0, nextItemArrivalQty: 0 },
  })
})

test('the gateway may send numbers as texts, and a single record instead of a list', () => {
  // The text "0" is truthy, unlike the number, so this case shows that quantities are converted
  // before they are judged.
  const line = { type: 'PlannedOrder', quantity: '0', unconstrainedQuantity: '4', channelType: 'PICKS' }
  const orders = { deliveryDate: '2027-03-14T23:00:00.000Z', order: line }
  expect(readOrderPlan({ orders }).finalList).toMatchObject([{ type: 'dcOutText', quantity: 0 }])
})

test('three planned orders are listed, and a new order would be part of the first', () => {
  // Four planned orders arrive on March 14 to 17. The scheduled one takes the first of the three
  // places, so those of the 16th and 17th drop out.
  const planned = [4, 5, 6, 7].map((day) => `PlannedOrder 12 03-1${day} 03-0${day}`)
  expect(written('ScheduledOrder 24 03-13 03-03', ...planned)).toEqual([
    'plannedText 24 03-13',
    'plannedText 12 03-14',
    'plannedText 12 03-15',
  ])
  expect(read('IT 1 03-01', ...planned).newOrder).toMatchObject({
    orderDate: '2027-03-04',
    deliveryDate: '2027-03-14',
  })
})

// A line that would report missing supply is dropped once another line precedes it. The FRESH
// order is left out although it arrives first, so the one of the 13th leads.
test.each<[why: string, orders: string[], expected: string[]]>([
  ['not sent', ['ScheduledOrder 0 03-13 03-03 PICKS'], ['dcOutText 0 03-13']],
  [
    'not sent later',
    ['ScheduledOrder 12 03-13 03-03', 'PlannedOrder 0 03-14 03-04 PICKS'],
    ['plannedText 12 03-13'],
  ],
  ['not ordered', ['NO_ORD 5 03-13', 'NO_ORD 5 03-12 03-02 FRESH'], ['dcOutText 5 03-13']],
  ['something comes before', ['IT 6 03-01', 'NO_ORD 5 03-13'], ['inTransit 6 03-01']],
])('only the first line can say that the supply is out: %s', (_, orders, expected) => {
  appScope.international = false
  expect(written(...orders)).toEqual(expected)
  appScope.international = true
  // Lines without "dcOutText" pass through `replace` unchanged, so the setting must not affect
  // them.
  expect(written(...orders)[0]).toBe(expected[0]!.replace('dcOutText', 'dcOutTextIntl'))
})
