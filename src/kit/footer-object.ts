import type { Screen } from '@/core/screens/screen'

export interface FooterObject {
  /** The key of a text, or the text itself. */
  leftButton?: string
  rightButton?: string
  leftButtonActn?: () => void
  rightButtonActn?: () => void
}

declare module '@/core/events' {
  interface NewsEvents {
    /** A screen changes its own footer. Fields that are missing stay as they are. No screen sends it. */
    refreshFooterText: [footer: FooterObject, of: Screen]
  }
}
