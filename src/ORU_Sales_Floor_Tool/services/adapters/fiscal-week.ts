import dayjs, { type ConfigType } from 'dayjs'

const SATURDAY = 6

/** The chain's weeks run from Saturday to Friday. */
export function weekStart(date?: ConfigType) {
  const day = dayjs(date).startOf('day')
  return day.subtract((day.day() + 7 - SATURDAY) % 7, 'day')
}

/** The first week of a fiscal year holds February 1. */
export function weekNumber(date: ConfigType) {
  const week = weekStart(date)
  const starts = [0, 1].map((ago) => weekStart(`${dayjs(date).year() - ago}-02-01`))
  return (
    week.diff(
      starts.find((start) => !start.isAfter(week)),
      'week',
    ) + 1
  )
}
