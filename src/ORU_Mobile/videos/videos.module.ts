/*
 * Names the three video states that one lazy import brings in.
 */
import type { FeatureModule } from '../core/features'

export default {
  states: ['videos-playlist-selection', 'videos-video-selection', 'videos-video-player'],
  load: () => import('./videos.states'),
} satisfies FeatureModule
