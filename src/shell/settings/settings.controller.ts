/*
 * Offers the places below the settings screen and goes to the one that is chosen.
 */
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'

/**
 * Holds text keys instead of texts, because the list is built only once and the language can
 * change later.
 */
const rows: { state: PlaceName; name: TextKey }[] = [
  { state: 'languages', name: 'langSettings' },
  { state: 'about', name: 'aboutTxt' },
]

export function SettingsController(screen: Screen) {
  screen.header(() => ({ title: text('settings'), back: false }))

  return {
    rows,
    open: (state: PlaceName) => $stateLoader.go(state),
  }
}
