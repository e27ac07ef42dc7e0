import { $oruLoading } from '../overlays/loading'
import { addTexts } from '../text'
import { featureOf } from './features'
import type { FeatureModule, PlaceName } from './place'

const arrived = new Set<FeatureModule>()

/** A feature's screens and texts, for which the associate waits once. The landing page belongs to none. */
export async function loadFeature(state: PlaceName) {
  const feature = featureOf(state)
  if (feature && !arrived.has(feature)) await $oruLoading.during(load(feature))
}

async function load(feature: FeatureModule) {
  const { texts } = await feature.load()
  if (texts) await addTexts(texts)
  arrived.add(feature)
}
