/*
 * Declares the paths of the two screens and their types, and imports the states only when `load`
 * is called.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  longTermOutsDepts: '/longTermOutsDepts',
  longTermOutsMain: '/longTermOutsMain?deptNbr&numOuts',
} as const

export default { places, load: () => import('./long-term-outs.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'long-term-outs': typeof places
  }
}
