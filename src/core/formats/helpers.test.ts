/*
 * Checks the text, padding and rounding helpers through one table of results and expected values,
 * and the helpers for lists or single records through a test of their own.
 */
import { expect, test, vi } from 'vitest'
import {
  ceil10,
  eachArrayOrObj,
  floor10,
  formatAisleFromObj,
  formatBinNbrFromObj,
  joinKnown,
  formatModularNbrFromObj,
  formatName,
  formatWithNth,
  mapArrayOrObj,
  padLeft,
  padRight,
  round10,
} from './helpers'

// The calls run while the table is built, so one that throws stops the whole file instead of
// failing its own row. In `floor10`, 29 / 100 * 100 is 28.999999999999996; cut to 14 digits it is
// 29, so it isn't floored to 28. -55.55 with the exponent -1 is shifted to -555.5, which
// `Math.round` takes up to -555, hence -55.5. `\w` doesn't match "É", so the word in "ÉCOLE"
// begins at "C".
test.each<[unknown, unknown]>([
  [formatName('DAIRY  PRODUCTS'), 'Dairy  Products'],
  [formatName("O'CLOCK SELF-SERVE (ABC"), "O'clock Self-serve (Abc"],
  [formatName('ÉCOLE'), 'ÉCole'],

  [
    [1, 2, 3, 4, 11, 12, 13, 21, 22, 111, 112].map(formatWithNth).join(' '),
    '1st 2nd 3rd 4th 11th 12th 13th 21st 22nd 111th 112th',
  ],

  [padLeft('5', 3, '0'), '005'],
  [padLeft('5', '3'), '  5'],
  [padLeft('5', 2, '0', 'fixed'), '005'],
  [padLeft(7, 3), '007'],
  [padLeft(1234, 3), '1234'],
  [padLeft('x', 'none'), 'x'],
  [padRight('5', 3, 'ab'), '5aa'],
  [padRight(5, 3), '500'],

  [round10(1.005, -2), 1.01],
  [round10(4.55 - (4.55 * 30) / 100, -2), 3.19],
  [floor10((29 / 100) * 100), 29],
  [round10(55.55, -1), 55.6],
  [round10(-55.55, -1), -55.5],
  [round10(55, 1), 60],
  [round10(2.5), 3],
  [round10('2.5', 0), 3],
  [round10(1e-7, -2), 0],
  [round10(2.5, 0.5), NaN],
  [round10('x', -1), NaN],
  [floor10(55.59, -1), 55.5],
  [ceil10(55.51, -1), 55.6],

  [joinKnown(92, 'Dry Goods'), '92 Dry Goods'],
  [joinKnown(undefined, 'Drinks'), 'Drinks'],
  [joinKnown(0, ''), '0'],
  [formatBinNbrFromObj({ aisle: 7, rack: '12', slot: 1234 }), '007/012/234'],
  [formatBinNbrFromObj({ aisle: 0, rack: 1, slot: 2 }), '000/001/002'],
  [formatBinNbrFromObj({ aisle: 7, rack: 12 }), ''],
  [formatAisleFromObj({ zone: 'a', aisle: 12, section: 3 }), 'A12-3'],
  [formatAisleFromObj({ zone: 'a', aisle: 12, section: { sectionId: 7 } }), 'A12-7'],
  [formatAisleFromObj({ zone: 'a', aisle: 0, section: 3 }), ''],
  [formatModularNbrFromObj({ catgId: 12, sectionId: 3, sequenceNbr: 1 }), '0012-0003-0001'],
  [formatModularNbrFromObj({ catgId: 12, sectionId: 3, sequenceNbr: 0 }), ''],
])('%j is %j', (result, expected) => expect(result).toBe(expected))

test('a single record is treated as a list of one, and a missing one is skipped', () => {
  const double = (value: number) => value * 2
  expect([mapArrayOrObj([1, 2], double), mapArrayOrObj(3, double), mapArrayOrObj(undefined, double)]).toEqual(
    [[2, 4], [6], undefined],
  )

  const run = vi.fn()
  eachArrayOrObj([], run)
  eachArrayOrObj(null, run)
  expect(run).not.toHaveBeenCalled()
  eachArrayOrObj({ number: 1 }, run)
  // A single record is passed without an index, so the recorded call has one argument.
  expect(run.mock.calls).toEqual([[{ number: 1 }]])
})
