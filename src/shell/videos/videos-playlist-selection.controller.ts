/*
 * Lists the playlists for the associate's language and opens the chosen one. The list is taken
 * once, when the controller runs.
 */
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { VideosService } from './videos'

export function VideosPlaylistSelectionController(screen: Screen) {
  screen.header(() => ({ title: text('trainingVideos'), back: false }))

  return {
    playlists: VideosService.getPlaylists(),
    open: (playlistId: string) => $stateLoader.go('videos-video-selection', { playlistId }),
  }
}
