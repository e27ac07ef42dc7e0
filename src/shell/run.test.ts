/*
 * Starts the whole app against a simulated back end, on devices that lack or refuse something, and
 * checks the text that the page ends up with. A test shapes the device with `put`, mostly through
 * `standalone` or `hostThat`, calls `start`, and then polls the page with `reads`. What a module
 * reads on import, such as the device's language, must be in place before `start`. Modules are
 * reset before each test, because the start-up keeps its state in module variables, and afterwards
 * the app is unmounted and the replaced properties are restored.
 */
import type { App } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { NativeContainer } from '@/core/device/native'
import type { HostUserInfo } from '@/core/user'

const associate = { userId: 'mlopez7', siteId: '1234', countryCode: 'US', domain: 'store', token: 'a' }
/**
 * Throws at the call itself instead of returning a rejected promise. It serves as a getter, a
 * plugin's method or a whole `exec`.
 */
const refuse = () => {
  throw new Error('refused')
}

type Exec = (action: string, success: (answer?: unknown) => void, failure: (reason: string) => void) => void

/**
 * Any other action gets neither success nor failure, so the app must not depend on such an answer.
 * Each answer is a new copy, which keeps `associate` unchanged between tests.
 */
const namesAssociate: Exec = (action, success) => action === 'getUser' && success({ ...associate })

/** The native container as the README describes it, without the parts that may be missing. */
const container = (exec = namesAssociate, more: object = {}): NativeContainer => ({
  // Puts the container's arguments into the order of `Exec` and drops the third, so a test can't
  // tell which service was called.
  exec: (success, failure, _, action) => exec(action, success, failure!),
  services: ['KVBarcodeScanner', 'KV-SSO'],
  channelReady: true,
  deviceReady: true,
  ...more,
})

/** What the tests have put on `window`, `navigator` and `screen`. */
let replaced: (() => void)[] = []

function put(target: object, name: string, property: PropertyDescriptor) {
  // Only an own property is found here. For an inherited one, such as `navigator.language`, there
  // is no former descriptor, and deleting the replacement uncovers the original again.
  const former = Object.getOwnPropertyDescriptor(target, name)
  Object.defineProperty(target, name, { ...property, configurable: true })
  replaced.push(() => {
    if (former) Object.defineProperty(target, name, former)
    else delete (target as Record<string, unknown>)[name]
  })
}

const standalone = (...how: Parameters<typeof container>) =>
  put(window, 'nativeContainer', { value: container(...how) })

beforeEach(() => {
  vi.resetModules()
  // `run` mounts the app in the first element and removes the second.
  document.body.innerHTML = '<div id="app"></div><div class="uncloak"></div>'
  document.elementsFromPoint ??= () => []
})

afterEach(() => {
  const app = document.querySelector<HTMLElement & { __vue_app__?: App }>('#app')
  // Vue keeps the mounted app on its root element. The property is missing if a test failed before
  // the mount.
  app!.__vue_app__?.unmount()
  // Goes backwards, so that a name which was put twice ends with its first descriptor, not with
  // the replacement in between.
  for (const restore of replaced.reverse()) restore()
  replaced = []
  // The app publishes names such as `scanner` itself, and `replaced` has no record of those.
  for (const name of ['scanner', 'kvSSO', 'kvBarcodeScanner', 'showKeyboard', 'hideKeyboard'] as const)
    delete window[name]
})

/** Starts the app anew, as a device does. */
async function start() {
  // Imported here rather than at the top, so that the modules are evaluated after the reset and on
  // the prepared device.
  const { simulatedBackEnd } = await import('../../simulator/in-process')
  const backEnd = simulatedBackEnd({ features: ['@UA-SF-TOOL'] })
  const { settings } = await import('@/core/settings')
  // Changes the same instance of the settings that `run` imports next.
  settings.developmentUser = ''
  const { run } = await import('./run')
  await run()
  return backEnd
}

/**
 * `run` resolves before the sign-in has ended, so the text is polled. Runs of white space count as
 * one space, which makes line breaks in a template irrelevant.
 */
const reads = (words: string | RegExp) =>
  vi.waitFor(() => expect(document.body.textContent!.replace(/\s+/g, ' ')).toMatch(words))

const hostThat = (answers: (event: string) => void) =>
  put(window, 'sendHALYARDevent', {
    value(_: string, event: string) {
      if (event === 'getUserInfo') {
        const place = { authParam_SiteId: '1234', authParam_Country: 'US', authParam_Format: 'store' }
        // The answer comes in a later task through the published function, after the call that
        // asked has returned.
        setTimeout(() => window.setUserDetails!({ USER_ID: 'mlopez7', USER_PASSWORD: 'x', ...place }))
      } else answers(event)
    },
  })

const lock = (lock: unknown) => {
  standalone()
  put(window.screen, 'orientation', { value: { lock } })
}

// None of these gaps may stop the start, so every row has to reach the same text.
test.each<[string, () => void]>([
  ['throws when the screen is to be locked', () => lock(refuse)],
  ['locks the screen without a promise', () => lock(() => {})],
  ['refuses to lock the screen', () => lock(() => Promise.reject(new Error('refused')))],
  [
    'doesn’t tell its language',
    () => {
      standalone()
      put(navigator, 'language', { value: undefined })
    },
  ],
  [
    'refuses web storage',
    () => {
      standalone()
      // Reading `window.localStorage` already throws, before any method of it is called.
      for (const kind of ['localStorage', 'sessionStorage']) put(window, kind, { get: refuse })
    },
  ],
  [
    'has reserved the names that the app publishes',
    () => {
      standalone()
      // A name that doesn't exist yet becomes read-only, as the descriptor sets no `writable`, so
      // a plain assignment in a module would throw.
      for (const name of ['scanner', 'appCache', 'showKeyboard']) put(window, name, { value: undefined })
    },
  ],
  [
    'has no scanner that listens',
    () =>
      standalone((action, ...answer) =>
        action === 'setMessageChannel' ? refuse() : namesAssociate(action, ...answer),
      ),
  ],
  [
    'has plugins without what they promise',
    () => standalone(namesAssociate, { codePush: {}, device: {}, media: {}, keyboard: {}, appLauncher: {} }),
  ],
  [
    'has plugins of its own',
    () => {
      // With no list of services and an `exec` that throws, only the plugin on `window` can name
      // the associate.
      standalone(refuse, { services: undefined })
      put(window, 'kvSSO', { value: { getUser: async () => ({ ...associate }) } })
      put(window, 'kvBarcodeScanner', { value: { getScannerList: refuse } })
    },
  ],
  [
    'has a plugin of its own, and no list of services',
    () => {
      standalone(refuse, { services: {} })
      put(window, 'kvSSO', { value: { getUser: async () => ({ ...associate }) } })
    },
  ],
  ['is a host container that refuses all but the associate', () => hostThat(refuse)],
])('the app starts on a device that %s', async (_, prepare) => {
  prepare()
  await start()
  await reads('Sales Floor Tool')
})

test('the associate is asked for when the channel is ready, and not before', async () => {
  // A question before the event would get the failure "too early".
  let isReady = false
  const exec: Exec = (action, success, failure) =>
    isReady ? namesAssociate(action, success, failure) : failure('too early')
  standalone(exec, { channelReady: false, deviceReady: false })
  await start()
  isReady = true
  document.dispatchEvent(new Event('channelready'))
  await reads('Sales Floor Tool')
})

test('a sign-on plugin that the container publishes with the last plugins is waited for', async () => {
  standalone(refuse, { services: [], deviceReady: false })
  await start()
  // The plugin must exist before the event is dispatched, since the event is what makes the app
  // look for it.
  put(window, 'kvSSO', { value: { getUser: async () => ({ ...associate }) } })
  document.dispatchEvent(new Event('deviceready'))
  await reads('Sales Floor Tool')
})

test('a host container that refuses the question may name the associate later', async () => {
  put(window, 'sendHALYARDevent', { value: refuse })
  await start()
  await reads('Nobody is signed in.')
  // The type doesn't allow numbers here, hence the cast. The sign-in has to cope with them all the
  // same.
  const numbers = { USER_ID: 7, authParam_SiteId: 1234 } as unknown as HostUserInfo
  void window.setUserDetails!({ ...numbers, USER_PASSWORD: 'x', authParam_Country: 'US' })
  await reads('Sales Floor Tool')
})

// The words tell two cases apart: either the means to ask for an associate is lacking, and is
// named, or the question was possible but brought no associate.
test.each<[string, () => void, string]>([
  ['a container', () => {}, 'It lacks window.nativeContainer.'],
  [
    'the function of its host container',
    () => put(navigator, 'userAgent', { value: 'Halyard' }),
    'It lacks window.sendHALYARDevent.',
  ],
  ['the sign-on plugin', () => standalone(refuse, { services: [] }), 'It lacks "KV-SSO"'],
  [
    'an answer of its host container',
    () => put(window, 'sendHALYARDevent', { value: refuse }),
    'Nobody is signed in.',
  ],
  ['an associate', () => standalone((_, success) => success({})), 'Nobody is signed in.'],
])('a device without %s is told so', async (_, prepare, words) => {
  prepare()
  await start()
  await reads(words)
})

test('if the device fails to name the associate, the next try may succeed', async () => {
  let isBusy = true
  standalone((action, success, failure) =>
    isBusy ? failure('busy') : namesAssociate(action, success, failure),
  )
  await start()
  await reads('Nobody is signed in.')
  expect(document.querySelector('.dialog')).toBeNull()
  // Has to come before the click, which makes the app ask the device again.
  isBusy = false
  const buttons = [...document.querySelectorAll('button')]
  buttons.find(({ textContent }) => textContent!.includes('Try Again'))!.click()
  await reads('Sales Floor Tool')
})
