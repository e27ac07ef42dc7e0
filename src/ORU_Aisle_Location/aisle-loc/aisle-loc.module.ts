/*
 * Names the feature's states up front, while the code behind them is imported only when `load` is
 * called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'aisleLocZone',
    'aisleLocAisle',
    'aisleLocSection',
    'aisleLocPrint',
    'aisleLocSetup',
    'aisleLocSetupAdd',
    'aisleLocScanMod',
    'aisleLocFlexItem',
    'aisleLocUnconfirmedMod',
  ],
  load: () => import('./aisle-loc.states'),
} satisfies FeatureModule
