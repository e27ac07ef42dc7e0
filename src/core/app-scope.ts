import { reactive } from 'vue'

export type Banner = 'Korvo' | 'Tallis'

/** Values that hold for the whole app, in one reactive record. */
export const appScope = reactive({
  /** True on a personal device, false on a store device. Unset until the app has found out. */
  isBYOD: undefined as boolean | undefined,
  isKorvoOrTallis: undefined as Banner | undefined,
  /** The store lies outside the home market. */
  international: false,
  appVersion: '2.2.4',
  appVersionWidgetsComponents: '2.2.4',
})

/** Whether this is a `Korvo` store of the home market. There, associates open a bin by scanning its label. */
export const isHomeStore = () => appScope.isKorvoOrTallis === 'Korvo' && !appScope.international
