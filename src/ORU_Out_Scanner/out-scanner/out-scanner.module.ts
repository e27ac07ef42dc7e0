import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [],
  load: () => import('./out-scanner.states'),
} satisfies FeatureModule
