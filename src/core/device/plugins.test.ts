/*
 * Runs the scanner and sign-on plugins against a fake container whose `exec` is a mock. The
 * plugins are loaded once, so the tests share their state, such as the last user seen. What the
 * plugins tell the page is collected in `heard`, and `tellPage` plays the part of the scanner.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { SsoUser } from './kv-sso'
import { loadPlugins } from './load-plugins'
import type { NativeContainer } from './native'

const exec = vi.fn<NativeContainer['exec']>()
const user: SsoUser = { userId: 'u1', siteId: '100', token: 'a', domain: 'STORE', countryCode: 'US' }
const heard: Event[] = []
for (const name of ['scanned', 'scannerListChanged', 'cameraScannerTimedOut', 'userChanged']) {
  document.addEventListener(name, (event) => heard.push(event))
}

// Must be set before `loadPlugins`, which reads `services`. As the channel is ready, the scanner
// is listened to at once; the watch for other users waits for "deviceready".
window.nativeContainer = {
  exec,
  services: ['KVBarcodeScanner', 'KV-SSO'],
  channelReady: true,
  deviceReady: false,
}
const { kvBarcodeScanner, kvSSO } = loadPlugins() as Required<ReturnType<typeof loadPlugins>>
/**
 * The success callback of `setMessageChannel`. It is taken here because `beforeEach` clears the
 * recorded calls.
 */
const tellPage = exec.mock.calls[0]![0]

beforeEach(() => {
  exec.mockReset()
  heard.length = 0
})

it('passes on the arguments of an operation, with and without callbacks', async () => {
  exec.mockImplementation((success) => success('done'))
  const success = vi.fn()
  const error = vi.fn()
  // Callbacks are taken off the arguments. Without them, `signOutUser` passes its one missing
  // argument on as undefined, while `startScan` passes an empty list.
  const calls: [() => Promise<unknown>, string, unknown[]][] = [
    [() => kvBarcodeScanner.setScanner('Imager'), 'setScanner', ['Imager']],
    [() => kvBarcodeScanner.setScanner(success, error, 'Imager'), 'setScanner', ['Imager']],
    [() => kvBarcodeScanner.startScan(), 'startScan', []],
    [() => kvSSO.signOutUser(success, error), 'signOutUser', []],
    [() => kvSSO.signOutUser(), 'signOutUser', [undefined]],
  ]
  for (const [call, action, args] of calls) {
    expect(await call()).toBe('done')
    expect(exec.mock.lastCall!.slice(3)).toEqual([action, args])
  }
  expect(success.mock.calls).toEqual([['done'], ['done']])

  exec.mockImplementation((_, failure) => failure!('no scanner'))
  await expect(kvBarcodeScanner.startScan(success, error)).rejects.toBe('no scanner')
  // The error callback is called and the promise rejects as well.
  expect(error).toHaveBeenCalledExactlyOnceWith('no scanner')
})

it('fires a document event for each message of the scanner', () => {
  const scanData = { value: '012345678905', type: 'LABEL-TYPE-UPCA' }
  // No message and an unknown event fire nothing, so only the third of these is heard.
  for (const message of [undefined, { event: 'other' }, { event: 'scanned', scanData }]) tellPage(message)
  tellPage({ event: 'scannerListChanged', scannerList: ['Imager'] })
  tellPage({ event: 'cameraScannerTimedOut' })
  expect(heard).toMatchObject([
    { type: 'scanned', value: '012345678905', barcode: scanData },
    { type: 'scannerListChanged', scannerList: ['Imager'] },
    { type: 'cameraScannerTimedOut' },
  ])
})

it('fires "userChanged" if another user is signed in when the app comes back to the front', async () => {
  let signedIn = user
  exec.mockImplementation((success) => success({ ...signedIn }))
  const resume = async () => {
    document.dispatchEvent(new Event('resume'))
    // Lets the promises behind `getUser` settle before the events are read.
    await new Promise((done) => setTimeout(done))
    return heard.splice(0).map((event) => (event as Event & { newUser: SsoUser }).newUser.changedFields)
  }
  // Nothing listens to "resume" before "deviceready" has been fired.
  expect(await resume()).toEqual([])
  document.dispatchEvent(new Event('deviceready'))

  const first = await kvSSO.getUser()
  // The first user is compared with an empty one. `subDomain` is missing in both, so it doesn't
  // count as changed.
  expect(first.changedFields).toEqual(['userId', 'siteId', 'token', 'domain', 'countryCode'])
  expect(await resume()).toEqual([])
  signedIn = { ...user, token: 'b' }
  expect(await resume()).toEqual([['token']])
  // Fields are compared strictly: the number 100 differs from the text '100'.
  signedIn = { ...signedIn, siteId: 100 }
  expect(await resume()).toEqual([['siteId']])
})
