/*
 * Names the feature's one state and imports its definition on demand.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['print-mod-label'],
  load: () => import('./mod-print.states'),
} satisfies FeatureModule
