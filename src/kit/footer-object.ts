import type { Screen } from '@/core/screens/screen'

export interface FooterObject {
  /** A key, or a text that the screen looked up itself. */
  leftButton?: string
  rightButton?: string
  leftButtonActn?: () => void
  rightButtonActn?: () => void
}

declare module '@/core/events' {
  interface NewsEvents {
    /** A screen's word to its own footer: what is absent stays. */
    refreshFooterText: [footer: FooterObject, of: Screen]
  }
}
