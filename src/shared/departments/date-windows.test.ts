/*
 * Fixes the clock at noon on March 1, 2027 and checks the windows computed from it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { dateWindows } from './date-windows'

afterEach(() => void vi.useRealTimers())

test('days run from noon to noon, the newest first', () => {
  vi.useFakeTimers({ now: new Date(2027, 2, 1, 12) })
  const [newest, ...older] = dateWindows(7, 1)
  expect(newest).toEqual({
    startDate: '2027-03-01T12:00:00Z',
    endDate: '2027-03-02T11:59:59Z',
    dateTag: '03/01 - 03/02',
  })
  expect(older.map(({ dateTag }) => dateTag)).toHaveLength(6)
  // The seventh window ends on March 1 + 1 - 6 days, February 24, and starts a day earlier.
  expect(older.at(-1)!.dateTag).toBe('02/23 - 02/24')
  expect(dateWindows(1)[0]!.dateTag).toBe('02/28 - 03/01')
})
