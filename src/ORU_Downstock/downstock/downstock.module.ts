/*
 * Names the downstock screens and imports their code when `load` is called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['downstockMain', 'downstockCategory', 'downstockPartOne', 'downstockPartTwo'],
  load: () => import('./downstock.states'),
} satisfies FeatureModule
