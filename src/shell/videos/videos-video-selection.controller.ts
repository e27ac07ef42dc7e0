/*
 * Lists the videos of one playlist, or none if its id is unknown. The player gets both ids,
 * because it looks the video up within its playlist.
 */
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { VideosService } from './videos'

export function VideosVideoSelectionController(screen: Screen<'videos-video-selection'>) {
  screen.header(() => ({ title: text('trainingVideos') }))

  const { playlistId = '' } = screen.params
  return {
    videos: VideosService.getPlaylist(playlistId)?.videos ?? [],
    open: (videoId: string) => $stateLoader.go('videos-video-player', { playlistId, videoId }),
  }
}
