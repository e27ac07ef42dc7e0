import { hasFlag } from '@/core/app-config'
import { settings } from '@/core/settings'
import { currentLanguage, text } from '@/core/text'

interface Card {
  description: string
  /** A date, such as "9/14/2017". */
  uploadTimestamp: string
  icon: string
}

/** A training video and its address on the video platform. */
export interface Video extends Card {
  id: string
  accountId: string
  /** The id of the player. */
  domain: string
  details: string
}

interface Playlist extends Card {
  id: string
  /** Only associates with this language see the playlist. */
  language: string
  videos: Video[]
}

const basics = [
  'accessingPriceChanges',
  'printerAndLabelSetUp',
  'activatingPriceChangesAndLabelChanges',
  'reprintAPriceChangeLabel',
] as const

const table = [
  {
    id: '1',
    language: 'en',
    uploadTimestamp: '9/14/2017',
    videos: [...basics, 'uncappedBins', 'apparelTipsAndTricks'],
  },
  { id: '2', language: 'fr', uploadTimestamp: '1/11/2019', videos: basics },
] as const

/** These flags hide a video. */
const switchedOffBy: Record<string, string> = {
  uncappedBins: '@UA-UNCAPPED-TRAINING-DISABLED',
  apparelTipsAndTricks: '@UA-APPAREL-TIPSANDTRICKS-DISAB',
}

const icon = 'itemLookup'

export const VideosService = {
  /** The playlists in the associate's language, or the English ones if there are none. */
  getPlaylists(): Playlist[] {
    const language = currentLanguage().split('-')[0]
    const all = playlists()
    const own = all.filter((playlist) => playlist.language === language)
    return own.length ? own : all.filter((playlist) => playlist.language === 'en')
  },

  getPlaylist: (id: string) => playlists().find((playlist) => playlist.id === id),
}

const playlists = (): Playlist[] =>
  table.map(({ id, language, uploadTimestamp, videos: names }) => {
    const { accountId, playerId, videos }: PlaylistSettings = settings.videos.playlists[id]
    return {
      id,
      language,
      uploadTimestamp,
      icon,
      description: text('priceChanges'),
      videos: names
        .filter((name) => !hasFlag(switchedOffBy[name] ?? ''))
        .map((name) => ({
          id: videos[name]!,
          accountId,
          domain: playerId,
          description: text(name),
          details: text(`${name}Detailed`),
          uploadTimestamp,
          icon,
        })),
    }
  })

interface PlaylistSettings {
  accountId: string
  playerId: string
  videos: Record<string, string>
}
