/** One character on its way into a field, between what stands before and after the caret. */
interface KeyPress {
  before: string
  character: string
  after: string
}

/**
 * Answers what stands before the caret once the character was typed: the same as before when it is refused.
 * A text is shaped only while it grows at its end; a correction inside it lands where it is typed.
 */
export type KeyFilter = (press: KeyPress, kind?: string) => string

const digitsOnly = only(/\d/)

/** Filters for what is typed into a field: a refused character does nothing. What a whole text must look like is in `patterns`. */
export const $keypressValidation = {
  wholeNumberOnly: digitsOnly,

  fractionalNumberOnly({ before, character }: KeyPress): string {
    if (/[\d.]/.test(character)) return before + character
    return character === decimalKey() ? `${before}.` : before
  },

  /** Month, day and year, as in 01/25/20. */
  formatDate(press: KeyPress): string {
    const { before, after } = press
    const next = typeGroups(press, /^\d{3}|\d\d\/\d{3}$/)
    return next.length + after.length > 8 ? before : next
  },

  /** The filter of most search bars: chosen by kind, else that of the bins. */
  checkBinAndPallet(press: KeyPress, kind = ''): string {
    return (filtersByKind[kind] ?? $keypressValidation.formatBin)(press)
  },

  /** Aisle, rack and slot, as in 012/005/120. */
  formatBin(press: KeyPress): string {
    const next = typeGroups(press, /^(\d{3}\/)?\d{4}$/)
    const [, first = '', short] = /^(\d{3}\/)?(\d{1,2})\/$/.exec(next) ?? []
    return short && !press.after ? `${first}${short.padStart(3, '0')}/` : next
  },

  validatePallet: digitsOnly,

  validateTallisUPC({ before, character, after }: KeyPress): string {
    const fits = before.length + after.length < 11
    return fits && /[a-z\d-]/i.test(character) ? before + character : before
  },

  /** Zone, aisle and section of a club, as in A-123-4. */
  validateLoc({ before, character, after }: KeyPress): string {
    if (/[./_]/.test(character)) return before + after ? `${before}-` : before
    if (!/[a-z\d-]/i.test(character)) return before
    const next = before + character
    const startsGroup = /^[a-z]\d$|^\d[a-z]{3}\d$|[a-z]-\d{4}$/i.test(next)
    return startsGroup && !after ? `${before}-${character}` : next
  },
}

const filtersByKind: Record<string, KeyFilter | undefined> = {
  validatePallet: digitsOnly,
  validateLoc: $keypressValidation.validateLoc,
  validateUPC: $keypressValidation.validateTallisUPC,
  validateVeskUPC: digitsOnly,
}

function only(allowed: RegExp): KeyFilter {
  return ({ before, character }) => (allowed.test(character) ? before + character : before)
}

/** Digits in groups. "." and "-" count as "/", which comes by itself where a digit would start the next group. */
function typeGroups({ before, character, after }: KeyPress, nextGroup: RegExp) {
  if (/[./-]/.test(character)) return `${before}/`
  if (!/\d/.test(character)) return before
  const next = before + character
  return nextGroup.test(next) && !after ? `${before}/${character}` : next
}

/** Number keypads carry the decimal sign of the device's country. */
function decimalKey() {
  return (0.5).toLocaleString().replace(/\d/g, '')
}
