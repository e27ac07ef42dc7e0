import dayjs, { type ConfigType } from 'dayjs'

const SATURDAY = 6

/** The chain's weeks run from Saturday to Friday. */
export function weekStart(date?: ConfigType) {
  const day = dayjs(date).startOf('day')
  return day.subtract((day.day() + 7 - SATURDAY) % 7, 'day')
}

/** The first week of a fiscal year holds February 1. */
export const fiscalYearStart = (year: number) => weekStart(`${year}-02-01`)

/** Of the fiscal year that holds the date. An invalid date has none. */
export function fiscalStart(date: ConfigType) {
  const week = weekStart(date)
  return [week.year(), week.year() - 1].map(fiscalYearStart).find((start) => week.diff(start) >= 0)
}

/** An invalid date is in no week. */
export const weekNumber = (date: ConfigType) => weekStart(date).diff(fiscalStart(date) ?? NaN, 'week') + 1
