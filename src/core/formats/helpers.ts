/** Capitals for the first letter or digit of each word, small letters for the rest: "DAIRY FOODS" → "Dairy Foods". */
export const formatName = (value: string) =>
  value.replace(/\w\S*/g, (word) => word[0]!.toUpperCase() + word.slice(1).toLowerCase())

const endings = ['th', 'st', 'nd', 'rd']

/** 1st, 2nd, 3rd, 4th, 11th, 21st. Always in English. */
export function formatWithNth(number: number) {
  const isTeen = Math.floor((number % 100) / 10) === 1
  return `${number}${(!isTeen && endings[number % 10]) || 'th'}`
}

/**
 * Pads a value to `size` characters. In the mode "FIXED", adds exactly `size` characters. Without a given padding,
 * numbers are padded with "0" and texts with blanks.
 */
export const padLeft = (value: string | number, size: number | string, padding?: Padding, mode?: string) =>
  fill(value, size, padding, mode) + value

/** No screen uses it. */
export const padRight = (value: string | number, size: number | string, padding?: Padding, mode?: string) =>
  value + fill(value, size, padding, mode)

type Padding = string | number | null | false

function fill(value: string | number, size: number | string, padding?: Padding, mode?: string) {
  const character = padding ? String(padding)[0]! : typeof value === 'number' ? '0' : ' '
  const wanted = Math.trunc(Number(size)) || 0
  const missing = mode?.toUpperCase() === 'FIXED' ? wanted : wanted - String(value).length
  return character.repeat(Math.max(missing, 0))
}

/** A copy of the list from which the value is removed, or to which it is added if it was missing. */
export const toggled = <T>(list: readonly T[], value: T): T[] =>
  list.includes(value) ? list.filter((other) => other !== value) : [...list, value]

/**
 * Rounds to a power of ten, without the errors of binary fractions: 1.005 with the exponent -2 is 1.01, and so is what
 * calculations leave of it, such as 1.0049999999999999.
 */
export const round10 = (value: number | string, exponent?: number) => adjust(Math.round, value, exponent)
export const floor10 = (value: number | string, exponent?: number) => adjust(Math.floor, value, exponent)
/** No screen uses it. */
export const ceil10 = (value: number | string, exponent?: number) => adjust(Math.ceil, value, exponent)

/** A number has 15 exact digits. A few calculations may spoil the last one. */
const EXACT_DIGITS = 14

function adjust(rounded: (value: number) => number, value: number | string, exponent = 0) {
  if (!Number.isInteger(exponent)) return NaN
  const exact = Number(Number(value).toPrecision(EXACT_DIGITS))
  return shift(rounded(shift(exact, -exponent)), exponent)
}

/** Moves the decimal point in the text of the number. A multiplication would not be exact. */
function shift(value: number, places: number) {
  const [mantissa, exponent = 0] = String(value).split('e')
  return Number(`${mantissa}e${Number(exponent) + places}`)
}

type OneOrMany<T> = T | readonly T[] | null | undefined

/** Runs a function for each record of a reply, which may hold a list or a single record. No screen uses it. */
export function eachArrayOrObj<T>(
  value: OneOrMany<T>,
  run: (one: T, index?: number) => void,
  context?: unknown,
) {
  mapArrayOrObj(value, run, context)
}

/** Maps a list or a single record to a list of results. Returns undefined if there is no value. */
export function mapArrayOrObj<T, R>(
  value: OneOrMany<T>,
  run: (one: T, index?: number) => R,
  context?: unknown,
): R[] | undefined {
  if (!value) return undefined
  return Array.isArray(value) ? value.map(run, context) : [run.call(context, value as T)]
}

type Part = string | number | null | undefined

/** Joins what is known, such as the number and the name of a department. A missing part is left out. */
export const joinKnown = (...parts: readonly Part[]) =>
  parts.filter((part) => part != null && part !== '').join(' ')

/** A bin number such as "007/012/003", or an empty text if a part is missing. */
export function formatBinNbrFromObj({ aisle, rack, slot }: { aisle?: Part; rack?: Part; slot?: Part }) {
  const parts = [aisle, rack, slot]
  return parts.some((part) => part == null || part === '')
    ? ''
    : parts.map((part) => `000${part}`.slice(-3)).join('/')
}

/** An aisle location such as "A12-3", or an empty text if a part is missing. */
export function formatAisleFromObj(place: {
  zone?: Part
  aisle?: Part
  section?: Part | { sectionId?: Part }
}) {
  const { zone, aisle } = place
  const section = typeof place.section === 'object' ? place.section?.sectionId : place.section
  return zone && aisle && section ? `${String(zone).toUpperCase()}${aisle}-${section}` : ''
}

/** A modular number such as "0012-0003-0001", or an empty text if a part is missing. */
export function formatModularNbrFromObj(modular: { catgId?: Part; sectionId?: Part; sequenceNbr?: Part }) {
  const parts = [modular.catgId, modular.sectionId, modular.sequenceNbr]
  return parts.every(Boolean) ? parts.map((part) => `0000${part}`.slice(-4)).join('-') : ''
}
