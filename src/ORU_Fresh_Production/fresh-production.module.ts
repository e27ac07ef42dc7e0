import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'fresh-production-department-selection',
    'fresh-production-item-selection',
    'fresh-production-filter',
    'fresh-production-item-list-production',
    'fresh-production-item-production',
  ],
  load: () => import('./fresh-production.states'),
} satisfies FeatureModule
