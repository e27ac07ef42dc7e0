/*
 * Names the states of section work up front, while the pages and controllers behind them are
 * imported only when `load` is called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'sectionWorkDepts',
    'sectionWorkCatg',
    'sectionWorkScanAL',
    'sectionWorkCheckMod',
    'sectionWorkTopStock',
    'sectionWorkStockShelf',
    'sectionWorkItemsNotfit',
    'sectionWorkReturnOverstock',
    'sectionWorkScanOuts',
    'sectionWorkOutsNotScanned',
  ],
  load: () => import('./section-work.states'),
} satisfies FeatureModule
