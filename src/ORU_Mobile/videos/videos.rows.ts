/*
 * Plain data that maps the three video states to their controllers and to the one service they
 * share.
 */
import type { FeatureRows } from '../core/app-module.constant'

/**
 * All three rows hold this same array, so changing it in place would change every row.
 */
const services = ['VideosService']

export default {
  module: 'oru.videos',
  states: {
    'videos-playlist-selection': {
      controller: 'ORU_Mobile/videos/videos-playlist-selection.controller',
      services,
      widgets: [],
    },
    'videos-video-selection': {
      controller: 'ORU_Mobile/videos/videos-video-selection.controller',
      services,
      widgets: [],
    },
    'videos-video-player': {
      controller: 'ORU_Mobile/videos/videos-video-player.controller',
      services,
      widgets: [],
    },
  },
  servicePaths: { VideosService: ['ORU_Mobile/services/videos.service'] },
} satisfies FeatureRows
