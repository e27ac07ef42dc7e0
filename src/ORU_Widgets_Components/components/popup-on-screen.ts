import { watch } from 'vue'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import type { PopupHandle } from './popup'

/** Waits for a popup that belongs to its screen and closes with it. Tells whether the screen was left. */
export async function leftWithScreen(popup: PopupHandle): Promise<boolean> {
  let left = false
  const unwatch = watch(
    () => screens.front,
    () => {
      left = true
      popup.close()
    },
  )
  await popup
  unwatch()
  return left
}
