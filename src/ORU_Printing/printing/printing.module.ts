/*
 * Names the printing states and defers their code to a dynamic import.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['printer-setup', 'print-signs', 'batch-queue'],
  load: () => import('./printing.states'),
} satisfies FeatureModule
