import { currentLanguage } from '../text'
import { user } from '../user'
import { LangSettings } from './markets'

type Amount = number | string | null | undefined

/** An amount as the associate's market writes it; nothing for an amount that is not known. */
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
  // Where the language puts the symbol last, its blank is left over.
  return market?.symbolOnLeft ? (currSymbol + written.replace(currSymbol, '')).trim() : written
}

/** What stands before an amount that is typed. */
export const currencySymbol = () =>
  (LangSettings.country[user.getUser().country] ?? LangSettings.country.US!).currSymbol

/** A number with up to two decimals, as the associate's market writes it; nothing for one that is not known. */
export const number = (value: Amount): string =>
  isMissing(value) ? '' : formatter(locale(), { maximumFractionDigits: 2 }).format(Number(value))

const isMissing = (value: Amount) => value == null || value === '' || Number.isNaN(Number(value))

/** The associate's language as their market has it, such as "en-US". */
export const locale = () => `${currentLanguage().split('-')[0]}-${user.getUser().country}`

const formatters = new Map<string, Intl.NumberFormat>()

/** Formatters are slow to make on a store scanner, so each is made once. */
function formatter(wanted: string, options: Intl.NumberFormatOptions) {
  const key = `${wanted} ${options.currency}`
  const found = formatters.get(key) ?? new Intl.NumberFormat(wanted, options)
  formatters.set(key, found)
  return found
}
