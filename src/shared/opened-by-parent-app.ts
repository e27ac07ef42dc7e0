import { appCache } from '@/core/app-cache'

const KEY = 'appSwapIntoItemLookup'

/** Whether a link from another app has opened the item screen. */
export const openedByParentApp = {
  set: () => appCache().add(KEY, true),

  /** Tells it once. */
  take() {
    const isSet = appCache().has(KEY)
    appCache().remove(KEY)
    return isSet
  },
}
