/*
 * Checks the number, tag and sorting helpers of the annual inventory with tables of inputs and
 * results, and then how a row shows an item's place. The helpers are pure functions, so the tests
 * need no store, screen or back end and can run in any order.
 */
import { expect, test } from 'vitest'
import { $invAuditUtil } from './inventory-audit-util.service'
import { displayOfFixture, displayOfZone, shownPlace } from './tag-location'

const { calculateCheckDigit, removeCheckDigit, isShelfLabel, formatTag, locationSort } = $invAuditUtil

test.each([
  [12345678901, 2],
  ['01234567890', 5],
  [1234567890, 5],
  [4000000123, 2],
  [7, 9],
  [0, 0],
])('the check digit of %s is %i', (upc, digit) => {
  // From the right, the digits weigh 3 and 1 in turn, and the check digit fills the sum up to a
  // multiple of ten: 7 gives 21, so 9.
  expect(calculateCheckDigit(upc)).toBe(digit)
  expect(removeCheckDigit(`${upc}${digit}`)).toBe(Number(upc))
})

// Only a text of exactly eleven characters is cut, so a typed 5072 and the thirteen digits are
// parsed whole.
test.each([
  ['00512340072', 5072],
  ['91734560918', 7918],
  ['00012340072', 72],
  ['5072', 5072],
  ['0012345678901', 12345678901],
  ['x', NaN],
])('the tag on the label %s is %i', (label, tag) => expect(formatTag(label)).toBe(tag))

test('a shelf label has eleven digits and begins with 4', () => {
  expect([40000012345, 4000001234, 50000012345, 400000123456].map(isShelfLabel)).toEqual([
    true,
    false,
    false,
    false,
  ])
})

test.each([
  [
    ['B2-1', 'BACKROOM', 'A10-2', 'A2-5', 'A2-1'],
    ['A2-1', 'A2-5', 'A10-2', 'B2-1', 'BACKROOM'],
  ],
  [
    ['010/002/003', '009/015/001', '010/002/001'],
    ['009/015/001', '010/002/001', '010/002/003'],
  ],
])('places are sorted by their numbers: %j', (names, sorted) => {
  // Each place comes twice with its sequence numbers reversed, so the test fails if equal names
  // merely keep their order.
  const tasks = names.flatMap((locationName) => [
    { locationName, seqNbr: 2 },
    { locationName, seqNbr: 1 },
  ])
  expect(locationSort(tasks, (task) => task)).toEqual(
    sorted.flatMap((locationName) => [1, 2].map((seqNbr) => ({ locationName, seqNbr }))),
  )
})

test('how much of a place a row shows depends on the fixture type, or on the zone of the tag', () => {
  const place = {
    aisleLocation: 'A12-3',
    aisleTxt: 'A12',
    modulars: [{ section: 3, position: 7, modular: '0012-0003-0007', modularSection: '' }],
  }
  const shown = (display: ReturnType<typeof displayOfZone>) => [
    shownPlace([place], display),
    shownPlace([], display),
  ]
  expect(shown(displayOfFixture('TOPSTOCK'))).toEqual(['A12', 'XX'])
  expect(shown(displayOfFixture('ENDCAP'))).toEqual(['A12-3 0012-0003-0007', 'XX XXXX-XXXX-XXXX'])
  expect(shown(displayOfFixture('UNBINNED'))).toEqual(['', ''])
  expect(['Frozen Topstock', 'Aisle 12', 'Backroom 1', 'Action Alley'].map(displayOfZone)).toEqual([
    'aisle',
    'alAndModSection',
    undefined,
    undefined,
  ])
})
