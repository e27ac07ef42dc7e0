/*
 * Pairs the feedback state's name with a lazy import of its screen.
 */
import type { FeatureModule } from '../core/features'

export default {
  states: ['sendFeedback'],
  load: () => import('./send-feedback.states'),
} satisfies FeatureModule
