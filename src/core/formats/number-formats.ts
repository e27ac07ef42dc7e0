import { currentLanguage } from '../text'
import { user } from '../user'
import { LangSettings } from './markets'

type Amount = number | string | null | undefined

/** An amount as the associate's country writes it. An unknown amount is an empty text. */
export function currency(amount: Amount): string {
  if (isMissing(amount)) return ''
  const country = user.getUser().country
  const market = LangSettings.country[country]
  const { currCode, currSymbol, currSettings } = market ?? LangSettings.country.US!
  const written = formatter(market?.currLang ?? locale(), {
    style: 'currency',
    currency: currCode,
    ...currSettings,
  })
    .format(Number(amount))
    .replace(currCode, () => currSymbol)
    .replace(country, '')
  // If the locale puts the symbol last, the blank before it is left over.
  return market?.symbolOnLeft ? (currSymbol + written.replace(currSymbol, '')).trim() : written
}

/** The currency symbol, for amounts that the associate types. */
export const currencySymbol = () =>
  (LangSettings.country[user.getUser().country] ?? LangSettings.country.US!).currSymbol

/** The highest price that an associate can enter. */
export const highestPrice = () => (hasLongPrices() ? 99_999_999.99 : 99_999.99)

/** Whether a price usually has thousands in the associate's country. */
export const hasLongPrices = () => !!LangSettings.country[user.getUser().country]?.hasLongPrices

/** A number with up to two decimals, as the associate's country writes it. An unknown number is an empty text. */
export const number = (value: Amount): string =>
  isMissing(value) ? '' : formatter(locale(), { maximumFractionDigits: 2 }).format(Number(value))

const isMissing = (value: Amount) => value == null || value === '' || Number.isNaN(Number(value))

/** The locale of the associate's language and country, such as "en-US". */
export const locale = () => `${currentLanguage().split('-')[0]}-${user.getUser().country}`

const formatters = new Map<string, Intl.NumberFormat>()

/** Creates each formatter only once, because that is slow on a store scanner. */
function formatter(wanted: string, options: Intl.NumberFormatOptions) {
  const key = `${wanted} ${options.currency}`
  const found = formatters.get(key) ?? new Intl.NumberFormat(wanted, options)
  formatters.set(key, found)
  return found
}
