/*
 * Names the fresh production screens, those for planning included, and defers their code.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'fresh-production-department-selection',
    'fresh-production-item-selection',
    'fresh-production-filter',
    'fresh-production-item-list-production',
    'fresh-production-item-production',
    'fresh-production-printer-setup',
    'fresh-production-planning-department-selection',
    'fresh-production-planning-item-selection',
    'fresh-production-planning-item-list-production',
    'fresh-production-planning-item-production',
  ],
  // A module is evaluated once however often it is imported, so a repeated `load` does not
  // register the states again.
  load: () => import('./fresh-production.states'),
} satisfies FeatureModule
