/*
 * Plays the videos of one playlist, beginning with the one that the screen's parameters name. An
 * unknown playlist gives an empty list and an unknown video no selection, so neither raises an
 * error.
 */
import { ref } from 'vue'
import { LoggingServices } from '@/back-end/operations/logging'
import { fiveDigits } from '@/back-end/transport/addresses'
import { appScope } from '@/core/app-scope'
import type { Screen } from '@/core/screens/screen'
import { settings } from '@/core/settings'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { VideosService, type Video } from './videos'

export function VideosVideoPlayerController(screen: Screen<'videos-video-player'>) {
  screen.header(() => ({ title: text('trainingVideos') }))

  const { playlistId = '', videoId = '' } = screen.params
  const videos = VideosService.getPlaylist(playlistId)?.videos ?? []
  const selected = ref(find(videoId))
  /**
   * Counts the videos that were started. The page builds a new player for each, so that the same video can start
   * again.
   */
  const played = ref(0)
  const showsDetails = ref(false)
  if (selected.value) logVideo(selected.value)

  function find(id: string) {
    return videos.find((video) => video.id === id)
  }

  function play(id: string) {
    selected.value = find(id)
    // Choosing the current video again leaves `selected` as it is, which triggers nothing in Vue.
    // Only this count changes then.
    played.value++
  }

  return { videos, selected, played, showsDetails, playerUrl, play }
}

/**
 * Account and player form the path, and the video's id goes into the query.
 */
const playerUrl = ({ accountId, domain, id }: Video) =>
  `${settings.videos.player}/${accountId}/${domain}/index.html?videoId=${id}`

/**
 * Whatever the call returns is dropped, so playing doesn't wait for the log. The site type is
 * compared without regard to case.
 */
function logVideo({ description }: Video) {
  const { userid, site, country, siteType } = user.getUser()
  LoggingServices.callLogService({
    appSection: 'Videos',
    application_name: 'ORU',
    version: appScope.appVersion,
    videoDescription: description,
    timestamp: new Date().toISOString(),
    userid,
    site: fiveDigits(site),
    country,
    site_type: siteType.toLowerCase() === 'store' ? 'KORVO' : 'CLUB',
    app_name: 'ORU',
  })
}
