/*
 * Maps the names of the feature's screens to their paths, and imports the screens themselves only
 * when `load` is called. Merging `places` into the shared `Features` interface makes names and
 * paths known to the type checker.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  featureSpaceSales: '/feature-space-sales',
  'fss-feature-details-scan': '/feature-space-sales/feature-details/scan',
  'fss-feature-details': '/feature-space-sales/feature-details/details/item/:id',
  'fss-feature-plan-details': '/feature-space-sales/feature-details/details/:pid',
  'fss-feature-confirmation': '/feature-space-sales/feature-confirmation?retRoute',
  'fss-readytoset': '/feature-space-sales/readytoset',
  'fss-viewallfeatures': '/feature-space-sales/viewallfeatures',
} as const

export default { places, load: () => import('./feature-space-sales.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'feature-space-sales': typeof places
  }
}
