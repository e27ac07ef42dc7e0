import type { KeyFilter } from './keypress-validation'

/** A field's text and what is selected in it: from its caret to its caret when there is nothing. */
export interface FieldText {
  text: string
  start: number
  end: number
}

/**
 * Puts what was typed into a field through its key filter, character by character. It compares the text that
 * the field held with the one that it now shows, because that is all that keys, soft keyboards, predictions
 * and pastes have in common.
 */
export function takeTyping(
  held: FieldText,
  shown: FieldText,
  filter: KeyFilter = unfiltered,
  kind?: string,
): FieldText {
  const { before, typed, after } = findTyped(held.text, shown)
  let text = before
  for (const character of typed) text = filter({ before: text, character, after }, kind)
  // A refused key takes nothing away: what was selected still is, for the next key to replace.
  if (typed && text === before) return held
  return { text: text + after, start: text.length, end: text.length }
}

const unfiltered: KeyFilter = ({ before, character }) => before + character

function findTyped(held: string, { text, end }: FieldText) {
  const after = text.slice(end)
  // The edit was elsewhere, as by an undo: everything counts as typed.
  if (!held.endsWith(after)) return { before: '', typed: text, after: '' }
  const stayed = held.length - after.length
  let start = 0
  while (start < end && start < stayed && held[start] === text[start]) start++
  return { before: text.slice(0, start), typed: text.slice(start, end), after }
}
