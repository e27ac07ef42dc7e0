/*
 * Tests date calculations and whole screens at moments when a day, a shift or the clock itself
 * changes. The time zone is set once for these tests, and `at` sets the clock, also a second time
 * within a test to carry an open screen past midnight. The screen tests open something before
 * midnight, move the clock and check that the work still belongs to the right day. Real time comes
 * back after each test.
 */
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest'
import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { broadcast } from '@/core/events'
import { weekStart } from '@/core/formats/fiscal-week'
import type { FreshProductionItemProductionController } from '@/features/ORU_Fresh_Production/fresh-production-production/fresh-production-item-production.controller'
import { daysUntil } from '@/features/ORU_VESK/vesk_markdowns/vesk-single-markdown/markdown-input'
import DayPicker from '@/features/ORU_VESK/vesk_markdowns/widgets/day-picker/day-picker.vue'
import type { PriceChangesStoreInitiatedReviewController } from '@/features/ORU_Price_Changes/price-changes-store-initiated/price-changes-store-initiated-review.controller'
import { backEnd, enterStore, front, open, opened, reads, show, tap, textInSight } from '@/tests/test-kit'

/** What depends on the day, over midnight, with a clock change, and with a clock that is wrong. */

// In Chile, summer time begins on a Sunday at midnight, so that day begins at 1:00. In 2026 it is September 6.
beforeAll(() => void (process.env.TZ = 'America/Santiago'))
afterEach(() => void vi.useRealTimers())

/**
 * Fakes nothing but `Date`, so timeouts that screens and waiting steps depend on still run. A text
 * without an offset is read as local time, which here means Chile.
 */
const at = (now: string) => vi.useFakeTimers({ now: new Date(now), toFake: ['Date'] })

describe('a day counts as one, however long it is', () => {
  // The numbers belong to September 5, 6, 7 and 10, in this order. At 23:59 on the 5th, the 6th is
  // a minute away and counts as 1. From 1:00 on the 6th to the next midnight it is 23 hours, which
  // must also give 1 and not round down to 0.
  test.each([
    ['2026-09-05T23:59', [0, 1, 2, 5]],
    ['2026-09-06T01:00', [-1, 0, 1, 4]],
    ['2026-09-07T00:00', [-2, -1, 0, 3]],
    // Summer time ends, and the hour before midnight comes twice.
    ['2026-04-04T23:30', [154, 155, 156, 159]],
  ])('at %s', async (now, days) => {
    at(now)
    expect(['2026-09-05', '2026-09-06', '2026-09-07', '2026-09-10'].map(daysUntil)).toEqual(days)
  })

  test.each(['2026-09-03T10:00', '2026-09-06T10:00', '2026-09-07T10:00'])(
    'and an item can be sold until its last day, at %s',
    async (now) => {
      at(now)
      await show(DayPicker, { entry: { chosen: '2026-09-10', last: '2026-09-10' } })
      // The enabled buttons are the days that can still be chosen.
      const offered = [...document.querySelectorAll<HTMLButtonElement>('.calendar button:enabled')]
      // The day of the month, cut from the text: "2026-09-07T10:00" gives 7. Four days are then
      // expected, 7 to 10, so both today and the last day are offered.
      const first = Number(now.slice(8, 10))
      expect(offered.map(({ textContent }) => Number(textContent))).toEqual(
        Array.from({ length: 11 - first }, (_, later) => first + later),
      )
    },
  )

  test('and a week begins with its first hour', () => {
    // September 6 is a Sunday and its week begins on Saturday the 5th at midnight. Months count
    // from 0, so 8 is September. The clock change falls within this week and must not shift its
    // start by an hour.
    expect(weekStart('2026-09-06').toDate()).toEqual(new Date(2026, 8, 5))
  })
})

test.each([
  '2026-09-10',
  '2026-09-10T00:00:00Z',
  '2026-09-10T23:59:59.000Z',
  '2026-09-10T00:00:00.000-02:00',
  '2026-09-10 00:00:00',
])('a temporary price that ends %s ends on that day', async (endDate) => {
  // The date as written has to count. Converted to Chilean time, midnight UTC on the 10th would be
  // 21:00 on the 9th, and midnight at -02:00 would be 23:00 on the 9th.
  await enterStore({ country: 'CL' })
  const screen = await open<typeof PriceChangesStoreInitiatedReviewController>(
    'price-changes-store-initiated-review',
    { upc: backEnd.store.items[0]!.upc, sipcDescription: 'SI_TEMPPRICE', startDate: endDate, endDate },
  )
  // The same text is passed as start and end, so both are held to this rule.
  expect(screen.period).toEqual({ start: '2026-09-10', end: '2026-09-10' })
})

test('the items to get stay listed after midnight until they are done, beside those of the new day', async () => {
  at('2026-09-05T23:50')
  await enterStore()
  // The first three items of the department. The names are just labels for the test, since the
  // descriptions are taken from the items themselves.
  const [oats, rice, oil] = backEnd.store.items.filter(({ acctDeptNbr }) => acctDeptNbr === '92')
  const get = ({ itemNbr }: { itemNbr: string }, auditId: number, day: string) => ({
    auditId,
    department: '92',
    itemNbr,
    taskType: 'F',
    day,
  })
  backEnd.store.gets = [get(oats!, 1, '09/05/2026'), get(rice!, 2, '09/05/2026')]
  await open('sectionWorkDepts')
  await open('sectionWorkCatg', { deptNbrs: '92', deptPicks: 4, huntsCount: 2 })
  await tap('GET 2')
  await reads(rice!.description)

  // There is no 0:01 on this day, as the clock jumps from midnight to 1:00.
  at('2026-09-06T01:01')
  backEnd.store.gets.push(get(oil!, 3, '09/06/2026'))
  // Each row names the item to finish and those that must remain. After the oats these are the
  // rice from yesterday and the oil from today, so the button reads "GET 2", and after the rice it
  // reads "GET 1".
  for (const [item, left] of [
    [oats, [rice, oil]],
    [rice, [oil]],
  ] as const) {
    broadcast('scanned', item!.upc)
    await tap('DONE')
    await reads(`GET ${left.length}`)
    // The next scan and the reading of the list both need the app to be idle.
    await vi.waitFor(() => expect(document.querySelector('.waiting')).toBeNull())
    expect([oats, rice, oil].filter((one) => textInSight().includes(one!.description))).toEqual(left)
  }
})

test('what was produced in the late shift is recorded there, even after midnight', async () => {
  at('2026-09-05T23:50')
  // The index serves as the shift's id, so Early is 0 and Late is 1.
  const shifts = [
    ['Early', '00:00:00', '12:00:00'],
    ['Late', '12:00:00', '23:59:59'],
  ].map(([shiftDesc, shiftStartTime, shiftEndTime], shiftId) => ({
    shiftId,
    shiftDesc,
    shiftStartTime,
    shiftEndTime,
    todayPlannedQty: 9,
    todayActualProductionQty: 0,
  }))
  const sellUpcList = [{ fpsSellProductDesc: 'Baguette', upcNbr: '002003210000', shiftList: shifts }]
  await enterStore({
    freshAreas: [{ department: '98', productAreaId: 1, productAreaName: 'Bread', sellUpcList }],
  })
  await open('fresh-production-item-selection', { freshProductionCategoryId: '98' })
  await tap(/Baguette/)
  await opened('fresh-production-item-production')

  // By the clock it is now the early shift of the 6th. An order that took its date and shift from
  // the present would say September 6 and shift 0 instead of September 5 and shift 1.
  at('2026-09-06T01:01')
  const name = 'fresh-production-item-production'
  // Sets the quantity on the controller itself, without going through the input field.
  front<typeof FreshProductionItemProductionController>(name).qty = 5
  await tap('PRODUCE ORDER')
  await vi.waitFor(() => expect(backEnd.sent('order/')).toHaveLength(1))
  expect(JSON.parse(backEnd.sent('order/')[0]!.body)).toMatchObject({ planDate: '2026-09-05', shiftId: 1 })
})

test.each([
  ['an hour back', '2026-09-05T11:00'],
  ['a year on', '2027-09-05T12:00'],
])('a lost change can be made again after the clock was set %s', async (_, now) => {
  at('2026-09-05T12:00')
  await enterStore()
  // `now` keeps answering 4, the amount before the attempted change to 16, so the count shows no
  // trace of that change.
  const binned = changesInDoubt({ name: 'tried', now: async () => 4 })
  const cancelled = { aborted: true }
  const lost = binned.make({ about: 'oats', name: '', before: 4, after: 16 }, () => Promise.reject(cancelled))
  await expect(lost).rejects.toBe(cancelled)
  // Right after the loss the change is still in doubt, and settling is refused. Without this
  // check, the empty result below could also come from a loss that was never noted.
  await expect(binned.settle('oats')).rejects.toHaveProperty('unsettled')
  // Neither a clock that went back nor one that leapt ahead may leave the oats blocked.
  at(now)
  expect(await binned.settle('oats')).toEqual([])
})
