import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { loadPlugins } from '@/core/device/load-plugins'
import { onDeviceReady } from '@/core/device/native'
import { canLaunch } from '@/core/device/other-apps'
import { scanner } from '@/core/device/scanner'
import { on } from '@/core/events'
import { text } from '@/core/text'
import { settings } from '@/core/settings'
import { SideNavigation } from '@/shared/side-navigation'
import { exitHalyard } from '@/shell/landing-page/start-up'
import { enterStore, opened } from './test-kit'

/**
 * Throws, yet records the call, so a test can show that the container was really tried.
 */
const refuse = vi.fn(() => {
  throw new Error('refused')
})

beforeEach(async () => {
  // Forgets the calls of earlier tests but keeps the implementation that throws.
  refuse.mockClear()
  await enterStore()
})
afterEach(() => vi.unstubAllGlobals())

test.each([
  ['the host container', { sendHALYARDevent: refuse }],
  ['the media plugin', { nativeContainer: { device: {}, media: { play: refuse } } }],
])('a refused scan is refused even if %s can’t play its sound', (_, device) => {
  for (const [name, value] of Object.entries(device)) vi.stubGlobal(name, value)
  // Scans are refused while the scanner is held. If the failing sound threw out of `scanReceived`,
  // the test would stop before `end` and fail.
  const end = scanner.hold()
  scanner.scanReceived('012345678905', 'LABEL-TYPE-UPCA')
  end()
  expect(refuse).toHaveBeenCalledOnce()
})

test('a scan arrives even if the soft keyboard can’t be closed', () => {
  vi.stubGlobal('hideKeyboard', refuse)
  const heard = vi.fn()
  const end = on('scanned', heard)
  scanner.scanReceived('012345678905', 'LABEL-TYPE-UPCA')
  end()
  // The twelve digits of the UPC-A label arrive without the last one, and they arrive once, after
  // the keyboard call has thrown.
  expect([refuse.mock.calls.length, heard.mock.calls]).toEqual([1, [['01234567890']]])
})

test('the SCAN button uses a scanner that the container has published itself', () => {
  const startScan = vi.fn()
  vi.stubGlobal('kvBarcodeScanner', { startScan })
  scanner.showCameraBarcodeScanner()
  expect(startScan).toHaveBeenCalledOnce()
})

test.each([
  ['has no app launcher', {}],
  ['has one that fails', { appLauncher: { canLaunch: refuse } }],
])('"Features" opens the app’s own screens if the device %s', async (_, nativeContainer) => {
  vi.stubGlobal('nativeContainer', nativeContainer)
  // Asks for the app outside this one, so arriving at the screen below shows the fallback at work.
  const target = { ...settings.siblingApps.featureSpace, target: '_system' as const }
  await SideNavigation.sideMenuAppSwap(target, text('fssTitle'))
  await opened('featureSpaceSales')
})

test('an app launcher that never answers counts as missing', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('nativeContainer', { appLauncher: { canLaunch: () => {} } })
  const answer = canLaunch('any')
  // The promise is taken before the time is moved, since its time limit has to be running by then.
  // The async variant also lets promise callbacks run in between.
  await vi.advanceTimersByTimeAsync(3000)
  vi.useRealTimers()
  expect(await answer).toBe(false)
})

test('a container that doesn’t keep its state may have fired its event before the app could hear it', () => {
  vi.useFakeTimers()
  vi.stubGlobal('nativeContainer', {})
  const run = vi.fn()
  onDeviceReady(run)
  vi.advanceTimersByTime(5000)
  // The event comes after the waiting time is over and must not run the callback a second time.
  document.dispatchEvent(new Event('deviceready'))
  vi.useRealTimers()
  expect(run).toHaveBeenCalledOnce()
})

test('a container that doesn’t say in time that its channel is ready gets the scanner, and each scan counts once', async () => {
  vi.useFakeTimers()
  // Collects the callbacks through which the container would deliver messages, one for each
  // connection.
  const channels: ((message: object) => void)[] = []
  const exec = (channel: (typeof channels)[0]) => channels.push(channel)
  vi.stubGlobal('nativeContainer', { exec, services: ['KVBarcodeScanner'], channelReady: false })
  const heard = vi.fn()
  document.addEventListener('scanned', heard)
  loadPlugins()
  expect(channels).toHaveLength(0)
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  // Tells every connection about the scan, so a scanner that was connected twice would be heard
  // twice.
  const scan = () => channels.forEach((tell) => tell({ event: 'scanned', scanData: { value: '1' } }))
  scan()
  expect(heard).toHaveBeenCalledTimes(1)
  // The late event must not add a second working connection. The count goes from 1 to 2 with the
  // next scan, where a double one would give 3.
  document.dispatchEvent(new Event('channelready'))
  scan()
  expect(heard).toHaveBeenCalledTimes(2)
  // The document outlives the test, and so would the listener.
  document.removeEventListener('scanned', heard)
})

test('"Exit" closes the app in the host container, even without web storage', async () => {
  const heard = vi.fn()
  vi.stubGlobal('sendHALYARDevent', heard)
  // Makes the mere reading of the property throw, as browsers do when storage is blocked.
  for (const kind of ['localStorage', 'sessionStorage'] as const)
    vi.spyOn(window, kind, 'get').mockImplementation(refuse)
  expect(await exitHalyard()).toBe(true)
  vi.restoreAllMocks()
  expect(heard).toHaveBeenCalledWith('click', 'exit', undefined)
})
