/*
 * Checks value and type of each result: `toBe` tells 5 from "5" and accepts NaN for NaN.
 */
import { expect, test } from 'vitest'
import { formatDecimal } from './format-decimal'

test.each([
  [5, 5],
  [0, 0],
  ['7', 7],
  [1.25, 1.25],
  [2.5, '2.50'],
  ['2.5', '2.50'],
  [3.14159, '3.14'],
  [1.005, '1.01'],
  [-2.5, '-2.50'],
  [NaN, NaN],
])('%j is shown as %j', (value, shown) => expect(formatDecimal(value)).toBe(shown))
