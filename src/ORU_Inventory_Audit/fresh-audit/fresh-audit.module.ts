/*
 * Names the fresh audit state and imports its definition on demand.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['freshAuditCountReview'],
  load: () => import('./fresh-audit.states'),
} satisfies FeatureModule
