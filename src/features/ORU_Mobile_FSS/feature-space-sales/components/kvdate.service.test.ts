/*
 * Checks the fiscal calendar at the days where a year, a week or a quarter changes, since an error
 * of one day shows only there. The expected dates are written out instead of calculated, and
 * include years of 52 and of 53 weeks.
 */
import { expect, test, vi } from 'vitest'
import { kvdate } from './kvdate.service'

/**
 * Without a zone, the text means midnight in local time, as the calendar works with local days.
 */
const day = (text: string) => new Date(`${text}T00:00:00`)
/**
 * The Swedish format gives local dates as "2025-02-01"; `toISOString` could shift them to another
 * day.
 */
const days = (...dates: (Date | undefined)[]) => dates.map((date) => date?.toLocaleDateString('sv'))

test.each([
  [2015, '2015-01-31', 52],
  [2016, '2016-01-30', 52],
  [2019, '2019-01-26', 53],
  [2020, '2020-02-01', 52],
  [2024, '2024-01-27', 53],
  [2025, '2025-02-01', 52],
])('fiscal year %i begins on %s and has %i weeks', (year, first, weeks) => {
  expect(days(kvdate.getFiscalDateForYear(year))).toEqual([first])
  // January 15 is before the fiscal year begins, yet the weeks are those of the year that begins
  // in that calendar year.
  expect(kvdate.getTotalKorvoWeeksInYear(day(`${year}-01-15`))).toBe(weeks)
  expect(kvdate.getKorvoWeekNumber(day(first))).toBe(1)
})

// A quarter has 91 days: April 29, 2016 is day 90 counted from 0 and still in the first, April 30
// is day 91 and in the second. January 31, 2020 is day 370, which would give a fifth quarter
// without the limit of 4.
test.each([
  ['2016-01-01T00:00', 2015, 48, 4],
  ['2016-01-29T23:59', 2015, 52, 4],
  ['2016-01-30T00:00', 2016, 1, 1],
  ['2016-02-05T15:00', 2016, 1, 1],
  ['2016-02-06T00:00', 2016, 2, 1],
  ['2016-04-29T15:00', 2016, 13, 1],
  ['2016-04-30T00:00', 2016, 14, 2],
  ['2020-01-31T15:00', 2019, 53, 4],
])('%s has the fiscal week and quarter of its day, at any hour', (date, year, week, quarter) => {
  const at = new Date(date)
  expect([
    kvdate.getFiscalYearForDate(at),
    kvdate.getKorvoWeekNumber(at),
    kvdate.getQuarterForDate(at),
  ]).toEqual([year, week, quarter])
})

test('weeks and quarters have the right first and last days', () => {
  // The functions can be taken out of the object because they refer to `kvdate` and not to `this`.
  const { getKorvoStartDateForWeek: first, getKorvoEndDateForWeek: last } = kvdate
  const today = day('2025-12-19')
  // Daylight saving time begins and ends between these dates.
  expect(days(first(0, today), first(1, today), first(46, today), last(46, today), first(53, today))).toEqual(
    ['2025-02-01', '2025-02-01', '2025-12-13', '2025-12-19', '2026-01-31'],
  )
  // The later date comes first, and the difference is still positive.
  expect(kvdate.getDiffDays(day('2025-12-19'), day('2025-02-01'))).toBe(321)
  const quarter = (year: number, number: number) => {
    const { StartDate, EndDate } = kvdate.getFiscalDateRangeForQuarter(year, number)!
    return days(StartDate, EndDate)
  }
  // The last quarter of 2019 has 98 days instead of 91, as it takes in week 53.
  expect([quarter(2016, 1), quarter(2016, 4), quarter(2019, 4)]).toEqual([
    ['2016-01-30', '2016-04-29'],
    ['2016-10-29', '2017-01-27'],
    ['2019-10-26', '2020-01-31'],
  ])
})

test('invalid dates and numbers have no fiscal dates', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {})
  const none = new Date('none')
  expect([kvdate.getFiscalStartForDate(none), kvdate.getQuarterForDate(none)]).toEqual([undefined, undefined])
  // An invalid date leads to an invalid date here, not to undefined as above.
  expect(kvdate.getKorvoStartDateForWeek(1, none)).toEqual(none)
  expect(kvdate.getFiscalDateRangeForQuarter('x' as unknown as number, 1)).toBeUndefined()
  expect(error).toHaveBeenCalledWith("The value 'x' for year is invalid")
})
