/*
 * Declares the path and the live parameter of the department screen, and imports its state only
 * when `load` is called.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { FilterDept } from '../chosen-departments'

const places = {
  deptsFilter: ['/deptsFilter', live<{ deptsToFilter: readonly FilterDept[] }>('deptsToFilter')],
} as const

export default { places, load: () => import('./depts-filter.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'depts-filter': typeof places
  }
}
