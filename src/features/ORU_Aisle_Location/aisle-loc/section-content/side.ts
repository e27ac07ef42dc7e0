import type { TextKey } from '@/core/text'
import type { Answer } from '@/kit/ask-back-end'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'

/** The tab for what is on sale in a section, and the tab for what else belongs there. */
export type SectionTab = 'salesFloor' | 'reserve'

/** The content of one tab. */
export interface Side<Row> {
  title: TextKey
  rows: Answer<[], Row[]>
  /** The message for an empty list. */
  none: TextKey
  /** The menu of a row. */
  menu: MenuOption[]
  addText: TextKey
  /** Opens the screen that adds more rows. */
  add: () => unknown
}
