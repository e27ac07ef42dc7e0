/*
 * Names the screens of the sales floor and puts off importing their definitions until load is
 * called, so that reading this list does not pull in the controllers and pages.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'main-sales-floor-tool',
    'sales-floor-tool',
    'sales-floor-tool.activities-dept-list',
    'activities',
    'multi-sku-counts',
    'activities-dept-item-list',
    'activities-bin-search',
    'edit-inventory',
    'edit-inventory-tallis-and-intl',
    'counts-on-demand-dept-list',
    'item-lookup',
    'sw-item-lookup',
    'items-in-xref',
    'create-local-70-type',
    'create-local-70-type-vendor',
    'manual-order-main',
    'vml-item-reprint',
  ],
  load: () => import('./sales-floor-tool.states'),
} satisfies FeatureModule
