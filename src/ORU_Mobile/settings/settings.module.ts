/*
 * Names the three settings states that one lazy import brings in.
 */
import type { FeatureModule } from '../core/features'

export default {
  states: ['settings', 'about', 'languages'],
  load: () => import('./settings.states'),
} satisfies FeatureModule
