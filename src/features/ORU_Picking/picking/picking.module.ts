/*
 * Maps each picking screen to its path and parameters and loads the states on demand. The merged
 * interface makes these places known to the type checker.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  pickingDepts: '/pickingDepts',
  pickingBins: '/pickingBins?deptNbr',
  pickingMainTallis: '/pickingMainTallis?sgln&sensitivityLevel',
  pickingMainKorvo: '/pickingMainKorvo?sgln&sensitivityLevel&pageTitle',
} as const

export default { places, load: () => import('./picking.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    picking: typeof places
  }
}
