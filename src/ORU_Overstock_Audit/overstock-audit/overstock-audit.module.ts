/*
 * Names the overstock audit states and imports the code that registers them only when `load` is
 * called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'overstockAuditMain',
    'overstockAuditResults',
    'overstockAuditCatResults',
    'overstockAuditItemView',
  ],
  load: () => import('./overstock-audit.states'),
} satisfies FeatureModule
