/*
 * Sets a titled header with back turned off and hands the page the address from the settings.
 */
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { text } from '@/ORU_Mobile/core/text'
import { settings } from '@/settings'

/** A page of the intranet. */
export function VisualMerchController(screen: Screen) {
  screen.header(() => ({ title: text('landingPageTitle'), back: false }))

  return { address: settings.visualMerchUrl }
}
