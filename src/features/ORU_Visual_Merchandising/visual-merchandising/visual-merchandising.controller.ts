/*
 * Sets the header, without a back button, and hands the page the address to show from the
 * settings.
 */
import type { Screen } from '@/core/screens/screen'
import { settings } from '@/core/settings'
import { text } from '@/core/text'

/** Shows a page of the intranet. */
export function VisualMerchController(screen: Screen) {
  screen.header(() => ({ title: text('landingPageTitle'), back: false }))

  return { address: settings.visualMerchUrl }
}
