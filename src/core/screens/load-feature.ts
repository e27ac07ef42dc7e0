import { $oruLoading } from '../overlays/loading'
import { addTexts, type TextFiles } from '../text'
import { featureOf } from './features'
import type { FeatureModule, PlaceName } from './place'

/** The features that have arrived, with their texts. */
const arrived = new Map<FeatureModule, TextFiles | undefined>()

/** A feature's screens and texts, for which the associate waits once. The landing page belongs to none. */
export async function loadFeature(state: PlaceName) {
  const feature = featureOf(state)
  if (feature && !arrived.has(feature)) await $oruLoading.during(load(feature))
}

export const textsOf = (state: PlaceName) => arrived.get(featureOf(state)!)

async function load(feature: FeatureModule) {
  const { texts } = await feature.load()
  if (texts) await addTexts(texts)
  arrived.set(feature, texts)
}
