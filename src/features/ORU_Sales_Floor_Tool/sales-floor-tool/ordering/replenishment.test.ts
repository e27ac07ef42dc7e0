/*
 * Checks what the item screen says about replenishment: orders from the offering, outages, and
 * reasons against ordering. The first tests open the screen against a simulated back end and vary
 * which reply comes last. The later ones call outDetailsOf, reasonAgainst and nextReview directly
 * with small made-up items.
 */
import { expect, test } from 'vitest'
import { backEnd, enterStore, open, reads, tap } from '@/tests/test-kit'
import type { ItemOnScreen } from '../item-on-screen/item-on-screen'
import { nextReview, reasonAgainst } from './orderable'
import { outDetailsOf } from './supply'

const oats = '01234567890'
const flood = { supplyOut: { reason: 'Flood', until: '2027-03-01', memo: 'Offer the other brand' } }

/**
 * Returns the step that opens the item instead of taking it, so that a test can delay or spoil
 * replies after the store is set up and before the first request.
 */
const show = async (changes: object, item: object = {}) => {
  await enterStore({ ...changes, items: [{ upc: oats, ...item }] })
  return () => open('item-lookup', { upc: oats })
}

test('a store without order plans shows the orders in the offering, whichever reply comes first', async () => {
  for (const isLate of [false, true]) {
    const look = await show({ features: [] }, { inTransitQty: 36, onOrderQty: 24 })
    let arrive!: () => void
    // The promise holds back the offering until arrive is called. In the first round arrive stays
    // unset, which is why it is called with a question mark below.
    if (isLate) backEnd.spoilNext(new Promise<void>((resolve) => (arrive = resolve)), 'GetProductOffering')
    await look()
    await reads('SHELF CAP')
    arrive?.()
    await reads(/In Transit ?36 ?Estimated Arrival N\/A ?Next Arrival ?24 ?Estimated Arrival N\/A/)
    // The store lacks the feature for order plans, so the numbers must come from the offering
    // alone.
    expect(backEnd.requests.some(({ url }) => url.includes('orderplan'))).toBe(false)
  }
})

test('a club can’t order by hand', async () => {
  const look = await show({ division: '18' }, { inTransitQty: 36, inWhseQty: 5, onOrderQty: 24 })
  await look()
  await reads(/Status \/ACTIVE ?Vendor Pack 12 ?24 On Order ?5 In Warehouse ?36 In Transit/)
  // The status isn't even requested, since its only use would be to offer an order.
  expect(backEnd.sent('checkManualOrderableStatus')).toEqual([])
})

test('an outage shows as a card and an alert, even if the offering loads last', async () => {
  const look = await show(
    { features: ['@UA-PRAVON-API', '@UA-LTO', '@UA-FENSEL-DESC'] },
    { onHandQty: 0, backroomQty: 0, ...flood },
  )
  const arrive = backEnd.hold('GetProductOffering')
  await look()
  await reads('SHELF CAP')
  // Gives replies that are already due a turn to be processed, so that the offering really is the
  // last to arrive.
  await new Promise((resolve) => setTimeout(resolve))
  arrive()
  await reads(/This item is a Supply Out - Flood ?Estimated availability is 03\/01\/2027/)
  await tap('View Details')
  await reads(/Alerts.*Supply Out.*Replenishment/)
})

test('abroad, the memo of an outage can be opened even without an order plan', async () => {
  const look = await show({ country: 'UK', features: [] }, flood)
  await look()
  await reads(/This item is a Known Issue ?Estimated availability is 03\/01\/2027/)
  // The search for the button is limited to the replenishment card.
  await tap('View Details', document.querySelector('.replenishment')!)
  await reads('Offer the other brand')
})

const untold = ['@UA-LTO']
const toldAll = ['@UA-LTO', '@UA-FENSEL-DESC']
const reason = { outsReason: 'Flood' }
/**
 * The late hour checks that the date keeps its day: 03/01/2027 is expected.
 */
const ending = { ...reason, getWellDate: '2027-03-01T23:00:00Z' }

test.each<[features: string[], onHand: number, outsDto: object, first: string, expected?: object]>([
  [toldAll, 5, ending, 'inTransit', { outsDesc: 'Supply Out - Flood', getWellDate: '03/01/2027' }],
  [untold, 0, ending, 'inTransit', { outsDesc: 'Supply Out', getWellDate: '03/01/2027' }],
  [untold, 5, ending, 'inTransit'],
  [['@UA-FENSEL-DESC'], 0, ending, 'inTransit'],
  [untold, 0, reason, 'inTransit', { outsDesc: 'Supply Out', getWellDate: 'Tue, Mar 16' }],
  [untold, 5, reason, 'inTransit'],
  [untold, 0, {}, 'dcOutText', { outsDesc: 'Supply Out', getWellDate: 'Wed, Mar 17' }],
  [untold, 5, {}, 'dcOutText'],
])('features %j, %d on hand, %j and %s first show %j', async (features, onHand, outsDto, first, expected) => {
  await enterStore({ features })
  const finalList = [
    { type: first, quantity: 0, deliveryDate: '2027-03-16' },
    { type: 'plannedText', quantity: 12, deliveryDate: '2027-03-17' },
  ]
  const item = { supply: { plan: { outsDto, finalList } }, oruItemInfo: { OnHandQty: onHand } }
  // Without an expected outage the spread adds nothing, so the result must be exactly isOut:
  // false, with no leftover text or date.
  expect(outDetailsOf(item as ItemOnScreen)).toEqual({ isOut: !!expected, ...expected })
})

test('each reason against an order has its text', () => {
  const allowed = { authorityDetails: { isUserAuthorizedToOrder: 'true' } }
  const said = (reasonCode?: string) => reasonAgainst({ orderable: 'false', reasonCode, ...allowed })
  // An unknown code and a missing one both fall back to the general text.
  expect(['-29', '-387', '-384', '-1', undefined].map(said)).toEqual([
    'Order using the Tarvik system.',
    'Item is non-replenishable.',
    'Item is not orderable. Item is Deleted',
    'Item is not orderable. ',
    'Item is not orderable. ',
  ])
  const refused = { authorityDetails: { isUserAuthorizedToOrder: 'false' } }
  // Missing permission outweighs the reason code, which by itself would have pointed to the Tarvik
  // system.
  expect(reasonAgainst({ orderable: 'true', reasonCode: '-29', ...refused })).toBe(
    'Item is not orderable. Permission denied.',
  )
  const review = (reasonDescription: string, more = {}) =>
    nextReview({ orderable: 'false', reasonCode: '-33', reasonDescription, ...more })
  const described = 'Next date is [2017-03-15] and lead time is 12 days.'
  expect(review(described)).toBe('Next system review date is 2017-03-15. Lead time is 12 days.')
  expect(review(described, refused)).toBeUndefined()
  // The text needs both the date and the lead time. With only one of them, nothing is shown.
  expect(review('Next date is [2017-03-15].')).toBeUndefined()
})
