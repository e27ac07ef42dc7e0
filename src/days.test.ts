/*
 * Checks calendar-day arithmetic in a zone whose clock changes: days left until a date, the days a
 * picker offers, the start of a week and the period of a temporary price. The time zone is set
 * once before the tests, and those that depend on today then fake the current date through one
 * helper.
 */
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest'
import { weekStart } from '@/core/formats/fiscal-week'
import { daysUntil } from '@/features/ORU_VESK/vesk_markdowns/vesk-single-markdown/markdown-input'
import DayPicker from '@/features/ORU_VESK/vesk_markdowns/widgets/day-picker/day-picker.vue'
import type { PriceChangesStoreInitiatedReviewController } from '@/features/ORU_Price_Changes/price-changes-store-initiated/price-changes-store-initiated-review.controller'
import { backEnd, enterStore, open, show } from '@/test-kit'

/** What depends on the day, over midnight, with a clock change, and with a clock that is wrong. */

// In Chile, summer time begins on a Sunday at midnight, so that day begins at 1:00. In 2026 it is September 6.
beforeAll(() => void (process.env.TZ = 'America/Santiago'))
afterEach(() => void vi.useRealTimers())

/**
 * Only Date is faked, so timers that the page waits for still run. The string has no offset, so it
 * is read in the zone set above.
 */
const at = (now: string) => vi.useFakeTimers({ now: new Date(now), toFake: ['Date'] })

describe('a day counts as one, however long it is', () => {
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
      const offered = [...document.querySelectorAll<HTMLButtonElement>('.calendar button:enabled')]
      const first = Number(now.slice(8, 10))
      // From the 3rd, the length is 11 - 3 = 8, which gives the days 3 to 10, both included.
      expect(offered.map(({ textContent }) => Number(textContent))).toEqual(
        Array.from({ length: 11 - first }, (_, later) => first + later),
      )
    },
  )

  test('and a week begins with its first hour', () => {
    // Months count from 0, so this is midnight on Saturday, September 5, the start of the week
    // that holds the Sunday.
    expect(weekStart('2026-09-06').toDate()).toEqual(new Date(2026, 8, 5))
  })
})

// Midnight UTC on the 10th is still 21:00 on the 9th in Chile, so converting the end to local time
// would give the wrong day.
test.each(['2026-09-10', '2026-09-10T00:00:00Z', '2026-09-10T23:59:59.000Z', '2026-09-10 00:00:00'])(
  'a temporary price that ends %s ends on that day',
  async (endDate) => {
    await enterStore({ country: 'CL' })
    const screen = await open<typeof PriceChangesStoreInitiatedReviewController>(
      'price-changes-store-initiated-review',
      { upc: backEnd.store.items[0]!.upc, sipcDescription: 'SI_TEMPPRICE', startDate: endDate, endDate },
    )
    expect(screen.period).toEqual({ start: '2026-09-10', end: '2026-09-10' })
  },
)
