/*
 * Names the picking states and imports their registration only when `load` is called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['pickingDepts', 'pickingBins', 'pickingMainTallis', 'pickingMainKorvo'],
  load: () => import('./picking.states'),
} satisfies FeatureModule
