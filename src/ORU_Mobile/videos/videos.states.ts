/*
 * Describes the three video screens, which lead from playlists to a playlist's videos and on to
 * the player.
 */
import type { StateDefinition } from '../core/screens/screen'
import { VideosPlaylistSelectionController } from './videos-playlist-selection.controller'
import PlaylistSelectionPage from './videos-playlist-selection.vue'
import { VideosVideoPlayerController } from './videos-video-player.controller'
import VideoPlayerPage from './videos-video-player.vue'
import { VideosVideoSelectionController } from './videos-video-selection.controller'
import VideoSelectionPage from './videos-video-selection.vue'

/**
 * The selection screen takes `playlistId` from the query and the player takes `videoId` as well,
 * so the URL alone says what to show. A parameter must be declared here before a screen can be
 * opened with it, as the playlist screen does with `playlistId`.
 */
export const videosStates: StateDefinition[] = [
  {
    state: 'videos-playlist-selection',
    config: {
      url: '/videos-playlist-selection',
      cache: false,
      page: PlaylistSelectionPage,
      controller: VideosPlaylistSelectionController,
    },
  },
  {
    state: 'videos-video-selection',
    config: {
      url: '/videos-video-selection?playlistId',
      cache: false,
      page: VideoSelectionPage,
      controller: VideosVideoSelectionController,
    },
  },
  {
    state: 'videos-video-player',
    config: {
      url: '/videos-video-player?playlistId&videoId',
      cache: false,
      page: VideoPlayerPage,
      controller: VideosVideoPlayerController,
    },
  },
]
