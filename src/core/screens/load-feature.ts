import { $oruLoading } from '../overlays/loading'
import { loadPart } from '../load-part'
import { addTexts } from '../text'
import { featureOf } from './features'
import type { FeatureModule, PlaceName } from './place'

const arrived = new Set<FeatureModule>()

/** Loads the feature of a screen, with its texts, if that has not been done yet. The landing page has no feature. */
export async function loadFeature(state: PlaceName) {
  const feature = featureOf(state)
  if (feature && !arrived.has(feature)) await $oruLoading.during(loadPart(() => load(feature)))
}

async function load(feature: FeatureModule) {
  const { texts } = await feature.load()
  if (texts) await addTexts(texts)
  arrived.add(feature)
}
