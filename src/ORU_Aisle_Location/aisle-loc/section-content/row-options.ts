import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { askToRemove } from '@/ORU_Widgets_Components/components/adv-popup/ask-to-remove'
import type { MenuOption } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'

/** Asks before something leaves its section. */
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
