import dayjs, { type ConfigType } from 'dayjs'

const SATURDAY = 6

/** The chain's weeks run from Saturday to Friday. */
export function weekStart(date?: ConfigType) {
  const day = dayjs(date)
  return day.subtract((day.day() + 7 - SATURDAY) % 7, 'day').startOf('day')
}

/** The first day of a fiscal year. Its first week is the one with February 1. */
export const fiscalYearStart = (year: number) => weekStart(`${year}-02-01`)

/** The first day of the fiscal year to which a date belongs. Undefined for an invalid date. */
export function fiscalStart(date: ConfigType) {
  const week = weekStart(date)
  return [week.year(), week.year() - 1].map(fiscalYearStart).find((start) => week.diff(start) >= 0)
}

/** The number of a date's week in its fiscal year, from 1. NaN for an invalid date. */
export const weekNumber = (date: ConfigType) => weekStart(date).diff(fiscalStart(date) ?? NaN, 'week') + 1
