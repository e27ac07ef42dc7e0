import type { Answer } from '@/ORU_Mobile/core/ask-back-end'
import type { TextKey } from '@/ORU_Mobile/core/text'
import type { MenuOption } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'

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
