/*
 * Names the feature's four screens and defers loading their states until `load` runs.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['managePalletSearch', 'managePallet', 'createPallet', 'combinePallet'],
  load: () => import('./manage-pallet.states'),
} satisfies FeatureModule
