import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['vesk-waste-entry-scan', 'vesk-waste-item-entry', 'vesk-markdown-zero'],
  load: () => import('./vesk.states'),
} satisfies FeatureModule
