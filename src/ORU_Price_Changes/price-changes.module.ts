/*
 * Names the feature's states without importing their pages or controllers, which are fetched
 * through the dynamic import once load is called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'price-changes-departments',
    'price-changes-aisles',
    'price-changes-pre-work-tab',
    'price-changes-print-tab',
    'price-changes-financial-count',
    'price-changes-printer-setup',
    'price-changes-reprint',
    'price-changes-store-initiated-landing',
    'price-changes-store-initiated-creation',
    'price-changes-store-initiated-review',
    'price-changes-clearance-tool-activities',
  ],
  load: () => import('./price-changes.states'),
} satisfies FeatureModule
