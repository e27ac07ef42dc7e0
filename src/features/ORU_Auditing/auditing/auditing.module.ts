/*
 * Declares the addresses of the three auditing screens, and loads their pages and controllers only
 * when `load` is called.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  auditingDepts: '/auditingDepts',
  auditingBins: '/auditingBins?deptNbr',
  auditingMain: '/auditingMain?sgln',
} as const

export default { places, load: () => import('./auditing.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    auditing: typeof places
  }
}
