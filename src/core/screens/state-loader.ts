import { $oruLoading } from '../overlays/loading'
import { addTexts } from '../text'
import { featureOf, type FeatureModule } from './features'
import type { Given, PlaceName } from './place'
import { screens } from './screens'

/** The way from screen to screen: a feature arrives when one of its screens is first opened. */
export const $stateLoader = {
  /** Tells whether the wish was carried out; most callers need not know. */
  go<Name extends PlaceName>(
    state: Name,
    params?: Given<Name>,
    options?: { reload?: boolean },
  ): Promise<boolean> {
    if (!featureOf(state)) {
      console.warn(
        'State not found in dynamic state loader. Attempting to change without invoking module load',
      )
    }
    return screens.go(state, params, { ...options, load: () => loadFeature(state) })
  },

  /** The scripts of a state. Their table arrives when it is first asked for. */
  async getPaths(state: PlaceName): Promise<string[]> {
    const { getPaths } = await import('./script-paths')
    return getPaths(state)
  },
}

const arrived = new Set<FeatureModule>()

/** Its screens and its texts, for which the associate waits once. Nothing to do for a state of the shell. */
export async function loadFeature(state: PlaceName) {
  const feature = featureOf(state)
  if (!feature || arrived.has(feature)) return
  await $oruLoading.during(load(feature))
  arrived.add(feature)
}

async function load(feature: FeatureModule) {
  const { texts } = await feature.load()
  if (texts) await addTexts(texts)
  feature.texts = texts
}
