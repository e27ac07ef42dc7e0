/*
 * Feeds the product reader small hand-made products and checks how it folds quantities, derives
 * flags, trims texts and moves fields. The tests build on read, except the one on a missing
 * quantity element: read sets that element itself, so it can't express the case.
 */
import { expect, test } from 'vitest'
import { readProductOffering, type ProductOffering } from './product-offering'

type Product = Parameters<typeof readProductOffering>[0]

const unit = (state: string, amount: string) => ({ state: { state }, quantity: { amount } })

/**
 * Wraps the units in a small valid product. The sent information is spread last, so a clearance in
 * it replaces the empty one.
 */
const read = (units: NonNullable<Product['quantityOnHand']>['inventoryUnits'], sent: any = {}) =>
  readProductOffering(
    {
      globalTradeItem: { gtin: '1' },
      isRecalled: 'true',
      item: { number: '7', ...sent.item },
      quantityOnHand: { inventoryUnits: units },
      productInformation: { clearance: {}, ...sent.information },
    },
    { startTime: 1, endTime: 2 },
  )

// Of 4 and 6 the later 6 stays, and the unknown state spoiltQty is skipped.
test('the last quantity of each state counts, and a missing one means that none is pending', () => {
  expect(read([unit('onHandQty', '4'), unit('onHandQty', '6'), unit('spoiltQty', '9')])).toMatchObject({
    replenishment: { onHandQty: 6, shelfCap: 0 },
    indicators: { isPendingPick: 'false', isPendingSFCount: 'false', isPendingBRCount: 'false' },
  })
  // A lone unit comes without a list, and half a unit is enough to make a pick pending.
  expect(read(unit('pendingPickQty', '0.5')).indicators.isPendingPick).toBe('true')
  // A count of 0 is still a count that waits. An empty amount leaves the negative default in
  // place.
  for (const [pending, isPending] of [
    ['0', 'true'],
    ['-1', 'false'],
    ['', 'false'],
  ] as const)
    expect(read(unit('pendingSalesFloorCountQty', pending)).indicators.isPendingSFCount).toBe(isPending)
})

test('an empty element of quantities means zero, and a missing element is an error', () => {
  const product = { item: { number: '7' }, globalTradeItem: { gtin: '1' }, productInformation: {} }
  const times = { startTime: 1, endTime: 2 }
  // The key is present with the value undefined, which the reader's in check tells from an absent
  // key.
  const empty = readProductOffering({ ...product, quantityOnHand: undefined }, times)
  expect(empty.replenishment.onHandQty).toBe(0)
  expect(() => readProductOffering(product, times)).toThrow('quantities')
})

// The space after 'Optn:' is optional, just the first 'Stat:' goes, and 23:30 UTC must stay on the
// same day in whatever time zone the tests run.
test.each<[item: object, information: object, expected: object]>([
  [{}, {}, { replenishmentCarryOption: '', arrDate: '', replenishmentCarryStatus: '' }],
  [{ replenishmentCarryOption: 'Optn: EOS' }, {}, { replenishmentCarryOption: 'EOS' }],
  [{ replenishmentCarryOption: 'Optn:EOL' }, {}, { replenishmentCarryOption: 'EOL' }],
  [
    { replenishmentCarryStatus: { description: 'Stat:A/ACTIVE Stat:B' } },
    {},
    { replenishmentCarryStatus: 'A/ACTIVE Stat:B' },
  ],
  [
    {},
    { arrivalDate: '2027-01-05T23:30:00.000Z', orderDate: '2027-01-05' },
    { arrDate: '2027/01/05', orsDate: '2027/01/05' },
  ],
])('replenishment of %j, %j', (item, information, expected) => {
  expect(read([], { item, information }).replenishment).toMatchObject(expected)
})

// Without clearance, the sent level 3 and the home office flag are ignored. On clearance, the
// level may be a text or an object that holds one.
test.each<[clearance: object, expected: Partial<ProductOffering['indicators']>]>([
  [
    { isOnClearance: 'false', isHomeOfficeInitiated: 'true', clearanceLevel: '3' },
    { clearanceLevel: 1, isClearanceHOInitiated: false },
  ],
  [
    { isOnClearance: 'true', isHomeOfficeInitiated: 'true', clearanceLevel: 'final' },
    { clearanceLevel: 'final', isClearanceHOInitiated: 'true' },
  ],
  [{ isOnClearance: 'true', clearanceLevel: { text: '2' } }, { clearanceLevel: '2' }],
])('clearance %j', (clearance, expected) => {
  expect(read([], { information: { clearance } }).indicators).toMatchObject(expected)
})

test('fields that the adapter moves are not left in their old place', () => {
  const offering = read([], {
    item: { isInCrossReferenceChain: 'true' },
    information: { size: '', color: 'RED' },
  })
  expect(offering).toMatchObject({
    item: { number: '7' },
    indicators: { isInCrossReferenceChain: 'true', isRecalled: 'true' },
    margin: { unitOfMeasure: '', basePrice: '' },
    itemInfo: { size: 'N/A', color: 'RED' },
    startTime: 1,
  })
  for (const moved of ['quantityOnHand', 'productInformation', 'isRecalled'])
    expect(offering).not.toHaveProperty(moved)
  expect(offering.item).toEqual({ number: '7' })
})
