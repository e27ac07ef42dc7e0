import type { InjectionKey } from 'vue'

/** The state that a card's frame shares with its summary and its details. */
interface InfoCardFrame {
  hasDetails: boolean
  showsDetails: boolean
}

export const frameKey: InjectionKey<InfoCardFrame> = Symbol('info card')
