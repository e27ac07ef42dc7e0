/*
 * Declares the one place of this feature and loads its state only when `load` is called.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  visualMerch: '/visualMerch',
} as const

export default { places, load: () => import('./visual-merchandising.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'visual-merchandising': typeof places
  }
}
