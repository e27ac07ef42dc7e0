import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['backroomToolStart', 'backroomToolMain'],
  load: () => import('./backroom-tool.states'),
} satisfies FeatureModule
