import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'price-changes-departments',
    'price-changes-aisles',
    'price-changes-pre-work-tab',
    'price-changes-print-tab',
    'price-changes-printer-setup',
    'price-changes-reprint',
  ],
  load: () => import('./price-changes.states'),
} satisfies FeatureModule
