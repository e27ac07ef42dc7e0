/*
 * Names the feature's screens and defers loading their states until `load` runs.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['managerApprovalsDepts', 'managerApprovalsMain'],
  load: () => import('./manager-approvals.states'),
} satisfies FeatureModule
