/*
 * Names the feature's screens and defers loading their states until `load` runs.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['longTermOutsDepts', 'longTermOutsMain'],
  load: () => import('./long-term-outs.states'),
} satisfies FeatureModule
