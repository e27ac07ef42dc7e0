import { shallowRef } from 'vue'

export interface Waiting {
  text: () => string
  /** The way out. Without one the associate has to wait. */
  cancel?: () => void
}

/** What the app waits for, if it does. There is one such overlay, however many calls it serves. */
export const waiting = shallowRef<Waiting>()
