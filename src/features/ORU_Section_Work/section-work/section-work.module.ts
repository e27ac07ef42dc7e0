import { live, type FeatureModule } from '@/core/screens/place'
import type { OutNotScannedItem } from '../services/adapters/sectionWork-adapter.service'

const places = {
  sectionWorkDepts: '/sectionWorkDepts',
  sectionWorkCatg: '/sectionWorkCatg?deptNbrs&deptPicks&huntsCount&sectionID',
  sectionWorkScanAL: '/sectionWorkScanAL?section&aisleLoc',
  sectionWorkCheckMod: '/sectionWorkCheckMod?section&aisleLoc',
  sectionWorkTopStock: '/sectionWorkTopStock',
  sectionWorkStockShelf: '/sectionWorkStockShelf',
  sectionWorkItemsNotfit: '/sectionWorkItemsNotfit',
  sectionWorkReturnOverstock: '/sectionWorkReturnOverstock',
  sectionWorkScanOuts: '/sectionWorkScanOuts?section',
  sectionWorkOutsNotScanned: [
    '/sectionWorkOutsNotScanned?section&isBulk',
    live<{ outs: OutNotScannedItem[] }>('outs'),
  ],
} as const

export default { places, load: () => import('./section-work.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'section-work': typeof places
  }
}
