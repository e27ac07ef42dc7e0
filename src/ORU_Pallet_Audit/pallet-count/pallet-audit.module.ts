/*
 * Names the pallet audit states and imports their registration only when `load` is called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['palletAuditCategory', 'palletCountLocation', 'palletCountPallets'],
  load: () => import('./pallet-audit.states'),
} satisfies FeatureModule
