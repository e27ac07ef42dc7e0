import type { AnyPlace, FeatureModule, PlaceName } from './place'

const features = Object.values(
  import.meta.glob<FeatureModule>('/src/**/*.module.ts', { eager: true, import: 'default' }),
)

export const featureOf = (state: string) => features.find(({ places }) => state in places)

/** Checks a name that comes from outside, such as from a link. */
export const isScreen = (name: string): name is PlaceName => name === 'landingPage' || !!featureOf(name)

/** The address of a screen, and the names of the records that it is given besides. */
export function addressOf(state: PlaceName): { url: string; params: readonly string[] } {
  const place: AnyPlace = featureOf(state)?.places[state] ?? '/landingPage'
  return typeof place === 'string' ? { url: place, params: [] } : { url: place[0], params: place[1] }
}
