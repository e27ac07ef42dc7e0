import dayjs from 'dayjs'
import { dateText } from '@/core/formats/dates'

/** The time of one day's results, from noon to noon. */
export interface DateWindow {
  startDate: string
  endDate: string
  /** As in "01/01 - 01/02". */
  dateTag: string
}

/** The windows of the last days, the newest first. `dateOffset` shifts the end from today to a later day. */
export const dateWindows = (dateRange: number, dateOffset = 0): DateWindow[] =>
  Array.from({ length: dateRange }, (_, place) => {
    const end = dayjs().add(dateOffset - place, 'day')
    const start = end.subtract(1, 'day')
    return {
      startDate: start.format('YYYY-MM-DD[T12:00:00Z]'),
      endDate: end.format('YYYY-MM-DD[T11:59:59Z]'),
      dateTag: `${dateText(start, 'MM/DD')} - ${dateText(end, 'MM/DD')}`,
    }
  })
