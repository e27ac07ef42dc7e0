import type { KeyFilter } from './keypress-validation'

/** The text of a field and the start and end of its selection. Both are the caret if nothing is selected. */
export interface FieldText {
  text: string
  start: number
  end: number
}

/**
 * Applies the key filter to each typed character. To find these characters, it compares the old text of the field with
 * the new one. That is the only way that works for keys, soft keyboards, word predictions and pasted text alike.
 */
export function takeTyping(
  held: FieldText,
  shown: FieldText,
  filter?: KeyFilter,
  kind?: string,
  isComposing = false,
): FieldText {
  const { before, typed, after } = findTyped(held.text, shown)
  const isPasted = typed.length > 1 && !isComposing
  let text = before
  for (const character of filter && isPasted ? typed.trim() : typed)
    text = filter
      ? filter({ before: text, character: narrow(character), after, isPasted }, kind)
      : text + character
  // A refused key must not delete the selected text. It stays selected, so that the next key can replace it.
  if (typed && text === before) return held
  return { text: text + after, start: text.length, end: text.length }
}

/** Japanese and Chinese keyboards have wide digits, letters and signs, such as "７", which mean the same. */
const narrow = (character: string) => (/[！-～]/.test(character) ? character.normalize('NFKC') : character)

function findTyped(held: string, { text, end }: FieldText) {
  const after = text.slice(end)
  // The text after the caret has changed, too, for example by an undo. So the whole text is treated as typed.
  if (!held.endsWith(after)) return { before: '', typed: text, after: '' }
  const stayed = held.length - after.length
  let start = 0
  while (start < end && start < stayed && held[start] === text[start]) start++
  return { before: text.slice(0, start), typed: text.slice(start, end), after }
}
