/*
 * Names the annual audit screens, from the precount to the reprint, and defers their code.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'startAnnualAudit',
    'annualSelectPrecount',
    'annualPrecountScanAisle',
    'annualPrecountScanItem',
    'annualAuditFixtures',
    'annualAuditAisleLoc',
    'annualAuditScanItem',
    'annualAuditReview',
    'annualAuditRecountEval',
    'annualAuditDepartment',
    'annualAuditCountAudit',
    'annualAuditLocation',
    'annualAuditNotCounted',
    'annualAuditEditDetails',
    'annualAuditInventoryPrep',
    'annualAuditInventoryPrepDetail',
    'annualAuditPrepStatus',
    'annualAuditReprintScan',
  ],
  // The import sits inside a function, so the screens are not requested when this list is read,
  // only when `load` is called.
  load: () => import('./annual-audit.states'),
} satisfies FeatureModule
