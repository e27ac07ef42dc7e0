/*
 * Offers the settings rows whose screens are built, and opens the one that is tapped.
 */
import { isBuilt } from '../core/app-module.constant'
import type { Screen } from '../core/screens/screen'
import { $stateLoader } from '../core/state-loader.service'
import { text } from '../core/text'

const rows = [
  { state: 'languages', name: 'langSettings' },
  { state: 'about', name: 'aboutTxt' },
]

export function SettingsController(screen: Screen) {
  screen.header(() => ({ title: text('settings'), back: false }))

  // Filtered once, when the controller runs; a state that is not built gets no row.
  return {
    rows: rows.filter(({ state }) => isBuilt(state)),
    open: (state: string) => $stateLoader.go(state),
  }
}
