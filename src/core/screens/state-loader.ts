import { featureOf } from './features'
import { loadFeature } from './load-feature'
import type { Given, PlaceName } from './place'
import { screens } from './screens'

/** The way from screen to screen: a feature arrives when one of its screens is first opened. */
export const $stateLoader = {
  /** Tells whether the wish was carried out; most callers need not know. */
  go<Name extends PlaceName>(
    state: Name,
    params?: Given<Name>,
    options?: { reload?: boolean; startsTask?: boolean },
  ): Promise<boolean> {
    if (!featureOf(state)) {
      console.warn(
        'State not found in dynamic state loader. Attempting to change without invoking module load',
      )
    }
    return screens.go(state, params, { ...options, load: () => loadFeature(state) })
  },

  /** The scripts of a state. Their table arrives when it is first asked for, which no screen does. */
  async getPaths(state: PlaceName): Promise<string[]> {
    const { getPaths } = await import('./script-paths')
    return getPaths(state)
  },
}
