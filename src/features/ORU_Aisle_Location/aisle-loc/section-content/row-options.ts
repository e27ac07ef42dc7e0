import { text, type TextKey } from '@/core/text'
import { askToRemove } from '@/kit/dialogs/ask-to-remove'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'

/** A menu entry that removes something from its section, after a question. */
export const removeOption = <Row>(
  kind: TextKey,
  nameOf: (row: Row) => string,
  remove: (row: Row) => unknown,
): MenuOption => ({
  desc: text('remove'),
  onTap: (row: Row) => askToRemove({ kind, name: nameOf(row), remove: () => remove(row) }),
})

export const modifyOption = <Row>(modify: (row: Row) => unknown): MenuOption => ({
  desc: text('modifyText'),
  onTap: modify,
})
