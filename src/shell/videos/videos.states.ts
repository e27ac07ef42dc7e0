/*
 * Importing this registers the three video screens, which lead from the playlists to the videos of
 * one and on to the player. They share no state: each controller reads the ids from its parameters
 * and asks `VideosService` again. None of the screens is cached.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { VideosPlaylistSelectionController } from './videos-playlist-selection.controller'
import PlaylistSelectionPage from './videos-playlist-selection.vue'
import { VideosVideoPlayerController } from './videos-video-player.controller'
import VideoPlayerPage from './videos-video-player.vue'
import { VideosVideoSelectionController } from './videos-video-selection.controller'
import VideoSelectionPage from './videos-video-selection.vue'

routerHelper.configureStates([
  defineState('videos-playlist-selection', {
    cache: false,
    page: PlaylistSelectionPage,
    controller: VideosPlaylistSelectionController,
  }),
  defineState('videos-video-selection', {
    cache: false,
    page: VideoSelectionPage,
    controller: VideosVideoSelectionController,
  }),
  defineState('videos-video-player', {
    cache: false,
    page: VideoPlayerPage,
    controller: VideosVideoPlayerController,
  }),
])
