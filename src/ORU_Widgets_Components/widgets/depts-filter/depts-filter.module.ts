/*
 * Names the feature's one state and imports its definition on demand.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['deptsFilter'],
  load: () => import('./depts-filter.states'),
} satisfies FeatureModule
