/*
 * Declares the places of section work with their URLs, and loads the code behind them on demand.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { OutNotScannedItem } from '../services/adapters/sectionWork-adapter.service'
import type { SectionWorkSection } from './working-a-section/section'

/**
 * The section travels between the steps as a live object, not in the URL, so a plain link can't
 * open a step.
 */
interface Step {
  work: SectionWorkSection
}

const places = {
  sectionWorkDepts: '/sectionWorkDepts',
  sectionWorkCatg: '/sectionWorkCatg?deptNbrs&deptPicks&huntsCount&sectionID',
  sectionWorkScanAL: ['/sectionWorkScanAL?section&aisleLoc', live<Step>('work')],
  sectionWorkCheckMod: ['/sectionWorkCheckMod?section&aisleLoc', live<Step>('work')],
  sectionWorkTopStock: ['/sectionWorkTopStock', live<Step>('work')],
  sectionWorkStockShelf: ['/sectionWorkStockShelf', live<Step>('work')],
  sectionWorkItemsNotfit: ['/sectionWorkItemsNotfit', live<Step>('work')],
  sectionWorkReturnOverstock: ['/sectionWorkReturnOverstock', live<Step>('work')],
  sectionWorkScanOuts: ['/sectionWorkScanOuts?section', live<Step>('work')],
  sectionWorkOutsNotScanned: [
    '/sectionWorkOutsNotScanned?section&isBulk',
    live<Step & { outs: OutNotScannedItem[] }>('work', 'outs'),
  ],
} as const

/**
 * `satisfies` checks the shape but keeps the literal types of `places`, which the declaration
 * below relies on.
 */
export default { places, load: () => import('./section-work.states') } satisfies FeatureModule

/**
 * Declaration merging adds these places to the shared `Features` type.
 */
declare module '@/core/screens/place' {
  interface Features {
    'section-work': typeof places
  }
}
