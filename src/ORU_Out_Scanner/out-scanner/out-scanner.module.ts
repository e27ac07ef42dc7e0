/*
 * Names the two out-scanner states that one lazy import brings in.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['outScannerMain', 'outScannerReport'],
  load: () => import('./out-scanner.states'),
} satisfies FeatureModule
