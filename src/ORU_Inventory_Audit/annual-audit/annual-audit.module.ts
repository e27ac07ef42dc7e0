import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['startAnnualAudit', 'annualAuditEditDetails'],
  load: () => import('./annual-audit.states'),
} satisfies FeatureModule
