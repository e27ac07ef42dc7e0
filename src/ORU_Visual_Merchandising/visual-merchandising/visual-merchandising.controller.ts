import { nextTick } from 'vue'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import { settings } from '@/settings'

/** A page of the intranet. Whatever was kept of earlier screens is built anew after it. */
export function VisualMerchController(screen: Screen) {
  screen.header(() => ({ title: text('landingPageTitle'), back: false }))

  // Once the former screen has handed over.
  screen.onEntered(() => void nextTick(screens.dropKept))

  return { address: settings.visualMerchUrl }
}
