import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: ['aisleLocZone', 'aisleLocAisle', 'aisleLocSection', 'aisleLocPrint'],
  load: () => import('./aisle-loc.states'),
} satisfies FeatureModule
