/** One typed character, with the text before and after the caret. */
interface KeyPress {
  before: string
  character: string
  after: string
  /** The character came together with others, not by a key. */
  isPasted?: boolean
}

/**
 * Returns the new text before the caret. If the character is refused, that is the old text. Separators are only added
 * while the associate types at the end of the text, not when they correct something within it.
 */
export type KeyFilter = (press: KeyPress, kind?: string) => string

const digitsOnly = only(/\d/)

/** Filters for single characters that are typed into a field. Rules for a complete text are in `patterns`. */
export const $keypressValidation = {
  wholeNumberOnly: digitsOnly,

  /**
   * A number, in which each decimal sign becomes a point. It may have too many of them, and a pasted text keeps all that
   * it has, because without that it would be another number: "2 x 12" is not 212. Whoever reads the field refuses it: see
   * `typedNumber`.
   */
  fractionalNumberOnly({ before, character, isPasted }: KeyPress): string {
    // Japanese and Chinese keyboards have decimal signs of their own. A pasted ½ must not vanish either.
    const typed = character.normalize('NFKC').replace(/[,、。]/, '.')
    return isPasted || /[\d.]/.test(typed) ? before + typed : before
  },

  /** A date with month, day and year, such as 01/25/20. */
  formatDate(press: KeyPress): string {
    const { before, after } = press
    const next = typeGroups(press, /^\d{3}|\d\d\/\d{3}$/)
    return next.length + after.length > 8 ? before : next
  },

  /** The filter of most search bars. It depends on the kind of number, and is `formatBin` without a known kind. */
  checkBinAndPallet(press: KeyPress, kind = ''): string {
    return (filtersByKind[kind] ?? $keypressValidation.formatBin)(press)
  },

  /** A bin with aisle, rack and slot, such as 012/005/120. */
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

  /** A location in a club with zone, aisle and section, such as A-123-4. */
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

/** Digits in groups, divided by "/". "." and "-" become "/". A digit that starts a new group gets its "/" by itself. */
function typeGroups({ before, character, after }: KeyPress, nextGroup: RegExp) {
  if (/[./-]/.test(character)) return `${before}/`
  if (!/\d/.test(character)) return before
  const next = before + character
  return nextGroup.test(next) && !after ? `${before}/${character}` : next
}
