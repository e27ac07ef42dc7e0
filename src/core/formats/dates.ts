import dayjs, { type ConfigType } from 'dayjs'
import utc from 'dayjs/plugin/utc'
import { text } from '../text'
import { locale } from './number-formats'

dayjs.extend(utc)

/** Reads a time of the store. Stores send their local time, even if it ends in "Z", another zone letter or an offset. */
export const storeTime = (sent: string) => dayjs(sent.replace(/[a-z]$|(:[\d.]+)[+-]\d\d:?\d\d$/i, '$1'))

/** Reads a time in UTC and keeps it in UTC, so that the day is the same in every time zone. */
export const utcTime = (sent: string) => dayjs.utc(sent)

/** A day at noon. In some countries the clock changes at midnight, so that a day may begin at 1:00. */
export const noonOf = (date?: ConfigType) => dayjs(date).startOf('day').hour(12)

/** The number of days in the calendar from one day to another, however long they are. */
export const daysBetween = (first: ConfigType, last: ConfigType) => noonOf(last).diff(noonOf(first), 'day')

/** Dates in these formats are in English, whatever the language of the screens. */
type DateFormat =
  | 'M/D'
  | 'MM/DD'
  | 'MM/DD/YY'
  | 'MM/DD/YYYY'
  | 'MM-DD-YYYY'
  | 'MMM D'
  | 'ddd, MMM DD'
  | 'ddd, MMM DD, YYYY'
  | 'ddd MMMM D, YYYY'
  | 'MMM D, YYYY h:mm:ss A'
  | 'YYYY-MM-DD HH:mm:ss'

/** A date as screens show it. A missing date is shown as "N/A", or as `whenUnknown`. */
export const dateText = (date: ConfigType, format: DateFormat, whenUnknown = text('notApplicable')) =>
  date ? dayjs(date).format(format) : whenUnknown

/**
 * A date in the associate's language, such as "Monday, March 15". Stores name their country "UK", but its code in a
 * locale is "GB". With "UK", iPhones would write dates as in America.
 */
export const dateInWords = (
  date: ConfigType,
  parts: Intl.DateTimeFormatOptions = { weekday: 'long', month: 'long', day: 'numeric' },
) => dayjs(date).toDate().toLocaleDateString(locale().replace('UK', 'GB'), parts)

/** A date in figures, in the format that is set on the device. */
export const dateOnDevice = (date: ConfigType) => dayjs(date).toDate().toLocaleDateString()
