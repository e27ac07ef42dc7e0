import type { InjectionKey } from 'vue'

/** What a card's summary and details know of the frame around them. */
interface InfoCardFrame {
  hasDetails: boolean
  showsDetails: boolean
}

export const frameKey: InjectionKey<InfoCardFrame> = Symbol('info card')
