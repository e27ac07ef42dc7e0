import dayjs, { type ConfigType } from 'dayjs'
import utc from 'dayjs/plugin/utc'
import { text } from '../text'
import { locale } from './number-formats'

dayjs.extend(utc)

/** The store sends its own time, whatever zone letter stands behind it. */
export const storeTime = (sent: string) => dayjs(sent.replace(/[a-z]$/i, ''))

/** What is told in UTC keeps the day that it has there, wherever the device is. */
export const utcTime = (sent: string) => dayjs.utc(sent)

/** How dates are written, in English whatever the language. */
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

/** A date as screens show it. One that nobody knows is "N/A", unless the screen says otherwise. */
export const dateText = (date: ConfigType, format: DateFormat, whenUnknown = text('notApplicable')) =>
  date ? dayjs(date).format(format) : whenUnknown

/**
 * In the associate's language, such as "Monday, March 15". The store's country "UK" is "GB" in a locale: iPhones know no
 * other name for it, and would write dates as in America.
 */
export const dateInWords = (
  date: ConfigType,
  parts: Intl.DateTimeFormatOptions = { weekday: 'long', month: 'long', day: 'numeric' },
) => dayjs(date).toDate().toLocaleDateString(locale().replace('UK', 'GB'), parts)

/** In figures, in the order that the device is set to. */
export const dateOnDevice = (date: ConfigType) => dayjs(date).toDate().toLocaleDateString()
