import type { TextFiles } from '../text'
import type { PlaceName } from './place'

/** What the app knows of a feature before it arrives. A feature says it in its file `<feature>.module.ts`. */
export interface FeatureModule {
  /** Its screens. */
  states: readonly PlaceName[]
  /** Fetches the states file, which registers the screens and hands over the texts. */
  load: () => Promise<{ texts?: TextFiles }>
  /** Once they have arrived. */
  texts?: TextFiles
}

const features = Object.values(
  import.meta.glob<FeatureModule>('/src/**/*.module.ts', { eager: true, import: 'default' }),
)

export const featureOf = (state: PlaceName) => features.find(({ states }) => states.includes(state))

/** Whether the app has this screen: a control that would lead nowhere is not shown. */
export const isBuilt = (state: PlaceName) => state === 'landingPage' || !!featureOf(state)
