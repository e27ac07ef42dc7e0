/*
 * Names the binning screens and puts off loading the code behind them until `load` is called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'binningEnterBin',
    'binningMain',
    'binListSearch',
    'moveItemBinList',
    'start-binning',
    'select-pallet',
    'multi-bin-select',
  ],
  load: () => import('./binning.states'),
} satisfies FeatureModule
