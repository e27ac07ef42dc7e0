/*
 * Checks which path each beep is played from: the native container's media plugin or the host
 * container's event.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { $audio } from './audio'
import type { NativeContainer } from './native'

const play = vi.fn()
const device = (platform: string) => ({ device: { platform }, media: { play } }) as unknown as NativeContainer

// `play` looks at both globals on each call, and a host container left behind would win over the
// media plugin.
afterEach(() => {
  delete window.nativeContainer
  delete (window as { sendHALYARDevent?: unknown }).sendHALYARDevent
})

it.each([
  ['Android', 'file:///android_asset/www/ORU_Mobile/audio/beep_notify.mp3'],
  ['iOS', 'ORU_Mobile/audio/beep_notify.mp3'],
])('plays from the package on %s', (platform, path) => {
  window.nativeContainer = device(platform)
  $audio.notify()
  expect(play.mock.lastCall![0]).toBe(path)
})

it('lets the host container play the sound', () => {
  const sendHALYARDevent = vi.fn()
  Object.assign(window, { sendHALYARDevent })
  // No native container is set here, so the name gets its `audio/` prefix.
  $audio.error()
  expect(sendHALYARDevent).toHaveBeenCalledWith(
    'click',
    'playSound',
    '/resources/ORU_Mobile/audio/beep_error.mp3',
  )
})
