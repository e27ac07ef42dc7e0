import dayjs from 'dayjs'
import { daysBetween } from '@/core/formats/dates'
import { fiscalStart, fiscalYearStart, weekNumber } from '@/core/formats/fiscal-week'

interface QuarterRange {
  StartDate: Date
  /** The last day of the quarter. */
  EndDate: Date
}

const QUARTER_DAYS = 91

/**
 * The fiscal calendar, used to plan features. Only the day of a date counts, not the time. A fiscal year has the
 * number of the calendar year in which it begins. Our screens use only `getKorvoWeekNumber` and
 * `getKorvoStartDateForWeek`.
 */
export const kvdate = {
  getFiscalDateForYear: (year: number) => fiscalYearStart(year).toDate(),

  getFiscalStartForDate: (date: Date) => fiscalStart(date)?.toDate(),

  getFiscalYearForDate: (date: Date) => fiscalStart(date)?.year(),

  getKorvoWeekNumber: (date: Date) => weekNumber(date),

  /** `date` can be any day of the fiscal year. */
  getKorvoStartDateForWeek: (week: number, date: Date) =>
    dayjs(fiscalStart(date) ?? NaN)
      .add(7 * Math.max(0, week - 1), 'day')
      .toDate(),

  getKorvoEndDateForWeek: (week: number, date: Date) =>
    dayjs(kvdate.getKorvoStartDateForWeek(week, date)).add(6, 'day').toDate(),

  /** The number of weeks in the fiscal year that begins in the calendar year of `date`. */
  getTotalKorvoWeeksInYear(date: Date) {
    const year = date.getFullYear()
    return fiscalYearStart(year + 1).diff(fiscalYearStart(year), 'week')
  },

  /** The fourth quarter lasts until the end of the fiscal year, which may have an extra week. */
  getFiscalDateRangeForQuarter(year: number, quarter: number): QuarterRange | undefined {
    for (const [name, value] of Object.entries({ year, quarter })) {
      if (!Number.isNaN(Number(value))) continue
      console.error(`The value '${value}' for ${name} is invalid`)
      return
    }
    const start = fiscalYearStart(year).add(QUARTER_DAYS * (quarter - 1), 'day')
    const next = quarter === 4 ? fiscalYearStart(year + 1) : start.add(QUARTER_DAYS, 'day')
    return { StartDate: start.toDate(), EndDate: next.subtract(1, 'day').toDate() }
  },

  getQuarterForDate(date: Date) {
    const start = fiscalStart(date)
    return start && Math.min(4, Math.floor(daysBetween(start, date) / QUARTER_DAYS) + 1)
  },

  getDiffDays: (one: Date, other: Date) => Math.abs(daysBetween(one, other)),
}
