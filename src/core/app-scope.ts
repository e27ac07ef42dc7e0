import { reactive } from 'vue'

export type Banner = 'Korvo' | 'Tallis'

/** What holds for the whole application, in one reactive record. */
export const appScope = reactive({
  /** A personal device; unset while nothing has decided it yet. */
  isBYOD: undefined as boolean | undefined,
  isKorvoOrTallis: undefined as Banner | undefined,
  /** The store lies outside the home market. */
  international: false,
  appVersion: '2.2.4',
  appVersionWidgetsComponents: '2.2.4',
})

/** A store of the home market, where bins are worked by a scan of their labels. */
export const isHomeStore = () => appScope.isKorvoOrTallis === 'Korvo' && !appScope.international
