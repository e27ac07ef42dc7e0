/*
 * Declares the addresses of the downstock screens and their parameter types, and loads the screens
 * themselves on demand. Both steps also take the section as a live object, because their address
 * carries just its numbers.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { DownstockSection } from '../services/adapters/downstock-adapter.service'

const places = {
  downstockMain: '/downstock',
  downstockCategory: '/downstock/category?deptNbr&reloadDept',
  downstockPartOne: [
    '/downstock/part-one?deptNbr&categoryNbr&sectionNbr',
    live<{ section: DownstockSection }>('section'),
  ],
  downstockPartTwo: [
    '/downstock/part-two?deptNbr&categoryNbr&sectionNbr',
    live<{ section: DownstockSection }>('section'),
  ],
} as const

export default { places, load: () => import('./downstock.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    downstock: typeof places
  }
}
