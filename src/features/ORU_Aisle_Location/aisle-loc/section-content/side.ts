import type { TextKey } from '@/core/text'
import type { Answer } from '@/kit/ask-back-end'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'

/** What a section has for sale, and what else belongs there. */
export type SectionTab = 'salesFloor' | 'reserve'

/** One of the two. */
export interface Side<Row> {
  title: TextKey
  rows: Answer<[], Row[]>
  /** Said when there are none. */
  none: TextKey
  /** What can be done with one. */
  menu: MenuOption[]
  addText: TextKey
  /** Opens the screen that adds others. */
  add: () => unknown
}
