/*
 * Checks which shift of an item becomes the current one at a given time, and how much is then
 * planned and still left to produce. The helper `at` freezes the clock, builds an item around the
 * given shifts and lets `takeCurrentShift` mark one of them. The tests then read `currentShift`,
 * or pass the item on to `plannedIn` and `remainingOf`, which depend on that mark.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { plannedIn, remaining, remainingOf, takeCurrentShift } from './current-shift'
import type { FreshSellItem, FreshShift } from './freshProduction.records'

// Without this, the frozen clock of one test would still apply in the next.
afterEach(() => void vi.useRealTimers())

const shift = (shiftDesc: string, more: Partial<FreshShift> = {}): FreshShift => ({
  shiftId: shiftDesc,
  shiftDesc,
  todayPlannedQty: 10,
  todayActualProductionQty: 4,
  ...more,
})
const early = { shiftStartTime: '05:00:00', shiftEndTime: '11:00:00' }
const night = { shiftStartTime: '22:00:00', shiftEndTime: '06:00:00' }

/**
 * The clock must be set before `takeCurrentShift` runs, as that reads the present time. A time
 * without a zone counts as local, like the shift times, so the cases hold in any time zone.
 */
function at(time: string, shiftList: FreshShift[]) {
  vi.useFakeTimers({ now: new Date(`2025-12-19T${time}`) })
  const item: FreshSellItem = { fpsSellProductDesc: '', upcNbr: '1', requireLabelPrintFlg: 0, shiftList }
  takeCurrentShift(item)
  return item
}

// Fractions of a second are cut off before comparing: 05:00:00.900 becomes 05:00:00, which is not
// after the start, while 10:59:59.900 becomes 10:59:59, which is still before the end.
test.each([
  ['04:59:00', 'No Shift'],
  ['05:00:00.900', 'No Shift'],
  ['05:00:01', 'Early'],
  ['10:59:59.900', 'Early'],
  ['11:00:00', 'No Shift'],
  ['23:00:00', 'No Shift'],
])('at %s the current shift is %s', (time, name) => {
  const shifts = [shift('Night', night), shift('Early', early), shift('No Shift')]
  expect(at(time, shifts).currentShift?.shiftDesc).toBe(name)
})

test('"No Forecast" applies at any time, and without a matching shift there is none', () => {
  // Both shifts qualify at 06:00, so the first in the list wins.
  const unforeseen = at('06:00:00', [shift('No Forecast'), shift('Early', early)])
  expect(unforeseen.currentShift?.shiftDesc).toBe('No Forecast')
  expect(at('12:00:00', [shift('Early', early)]).currentShift).toBeUndefined()
})

// Plain subtraction would give 0.19999999999999998 for 0.3 - 0.1, so that row needs the rounding
// in `sum`. A planned null counts as 0, and 0 - 4 is raised to 0.
test.each<[string, Partial<FreshShift>, unknown, number]>([
  ['Early', {}, 10, 6],
  ['Early', { todayActualProductionQty: 12 }, 10, 0],
  ['Early', { todayPlannedQty: 0.3, todayActualProductionQty: 0.1 }, 0.3, 0.2],
  ['Early', { todayPlannedQty: null }, null, 0],
  ['No Forecast', {}, undefined, 0],
  ['No Shift', { shiftStartTime: null }, undefined, 0],
])('in the shift %s with %o, %s are planned and %s remain', (name, more, planned, left) => {
  // `more` comes last so that it can override the early times: with a null start the shift isn't
  // running, and is found by its name instead.
  const item = at('06:00:00', [shift(name, { ...early, ...more })])
  expect([plannedIn(item.currentShift, item), remainingOf(item)]).toEqual([planned, left])
})

test('shifts other than the current one show their planned quantity, whatever their name', () => {
  const item = at('06:00:00', [shift('Early', early), shift('No Shift')])
  expect(item.shiftList.map((one) => plannedIn(one, item))).toEqual([10, 10])
})

test('the remaining quantity can be a fraction, but never less than zero', () => {
  expect([remaining(12, 4.5), remaining(4, 5)]).toEqual([7.5, 0])
})
