/*
 * Gives the three video screens their addresses. The ids are query parameters, so an address tells
 * which playlist and video are meant.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  'videos-playlist-selection': '/videos-playlist-selection',
  'videos-video-selection': '/videos-video-selection?playlistId',
  'videos-video-player': '/videos-video-player?playlistId&videoId',
} as const

export default { places, load: () => import('./videos.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    videos: typeof places
  }
}
