/*
 * Gives the feedback screen its address and imports its states only when `load` is called.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  sendFeedback: '/sendFeedback',
} as const

export default { places, load: () => import('./send-feedback.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'send-feedback': typeof places
  }
}
