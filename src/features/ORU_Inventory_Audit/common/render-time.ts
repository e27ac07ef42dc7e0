import type { Given, PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { note } from '@/kit/ask-back-end'
import { SECTION } from './logged-in-audit'

let startedAt: number | undefined

/** Opens an audit screen and starts measuring how long the associate waits for it. */
export function openAuditScreen<Name extends PlaceName>(state: Name, params?: Given<Name>) {
  startedAt = performance.now()
  return $stateLoader.go(state, params)
}

/** Logs how long the screen took to appear. Coming back to a screen is not measured. */
export function logRenderTime(screen: Screen, page: string, view?: string) {
  screen.onEntered(() => {
    if (startedAt === undefined) return
    note(SECTION, {
      renderTime: performance.now() - startedAt,
      view,
      page,
      mismatch: view === 'recountDesc' || view === 'audit' ? 'YES' : 'NO',
    })
    startedAt = undefined
  })
}
