/*
 * Names the seven feature-space states, which share one lazy import, so opening any of them loads
 * the code of all.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'featureSpaceSales',
    'fss-feature-details-scan',
    'fss-feature-details',
    'fss-feature-plan-details',
    'fss-feature-confirmation',
    'fss-readytoset',
    'fss-viewallfeatures',
  ],
  load: () => import('./feature-space-sales.states'),
} satisfies FeatureModule
