/*
 * Tests the start-up through the screens an associate sees, with a simulated back end and a mocked
 * sign-on of the device. A typical test enters a store with start(), waits for the menu with
 * started(), then changes what the back end or the device answers and lets announce() report an
 * associate. Replies that fail, stay away or are held back bring the app into the states between
 * two associates. The app cache, the user, the screens and the back end are shared, so a test must
 * not rely on what an earlier one has left there.
 */
import { nextTick } from 'vue'
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { fireDocumentEvent } from '@/core/device/native'
import { broadcast, on } from '@/core/events'
import { topLayer } from '@/core/overlays/layers'
import { $oruLoading, cancelPendingServiceCalls } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { addTexts, currentLanguage } from '@/core/text'
import { user } from '@/core/user'
import { noAudit, rememberInventory } from '@/shared/annual-inventory'
import type { EditInventoryController } from '@/features/ORU_Sales_Floor_Tool/sales-floor-tool/edit-inventory.controller'
import {
  addScreen,
  answer,
  backEnd,
  enterStore,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import { sideMenu } from '../layout/layout.controller'
import type { SendFeedbackController } from '../send-feedback/send-feedback.controller'
import type { LanguagesController } from '../settings/languages.controller'
import { navigateToState } from './deep-links'
import { startUp } from './start-up'
import './landing-page.states'

/**
 * The two associates differ only in their userId, so a check of the userId tells which of them is
 * in. A new token for the same associate is written as maria with another token.
 */
const maria = { userId: 'mlopez7', siteId: '1234', countryCode: 'US', domain: 'store', token: 'a' }
const tom = { ...maria, userId: 'tnguyen' }
const sso = { getUser: vi.fn(), signOutUser: vi.fn() }

beforeAll(() => {
  // Listening begins once for all tests. They change only the answers of sso, which stays the same
  // object.
  Object.assign(window, { kvSSO: sso })
  startUp.listen()
})

beforeEach(() => {
  sso.getUser.mockResolvedValue(maria)
  // The reset also drops one-time answers that a test has queued but not used. By default a
  // sign-out succeeds at once.
  sso.signOutUser.mockReset().mockImplementation((success: () => void) => success())
})

/** Enters a store. The landing page then begins the start-up by itself. */
function start(changes = {}) {
  // Without this mark the landing page starts anew, even if an earlier test has already finished a
  // start-up.
  appCache().remove('started')
  return enterStore(changes)
}

/** The device reports a new associate. */
async function announce(newUser: object) {
  // The device's answer changes before the event is fired, so the event and a question to the
  // device name the same associate.
  sso.getUser.mockResolvedValue(newUser)
  fireDocumentEvent('userChanged', { newUser })
  await nextTick()
}

async function started() {
  // A filled side menu counts as the sign of a finished start-up, so this returns almost at once
  // if the menu is already filled. The extra tick lets Vue bring the page up to date before a test
  // reads it.
  await vi.waitFor(() => expect(sideMenu.menus).not.toEqual([]))
  await nextTick()
}

/** Another app opens a link to this screen. */
function follow(navToState: PlaceName) {
  // The link reader decodes each value of the query and parses it as JSON, so the data has to be
  // sent in that form.
  const data = { parentAppName: 'Orders', parentAppData: { navToState } }
  navigateToState(`inventory://?dataFromParentApp=${encodeURIComponent(JSON.stringify(data))}`)
}

/** A promise that stays pending until the test calls `end`. */
function pending() {
  // A promise runs its callback while it is being created, so `end` is set before this function
  // returns.
  let end!: () => void
  const slow = new Promise<void>((resolve) => (end = resolve))
  return { slow, end }
}

const tiles = () => [...document.querySelectorAll('.tile')].map((tile) => tile.textContent!.trim())

/**
 * Leaves an unsaved quantity on the screen. The count may not be there when the screen opens, so
 * its locations are awaited before the number is set.
 */
async function count() {
  await start()
  await started()
  const screen = await open<typeof EditInventoryController>('edit-inventory', { upc: '07013010515' })
  await vi.waitFor(() => expect(screen.count?.locations).toBeDefined())
  screen.count!.salesFloorQty = 22
}

test('tiles and menu show the features of the store', async () => {
  await start({ features: ['@UA-SF-TOOL', '@UA-SF-CNT'] })
  await started()
  // The feature for counts gives no tile. It shows up only in the menu, which is checked below.
  expect(tiles()).toEqual(['Sales Floor Tool'])
  await tap('Sales Floor Tool')
  await opened('main-sales-floor-tool')
  await tap('Menu')
  const menu = document.querySelector('nav')!.textContent
  expect(menu).toMatch(/mlopez7\s*Store 1234 \| US/)
  // Only white space may stand between the names, and nothing may follow "Exit", so an unexpected
  // entry makes this fail.
  expect(menu).toMatch(/Sales Floor Tool\s*Home\s*Counts\s*Feedback\s*Settings\s*Exit$/)
})

test('the tile of the annual inventory comes and goes with later visits, as its state becomes known', async () => {
  // The promise is kept and awaited later, so that the token and the failure can be set while the
  // start is still under way.
  const starting = start({
    features: ['@UA-SF-TOOL', '@UA-INV-AUD'],
    audits: [{ id: '1', status: 'INPROGRESS' }],
  })
  backEnd.store.associates[0]!.token = maria.token
  // The failed request makes learnOfInventory remember unknownStatus, in which the store is not in
  // an inventory. The start goes on without the tile, and a later visit to the landing page learns
  // the real state.
  backEnd.spoilNext({ status: 500 }, '&site=1234')
  await starting
  await started()
  expect(tiles()).toEqual(['Sales Floor Tool'])
  await tap('Sales Floor Tool')
  await opened('main-sales-floor-tool')
  await screens.back()
  await vi.waitFor(() => expect(tiles()).toEqual(['Sales Floor Tool', 'Annual Inventory']))
  // The remembered state changes while the landing page is in front. The tile has to be gone after
  // the next visit.
  rememberInventory(noAudit)
  await tap('Sales Floor Tool')
  await opened('main-sales-floor-tool')
  await screens.back()
  await vi.waitFor(() => expect(tiles()).toEqual(['Sales Floor Tool']))
})

test('a device that can’t reach the store’s server is a personal device', async () => {
  const starting = start({ features: ['@UA-SF-TOOL', '@UA-VIS-MER', '@UA-BYOD-SF-TOOL'] })
  backEnd.spoilNext({ status: 500 }, '/AppConfigService')
  await starting
  await reads('BYOD device detected.')
  await started()
  expect(tiles()).toEqual(['Sales Floor Tool'])
})

test.each([
  ['any configuration', ['/AppConfigService', '/appConfigService']],
  ['features for a personal device, which it is taken for,', ['/AppConfigService']],
])('without %s the app can’t be used, until a new try succeeds', async (_, unanswered) => {
  await start({ features: ['@UA-SF-TOOL'] })
  await started()
  // Each failure is used up by one matching request, so the new try after "OK" gets proper
  // replies.
  for (const operation of unanswered) backEnd.spoilNext({ status: 500 }, operation)
  await announce(tom)
  expect(await answer('OK')).toBe('Error')
  await started()
})

test('without a connection, the landing page says so and offers a new try', async () => {
  // The back end would answer. Only the browser's report of being offline makes this start fail,
  // and mockRestore below brings the connection back.
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await start()
  await reads('No connection')
  expect(textInSight()).not.toMatch('Field Support')
  onLine.mockRestore()
  await tap('Try Again')
  await started()
  // A missing connection must not be mistaken for a store server that can't be reached, which
  // would make this a personal device.
  expect(appScope.isBYOD).toBe(false)
})

test('the clock-in message comes again if it was closed without an answer, also after a cancelled check', async () => {
  // Only intervals are faked. The clock-in check is due after 300,000 ms, so check() triggers it
  // at will, while timeouts go on in real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const check = () => vi.advanceTimersByTime(300_000)
  const isTold = () => textInSight().includes('Clock in to continue')
  await start()
  await started()
  backEnd.store.clockStatus = 2
  // The loop goes over the characters of the string, so its body runs five times.
  for (const _ of 'twice') {
    check()
    await vi.waitFor(() => expect(isTold()).toBe(true))
    // The back key closes the message without an answer. Nobody is signed out, so a later check
    // has to show the message again.
    broadcast('backKeyPressedModal')
    await vi.waitFor(() => expect(isTold()).toBe(false))
    // The next check gets no reply and is cancelled. It must not keep the check of the following
    // round from running.
    backEnd.spoilNext('silence', '&DebugLevel=0')
    const asked = backEnd.requests.length
    check()
    // The request has to be on its way before it is cancelled. Otherwise there would be nothing to
    // cancel.
    await vi.waitFor(() => expect(backEnd.requests.length).toBeGreaterThan(asked))
    cancelPendingServiceCalls(true)
  }
  vi.useRealTimers()
})

test('the clock-in is checked again at once if the host container refuses to close the app', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await start()
  await started()
  // A host container that throws leaves the app open, with an associate who still has to clock in.
  const refuse = () => {
    throw new Error('refused')
  }
  vi.stubGlobal('sendHALYARDevent', refuse)
  backEnd.store.clockStatus = 2
  vi.advanceTimersByTime(300_000)
  await reads('Clock in to continue')
  // The list is emptied so that the request found below must have come after the answer. No
  // further 300,000 ms pass, so the interval can't have caused it.
  backEnd.requests.length = 0
  await answer('OK')
  await vi.waitFor(() =>
    expect(backEnd.requests.map(({ url }) => url)).toContainEqual(expect.stringMatching(/DebugLevel=0$/)),
  )
  await reads('Clock in to continue')
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

test('the clock-in message doesn’t cover the question about unsaved work', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await count()
  backEnd.store.clockStatus = 2
  for (const _ of 'twice') {
    vi.advanceTimersByTime(300_000)
    await reads('Clock in to continue')
    await answer('OK')
  }
  // After the last "OK" the question about the unsaved count has to be in sight, with no clock-in
  // message over it.
  await vi.waitFor(() => expect(textInSight()).not.toContain('Clock in to continue'))
  // Closing the question means that the associate stays. The clock-in is then checked again
  // without waiting for the interval, and the message returns.
  broadcast('backKeyPressedModal')
  await reads('Clock in to continue')
  await answer('OK')
  await reads('Unsaved Changes')
  // From now on the associate is clocked in. Closing the question again still causes a check, but
  // it finds nothing to tell, so no layer remains.
  backEnd.store.clockStatus = 1
  backEnd.requests.length = 0
  broadcast('backKeyPressedModal')
  await vi.waitFor(() =>
    expect(backEnd.requests.map(({ url }) => url)).toContainEqual(expect.stringMatching(/DebugLevel=0$/)),
  )
  expect(topLayer()).toBeUndefined()
  vi.useRealTimers()
})

test('binning that is under way is finished when the associate leaves to clock in, without a question', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await start()
  await started()
  await open('binningEnterBin')
  broadcast('scanned', 'B001001003')
  await opened('binningMain')
  broadcast('scanned', '01234567890')
  await reads('Rolled Oats')
  // The reply is held back until reply() is called, so the clock-in message is answered while the
  // binning is still under way.
  const reply = backEnd.hold('binItem')
  await tap('Finalize')
  backEnd.store.clockStatus = 2
  vi.advanceTimersByTime(300_000)
  await reads('Clock in to continue')
  await answer('OK')
  reply()
  await vi.waitFor(() => expect(sso.signOutUser).toHaveBeenCalled())
  // Waiting for the binning must not send it a second time.
  expect(backEnd.sent('binItem')).toHaveLength(1)
  vi.useRealTimers()
})

test('if the configuration fails after a new token, the associate can work on, and the landing page tries again', async () => {
  await count()
  appScope.isBYOD = true
  backEnd.requests.length = 0
  // Both operations fail, so the start-up for the new token gets no configuration from either of
  // them.
  for (const call of ['/AppConfigService', '/appConfigService']) backEnd.spoilNext({ status: 500 }, call)
  const asked = (times: number) =>
    vi.waitFor(() => expect(backEnd.sent('AppConfigService')).toHaveLength(times))
  await announce({ ...maria, token: 'b' })
  await asked(1)
  expect(appScope.isBYOD).toBe(true)
  // The missing mark is what makes the landing page start again at its next visit.
  await vi.waitFor(() => expect(appCache().has('started')).toBe(false))
  // The associate still has a screen to work on, so the failure shows no message there. The kind
  // of device and the job code stay as they were.
  expect([topLayer(), appScope.isBYOD]).toEqual([undefined, true])
  expect(user.getUser().jobCode).toEqual([{ userType: 'MANAGER' }])
  // "No" gives up the count, so going back succeeds. The landing page then asks for the
  // configuration a second time.
  const leaving = screens.back()
  expect(await answer('No')).toBe('Unsaved Changes')
  expect(await leaving).toBe(true)
  await asked(2)
  await vi.waitFor(() => expect(appCache().has('started')).toBe(true))
})

test('messages for one associate close when the next one signs in', async () => {
  await start({ clockStatus: 2 })
  await reads('Clock in to continue')
  // The next associate counts as clocked in, so a message that is still in sight could only be
  // meant for the first one.
  backEnd.store.clockStatus = 1
  await announce(tom)
  await started()
  expect(textInSight()).not.toContain('Clock in')
})

describe('an unsaved count', () => {
  beforeEach(count)

  test('is gone when the host container names another associate unasked', async () => {
    vi.stubGlobal('sendHALYARDevent', vi.fn())
    const { site, country } = user.getUser()
    const place = { authParam_SiteId: site, authParam_Country: country, authParam_Format: 'store' }
    // Here the new associate comes from the host container and not from "Exit". Nobody is left to
    // answer for the count, so it is dropped without a question.
    await user.setUserDetails({ USER_ID: 'tnguyen', USER_PASSWORD: 'password of tnguyen', ...place })
    await opened('landingPage')
    await vi.waitFor(() => expect(sideMenu.user?.userid).toBe('tnguyen'))
    await started()
    vi.unstubAllGlobals()
  })

  test('makes "Exit" ask, like every other way out', async () => {
    // The device names the next associate only once it has signed out the first, so tom can't
    // appear before the question is answered.
    sso.signOutUser.mockImplementation((success: () => void) => {
      sso.getUser.mockResolvedValue(tom)
      success()
    })
    // Some screens remove this mark, so that the landing page starts anew.
    appCache().add('started', false)
    await tap('Menu')
    await tap('Exit')
    expect(sso.signOutUser).not.toHaveBeenCalled()
    expect(await answer('No')).toBe('Unsaved Changes')
    await vi.waitFor(() => expect(user.getUser().userid).toBe('tnguyen'))
    await started()
  })

  test('doesn’t hold up the next associate, even if its question is still open', async () => {
    await tap('Menu')
    await tap('Exit')
    // The question has to be in sight before the next associate is announced. Otherwise the test
    // would miss the case of an open question.
    await vi.waitFor(() => expect(topLayer()?.isSeen).toBe(true))
    await announce(tom)
    await opened('landingPage')
    await started()
    expect(topLayer()).toBeUndefined()
    // The first associate is already gone. A sign-out now would hit the one who has just come.
    expect(sso.signOutUser).not.toHaveBeenCalled()
  })
})

test('a cancelled start says so, keeps the kind of device, and can be tried again', async () => {
  await start()
  await started()
  // The replies are chosen by operation, because the usage log may send requests, too.
  for (const call of ['/AppConfigService', '&DebugLevel=0']) backEnd.spoilNext('silence', call)
  backEnd.requests.length = 0
  // Set by hand to show that cancelling leaves it alone. A request that fails, unlike a cancelled
  // one, would make this a personal device.
  appScope.isBYOD = false
  await announce(tom)
  await vi.waitFor(() => expect(backEnd.sent('AppConfigService')).toHaveLength(1))
  await tap('Cancel')
  await reads('Loading was canceled.')
  expect([appScope.isBYOD, tiles()]).toEqual([false, []])
  await tap('Try Again')
  await started()
  expect(textInSight()).not.toContain('canceled')
})

test('a start can be cancelled and tried again if the device doesn’t name the associate', async () => {
  // This promise never settles, but it is used for one call only. The new try gets the usual
  // answer and names maria.
  sso.getUser.mockReturnValueOnce(new Promise(() => {}))
  await start()
  await tap('Cancel')
  await reads('Loading was canceled.')
  await tap('Try Again')
  await started()
})

test('an associate keeps their language after a new token, and the next one gets the store’s language', async () => {
  await start()
  await started()
  const languages = await open<typeof LanguagesController>('languages')
  languages.chosen = 'es'
  await languages.save()
  expect(user.getUser()).toMatchObject({ language: '102', languageCode: 'es' })
  const renewed = vi.fn()
  // The event tells when the renewal is over. on() returns the function that ends the listening,
  // which is called right after that.
  const end = on('appLoaded', renewed)
  // The device sends the language 101 along with the new token. The associate's own choice, 102,
  // has to win.
  await announce({ ...maria, token: 'b', language: '101' })
  await vi.waitFor(() => expect(renewed).toHaveBeenCalled())
  end()
  expect(currentLanguage()).toBe('es')
  expect(user.getUser()).toMatchObject({ token: 'b', language: '102', languageCode: 'es' })

  await announce(tom)
  await started()
  // The choice belonged to the associate before. For tom the language comes from the store's
  // configuration again: 101, which is 'en'.
  expect([currentLanguage(), user.getUser().language]).toEqual(['en', '101'])
})

test('a refused sign-out is reported and the tiles stay; after a sign-out without a successor, the page says so', async () => {
  await start()
  await started()
  // Only this sign-out is refused. The next one succeeds, as set before each test.
  sso.signOutUser.mockImplementationOnce((_, error: () => void) => error())
  await tap('Menu')
  await tap('Exit')
  await vi.waitFor(() => expect(told()).toBe('You could not be signed out.'))
  await started()

  // The device now names no userId, so the second sign-out leaves nobody in, and the tiles have to
  // go.
  sso.getUser.mockResolvedValue({ token: '' })
  await tap('Menu')
  await tap('Exit')
  await reads('Nobody is signed in.')
  expect(tiles()).toEqual([])
  sso.getUser.mockResolvedValue(tom)
  await tap('Try Again')
  await started()
})

test('an associate who doesn’t leave a count keeps its language, too', async () => {
  await count()
  const languages = await open<typeof LanguagesController>('languages')
  languages.chosen = 'es'
  // Not awaited, because saving stops at the question about the count. The back key closes that
  // question, which means staying, so neither the language nor the screen may change.
  const saved = languages.save()
  await reads('Unsaved Changes')
  broadcast('backKeyPressedModal')
  await saved
  expect([screens.front!.state, currentLanguage(), user.getUser().language]).toEqual([
    'languages',
    'en',
    '101',
  ])
  // This time "No" gives up the count, so the language moves from 'en' and 101 to 'es' and 102.
  void languages.save()
  await answer('No')
  await opened('landingPage')
  await vi.waitFor(() => expect([currentLanguage(), user.getUser().language]).toEqual(['es', '102']))
})

test('a language isn’t chosen if its texts can’t be loaded', async () => {
  await start()
  await started()
  const languages = ['en', 'en-uk', 'es', 'es-cl', 'fr', 'zh']
  const texts = languages.map((language) => [`./locale-${language}.json`, async () => ({ default: {} })])
  // The other languages load without trouble, so a failure can come only from the Japanese texts.
  await addTexts({
    ...Object.fromEntries(texts),
    './locale-ja.json': () => Promise.reject(new Error('no network')),
  })
  const screen = await open<typeof LanguagesController>('languages')
  // Noted before the attempt. The text language and the number kept for the user have to stay in
  // step, so neither may change when loading fails.
  const { language } = user.getUser()
  screen.chosen = 'ja'
  await screen.save()
  expect(told()).toBe('Failed to load. Please try again.')
  expect([currentLanguage(), user.getUser().language]).toEqual(['en', language])
})

test('if the texts of the store’s language are lost at sign-in, the next visit of the landing page fetches them', async () => {
  await start()
  await started()
  const languages = ['en', 'en-uk', 'es', 'es-cl', 'ja', 'zh']
  const texts = languages.map((language) => [`./locale-${language}.json`, async () => ({ default: {} })])
  // The first load of the French texts fails and later ones succeed. At sign-in speakTheLanguage
  // therefore notes them as missing.
  const french = vi.fn(async () => ({ default: {} })).mockRejectedValueOnce(new Error('no network'))
  await addTexts({ ...Object.fromEntries(texts), './locale-fr.json': french })
  // The code 103 belongs to French, as the tile in that language shows further down.
  backEnd.store.language = '103'
  await announce(tom)
  await started()
  // Missing texts don't stop the start-up. The tiles are there, still in English.
  expect(tiles()).toContain('Sales Floor Tool')
  await open('settings')
  await screens.back()
  await vi.waitFor(() => expect(tiles()).toContain('Prélèvement'))

  // The associate's own choice counts more.
  const screen = await open<typeof LanguagesController>('languages')
  screen.chosen = 'en'
  await screen.save()
  // From here on, a call of this loader would mean that the store's language overrules the
  // associate. missingLanguage compares the noted code 103 with the user's language, which is now
  // that of English, and so names nothing to fetch.
  french.mockClear()
  await open('settings')
  await screens.back()
  await new Promise((resolve) => setTimeout(resolve))
  expect(french).not.toHaveBeenCalled()
})

test('a slow change of language doesn’t close the screen that the associate has opened since', async () => {
  await start()
  await started()
  const languages = await open<typeof LanguagesController>('languages')
  languages.chosen = 'fr'
  // Not awaited, so that the settings open while the texts are still loading.
  const saved = languages.save()
  await open('settings')
  await saved
  // Saving still takes effect, but it may close only its own screen and not the one opened since.
  await opened('settings')
  expect(currentLanguage()).toBe('fr')
})

test('the next associate doesn’t get a language whose texts load too late', async () => {
  await start()
  await started()
  // The Chinese texts stay on their way until end() is called, long after the next associate has
  // come.
  const { slow, end } = pending()
  const texts = ['en', 'en-uk', 'es', 'es-cl', 'fr', 'ja'].map((language) => [
    `./locale-${language}.json`,
    async () => ({ default: {} }),
  ])
  await addTexts({
    ...Object.fromEntries(texts),
    './locale-zh.json': () => slow.then(() => ({ default: {} })),
  })
  const languages = await open<typeof LanguagesController>('languages')
  languages.chosen = 'zh'
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  const saved = languages.save()
  await announce(tom)
  // Lets 15,100 ms pass without a real wait. The change of language is still pending, yet tom has
  // to get in.
  await vi.advanceTimersByTimeAsync(15_100)
  vi.useRealTimers()
  await vi.waitFor(() => expect(user.getUser().userid).toBe('tnguyen'))
  await started()
  // The texts arrive only now. The old saving must change neither the language of the app nor the
  // one kept for tom.
  end()
  await saved
  expect([currentLanguage(), user.getUser().language]).toEqual(['en', '101'])
})

describe('a link', () => {
  beforeEach(async () => {
    await start()
    await started()
    await open('settings')
  })

  test.each([
    ['failed', () => {}, { status: 500 }],
    ['was cancelled', () => tap('Cancel'), 'silence' as const],
  ])('that came with a new token is followed as soon as that start %s', async (_, end, answer) => {
    for (const call of ['/AppConfigService', '/appConfigService']) backEnd.spoilNext(answer, call)
    await announce({ ...maria, token: 'b' })
    follow('about')
    // While the start-up runs, the link only waits in the cache. Once that start has ended, open()
    // removes the link and goes to its screen, so the link can't be followed twice.
    expect(screens.front?.state).toBe('settings')
    await end()
    await opened('about')
    expect(appCache().has('parentAppData')).toBe(false)
  })

  test.each([
    ['before', 'ends', 100],
    ['after', 'ends', 100],
    ['before', 'never ends', 20_100],
  ])(
    'that comes %s the next associate waits for their start, if a pending change %s',
    async (order, how, after) => {
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
      const change = pending()
      // The change counts as pending and can be cancelled. Cancelling rejects the promise, and the
      // empty catch keeps that from being reported as an unhandled error.
      $oruLoading.quietly($kvServiceManager.orCancelled(change.slow)).catch(() => {})
      if (order === 'before') follow('about')
      await announce(tom)
      if (order === 'after') follow('about')
      const config = pending()
      // With the configuration held back, tom is in but the start isn't finished. The link has to
      // wait on the landing page until config.end().
      backEnd.spoilNext(config.slow, '/AppConfigService')
      if (how === 'ends') change.end()
      // A change that ends needs only 100 ms here. For one that never ends, 20,100 ms pass, after
      // which the app must have stopped waiting for it.
      await vi.advanceTimersByTimeAsync(after)
      vi.useRealTimers()
      await new Promise((resolve) => setTimeout(resolve))
      expect([user.getUser().userid, screens.front?.state]).toEqual(['tnguyen', 'landingPage'])
      config.end()
      await opened('about')
      expect(appCache().has('parentAppData')).toBe(false)
    },
  )

  test.each([
    ['the next associate is in', tom, (success: () => void) => success()],
    ['the device refuses that', maria, (_: () => void, error: () => void) => error()],
  ])('that comes during "Exit" is followed once %s', async (_, next, answer) => {
    const { slow, end } = pending()
    // The device answers only after end(), so the link arrives in the middle of the sign-out.
    sso.signOutUser.mockImplementationOnce((...callbacks: Parameters<typeof answer>) => {
      void slow.then(() => answer(...callbacks))
    })
    await tap('Menu')
    await tap('Exit')
    await vi.waitFor(() => expect(sso.signOutUser).toHaveBeenCalled())
    follow('about')
    // Gives a link that is followed too early the time to show itself before the screen is
    // checked.
    await new Promise((resolve) => setTimeout(resolve))
    expect(screens.front?.state).toBe('landingPage')
    sso.getUser.mockResolvedValue(next)
    end()
    await opened('about')
    expect(user.getUser().userid).toBe(next.userId)
  })
})

describe('"Exit" while the device does not answer', () => {
  let signOut: () => void

  beforeEach(async () => {
    await start()
    await started()
    // The callback is kept instead of called, so a test can let the device succeed long after the
    // app has stopped waiting.
    sso.signOutUser.mockImplementationOnce((success: () => void) => void (signOut = success))
    await tap('Menu')
    await tap('Exit')
    await vi.waitFor(() => expect(sso.signOutUser).toHaveBeenCalled())
  })

  test.each([
    ['the next associate', tom, () => vi.waitFor(() => expect(user.getUser().userid).toBe('tnguyen'))],
    ['nobody', { token: '' }, () => reads('Nobody is signed in.')],
  ])('can be cancelled; if the device signs out later, the app shows %s', async (_, next, isIn) => {
    await tap('Cancel')
    await vi.waitFor(() => expect(told()).toBe('You could not be signed out.'))
    expect(tiles()).not.toEqual([])
    sso.getUser.mockResolvedValue(next)
    // The app has already reported that the sign-out failed. A late success still counts, so the
    // device has to be asked again who is signed in.
    signOut()
    await isIn()
  })

  test('ends when another associate signs in, who stays signed in', async () => {
    sso.getUser.mockResolvedValue(tom)
    for (const call of ['/AppConfigService', '/appConfigService']) backEnd.spoilNext({ status: 500 }, call)
    await announce(tom)
    await reads('An error occurred while loading the application')
    // Closes the message, so that the button on the landing page can be tapped.
    broadcast('backKeyPressedModal')
    await tap('Try Again')
    await started()
    await open('settings')
    // A higher number of calls shows that the late sign-out made the app ask again. The device
    // still names tom, so the open screen has to stay.
    const asked = sso.getUser.mock.calls.length
    signOut()
    await vi.waitFor(() => expect(sso.getUser.mock.calls.length).toBeGreaterThan(asked))
    await started()
    expect(screens.front?.state).toBe('settings')
  })
})

test('the next associate doesn’t see a message from a screen that closes', async () => {
  await start()
  await started()
  const ended = vi.fn(() => $kvToastr.success('1 item saved'))
  // The message is sent while the screen closes, which happens here because tom signs in. It
  // concerns the work of the first associate.
  addScreen('combinePallet', { controller: (screen: Screen) => screen.onDestroyed(ended) })
  await screens.go('combinePallet')
  await announce(tom)
  await vi.waitFor(() => expect(ended).toHaveBeenCalled())
  await started()
  expect(told()).toBeUndefined()
})

test('an associate who signs in while "Exit" waits for a change isn’t signed out', async () => {
  await start()
  await started()
  const { slow, end } = pending()
  // This pending change holds "Exit" back before it reaches the device.
  void $oruLoading.quietly(slow)
  await tap('Menu')
  await tap('Exit')
  await reads('Loading')
  await announce(tom)
  // The change ends only after tom was announced. If "Exit" went on now, it would sign out tom and
  // not the associate who tapped it.
  end()
  await vi.waitFor(() => expect(user.getUser().userid).toBe('tnguyen'))
  await started()
  expect(sso.signOutUser).not.toHaveBeenCalled()
})

test.each(['the host container', 'the device'])(
  '"Exit" and the clock-in message together leave %s only once, after feedback has arrived',
  async (place) => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
    await start()
    await started()
    // The app leaves either through the event of the host container or through the sign-out of the
    // device. One variable for both lets the two cases share their checks.
    const exit = place === 'the device' ? sso.signOutUser : vi.fn()
    if (place !== 'the device') vi.stubGlobal('sendHALYARDevent', exit)
    const feedback = await open<typeof SendFeedbackController>('sendFeedback')
    user.getUser().token = backEnd.user.token
    feedback.choose(true)
    const { slow, end } = pending()
    // The reply to the feedback is held back, so both ways out have to wait for the same change.
    backEnd.spoilNext(slow, '/US/1234')
    void feedback.send()
    await tap('Menu')
    await tap('Exit')
    backEnd.store.clockStatus = 2
    vi.advanceTimersByTime(300_000)
    await reads('Clock in to continue')
    await answer('OK')
    await new Promise((resolve) => setTimeout(resolve))
    expect(exit).not.toHaveBeenCalled()
    end()
    await vi.waitFor(() => expect(exit).toHaveBeenCalled())
    // Both ways out were released together. This pause gives a second exit the time to show itself
    // before the calls are counted.
    await new Promise((resolve) => setTimeout(resolve))
    expect(exit).toHaveBeenCalledOnce()
    vi.unstubAllGlobals()
    vi.useRealTimers()
  },
)
