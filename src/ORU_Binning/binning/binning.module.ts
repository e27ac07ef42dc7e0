import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['binningEnterBin', 'binningMain', 'binListSearch', 'moveItemBinList'],
  load: () => import('./binning.states'),
} satisfies FeatureModule
