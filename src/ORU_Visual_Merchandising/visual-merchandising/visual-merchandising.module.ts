/*
 * Names the feature's one state and imports its registration only when load is called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['visualMerch'],
  load: () => import('./visual-merchandising.states'),
} satisfies FeatureModule
