/*
 * Declares the fresh-audit route and its type; the screen's code is imported when `load` is
 * called.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  freshAuditCountReview: '/freshAuditCountReview',
} as const

export default { places, load: () => import('./fresh-audit.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'fresh-audit': typeof places
  }
}
