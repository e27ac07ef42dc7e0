import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['auditingDepts', 'auditingBins', 'auditingMain'],
  load: () => import('./auditing.states'),
} satisfies FeatureModule
