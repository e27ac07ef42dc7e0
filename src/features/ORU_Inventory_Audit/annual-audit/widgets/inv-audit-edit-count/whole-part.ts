import { decimalKey, type KeyFilter } from '@/kit/fields/keypress-validation'

/** Takes a number without what follows its decimal point: 12.5 is 12, not 125. */
export function wholePart(): KeyFilter {
  /** What stood before the point, as long as nothing else was typed. */
  let whole: string | undefined
  return ({ before, character, after }) => {
    if (character === '.' || character === decimalKey()) {
      return (whole = before || '0')
    }
    if (!/\d/.test(character) || (before === whole && !after)) return before
    whole = undefined
    return before + character
  }
}
