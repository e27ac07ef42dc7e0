import { featureOf } from './features'
import { loadFeature } from './load-feature'
import type { Given, PlaceName } from './place'
import { screens } from './screens'

/** Opens screens. A feature is loaded when one of its screens is first opened. */
export const $stateLoader = {
  /** Opens a screen. Resolves to false if that did not happen, for example because the associate chose to stay. */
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

  /** The scripts of a state. No screen uses this, so their table is only loaded on the first call. */
  async getPaths(state: PlaceName): Promise<string[]> {
    const { getPaths } = await import('./script-paths')
    return getPaths(state)
  },
}
