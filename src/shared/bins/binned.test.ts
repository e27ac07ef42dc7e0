/*
 * Checks when `binChange` leaves `after` undefined.
 */
import { expect, test } from 'vitest'
import { binChange } from './binned'

test('a change has no expected quantity if the books would look the same without it', () => {
  const bin = { bin: '001/001/001', sgln: '1' }
  const oats = { upc: 1, description: 'Oats' }
  // 5 - 2 leaves 3; 0 - 2 is raised to 0, which equals `before`; the third has no `before` to add
  // 12 to.
  const changes = [binChange(bin, oats, -2, 5), binChange(bin, oats, -2, 0), binChange(bin, oats, 12)]
  expect(changes.map(({ after }) => after)).toEqual([3, undefined, undefined])
})
