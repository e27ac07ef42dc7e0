/*
 * Gives the three settings screens their addresses and imports the states of all three together on
 * demand.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  settings: '/settings',
  about: '/about',
  languages: '/languages',
} as const

export default { places, load: () => import('./settings.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    settings: typeof places
  }
}
