import type { KeyFilter } from '@/ORU_Mobile/services/keypress-validation.service'

/** A field's text and where its caret stands. */
export interface FieldText {
  text: string
  caret: number
}

/**
 * Puts what was typed into a field through its key filter, character by character. It compares the text that
 * the field held with the one that it now shows, because that is all that keys, soft keyboards, predictions
 * and pastes have in common.
 */
export function takeTyping(
  held: string,
  shown: FieldText,
  filter: KeyFilter = unfiltered,
  kind?: string,
): FieldText {
  const { before, typed, after } = findTyped(held, shown)
  let text = before
  for (const character of typed) text = filter({ before: text, character, after }, kind)
  return { text: text + after, caret: text.length }
}

const unfiltered: KeyFilter = ({ before, character }) => before + character

function findTyped(held: string, { text, caret }: FieldText) {
  const after = text.slice(caret)
  // The edit was elsewhere, as by an undo: everything counts as typed.
  if (!held.endsWith(after)) return { before: '', typed: text, after: '' }
  const stayed = held.length - after.length
  let start = 0
  while (start < caret && start < stayed && held[start] === text[start]) start++
  return { before: text.slice(0, start), typed: text.slice(start, caret), after }
}
