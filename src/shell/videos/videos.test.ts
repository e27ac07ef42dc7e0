/*
 * Checks which playlists a language gets and how flags hide videos. The mocked `text` returns its
 * key, so descriptions equal the names of the videos.
 */
import { expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { VideosService } from './videos'

/**
 * Vitest moves `vi.mock` above the imports, so the object that its factory uses has to be hoisted,
 * too.
 */
const language = vi.hoisted(() => ({ current: 'en' }))
vi.mock('@/core/text', () => ({ text: (key: string) => key, currentLanguage: () => language.current }))

const withFlags = (...names: string[]) =>
  appCache().add('AppConfig', { features: names.map((configName) => ({ configName, configValue: '' })) })

// "en-uk" is cut to "en". "es" and "ja" have no playlist and fall back to the English one.
test.each([
  ['fr', ['2']],
  ['en-uk', ['1']],
  ['es-cl', ['1']],
  ['ja', ['1']],
])('in %s, the playlists %j are listed', (current, ids) => {
  language.current = current
  expect(VideosService.getPlaylists().map(({ id }) => id)).toEqual(ids)
})

test('a store can switch two of the English videos off', () => {
  // Skips the four basic videos, which no flag hides.
  const fifthAndOn = () =>
    VideosService.getPlaylist('1')
      ?.videos.slice(4)
      .map(({ description }) => description)
  withFlags()
  expect(fifthAndOn()).toEqual(['uncappedBins', 'apparelTipsAndTricks'])
  withFlags('@UA-UNCAPPED-TRAINING-DISABLED')
  expect(fifthAndOn()).toEqual(['apparelTipsAndTricks'])
  withFlags('@UA-APPAREL-TIPSANDTRICKS-DISAB')
  expect(fifthAndOn()).toEqual(['uncappedBins'])
})
