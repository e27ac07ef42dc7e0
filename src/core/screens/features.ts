import type { AnyPlace, FeatureModule, PlaceName } from './place'

const features = Object.values(
  import.meta.glob<FeatureModule>('/src/**/*.module.ts', { eager: true, import: 'default' }),
)

export const featureOf = (state: string) => features.find(({ places }) => state in places)

/** For names that come from outside. */
export const isScreen = (name: string): name is PlaceName => name === 'landingPage' || !!featureOf(name)

/** The address of a screen, and the parameters that never stand in it. */
export function addressOf(state: PlaceName): { url: string; params: readonly string[] } {
  const place: AnyPlace = featureOf(state)?.places[state] ?? '/landingPage'
  return typeof place === 'string' ? { url: place, params: [] } : { url: place[0], params: place[1] }
}
