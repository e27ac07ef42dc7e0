/*
 * Lists the training playlists and opens the chosen one.
 */
import type { Screen } from '../core/screens/screen'
import { $stateLoader } from '../core/state-loader.service'
import { text } from '../core/text'
import { VideosService } from '../services/videos.service'

export function VideosPlaylistSelectionController(screen: Screen) {
  screen.header(() => ({ title: text('trainingVideos'), back: false }))

  return {
    playlists: VideosService.getPlaylists(),
    // The id travels as a state parameter, which the target's URL declares as `?playlistId`.
    open: (playlistId: string) => $stateLoader.go('videos-video-selection', { playlistId }),
  }
}
