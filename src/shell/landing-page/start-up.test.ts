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
} from '@/test-kit'
import { sideMenu } from '../layout/layout.controller'
import type { SendFeedbackController } from '../send-feedback/send-feedback.controller'
import type { LanguagesController } from '../settings/languages.controller'
import { navigateToState } from './deep-links'
import { startUp } from './start-up'
import './landing-page.states'

const maria = { userId: 'mlopez7', siteId: '1234', countryCode: 'US', domain: 'store', token: 'a' }
const tom = { ...maria, userId: 'tnguyen' }
const sso = { getUser: vi.fn(), signOutUser: vi.fn() }

beforeAll(() => {
  Object.assign(window, { kvSSO: sso })
  startUp.listen()
})

beforeEach(() => {
  sso.getUser.mockResolvedValue(maria)
  sso.signOutUser.mockReset().mockImplementation((success: () => void) => success())
})

/** The landing page starts by itself. */
function start(changes = {}) {
  appCache().remove('started')
  return enterStore(changes)
}

/** The device names whoever is there now. */
async function announce(newUser: object) {
  sso.getUser.mockResolvedValue(newUser)
  fireDocumentEvent('userChanged', { newUser })
  await nextTick()
}

async function started() {
  await vi.waitFor(() => expect(sideMenu.menus).not.toEqual([]))
  await nextTick()
}

/** Another app leads here. */
function follow(navToState: PlaceName) {
  const data = { parentAppName: 'Orders', parentAppData: { navToState } }
  navigateToState(`inventory://?dataFromParentApp=${encodeURIComponent(JSON.stringify(data))}`)
}

/** Something slow, and what ends it. */
function pending() {
  let end!: () => void
  const slow = new Promise<void>((resolve) => (end = resolve))
  return { slow, end }
}

const tiles = () => [...document.querySelectorAll('.tile')].map((tile) => tile.textContent!.trim())

async function count() {
  await start()
  await started()
  const screen = await open<typeof EditInventoryController>('edit-inventory', { upc: '07013010515' })
  await vi.waitFor(() => expect(screen.count?.locations).toBeDefined())
  screen.count!.salesFloorQty = 22
}

test('tiles and menu show what the store has', async () => {
  await start({ features: ['@UA-SF-TOOL', '@UA-SF-CNT'] })
  await started()
  expect(tiles()).toEqual(['Sales Floor Tool'])
  await tap('Sales Floor Tool')
  await opened('main-sales-floor-tool')
  await tap('Menu')
  const menu = document.querySelector('nav')!.textContent
  expect(menu).toMatch(/mlopez7\s*Store 1234 \| US/)
  expect(menu).toMatch(/Sales Floor Tool\s*Home\s*Counts\s*Feedback\s*Settings\s*Exit$/)
})

test('without the store’s server it is a personal device', async () => {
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
])('without %s nothing works, until it can be had', async (_, unanswered) => {
  await start({ features: ['@UA-SF-TOOL'] })
  await started()
  for (const operation of unanswered) backEnd.spoilNext({ status: 500 }, operation)
  await announce(tom)
  expect(await answer('OK')).toBe('Error')
  await started()
})

test('without a connection the start says just that, and is tried again', async () => {
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await start()
  await reads('No connection')
  expect(textInSight()).not.toMatch('Field Support')
  onLine.mockRestore()
  await tap('Try Again')
  await started()
  expect(appScope.isBYOD).toBe(false)
})

test('whoever closes the message without an answer is asked again, also after a check that was given up', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const check = () => vi.advanceTimersByTime(300_000)
  const isTold = () => textInSight().includes('Clock in to continue')
  await start()
  await started()
  backEnd.store.clockStatus = 2
  for (const _ of 'twice') {
    check()
    await vi.waitFor(() => expect(isTold()).toBe(true))
    broadcast('backKeyPressedModal')
    await vi.waitFor(() => expect(isTold()).toBe(false))
    backEnd.spoilNext('silence', '&DebugLevel=0')
    const asked = backEnd.requests.length
    check()
    await vi.waitFor(() => expect(backEnd.requests.length).toBeGreaterThan(asked))
    cancelPendingServiceCalls(true)
  }
  vi.useRealTimers()
})

test('the message does not stand in the way of what must be answered before one can leave', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await count()
  backEnd.store.clockStatus = 2
  for (const _ of 'twice') {
    vi.advanceTimersByTime(300_000)
    await reads('Clock in to continue')
    await answer('OK')
  }
  await vi.waitFor(() => expect(textInSight()).not.toContain('Clock in to continue'))
  broadcast('backKeyPressedModal')
  await reads('Clock in to continue')
  await answer('OK')
  await reads('Unsaved Changes')
  backEnd.store.clockStatus = 1
  backEnd.requests.length = 0
  broadcast('backKeyPressedModal')
  await vi.waitFor(() =>
    expect(backEnd.requests.map(({ url }) => url)).toContainEqual(expect.stringMatching(/DebugLevel=0$/)),
  )
  expect(topLayer()).toBeUndefined()
  vi.useRealTimers()
})

test('what is being binned when the associate is sent to clock in is binned, and not asked about', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await start()
  await started()
  await open('binningEnterBin')
  broadcast('scanned', 'B001001003')
  await opened('binningMain')
  broadcast('scanned', '01234567890')
  await reads('Rolled Oats')
  let reply = () => {}
  backEnd.spoilNext(new Promise<void>((resolve) => (reply = resolve)), 'binItem')
  await tap('Finalize')
  backEnd.store.clockStatus = 2
  vi.advanceTimersByTime(300_000)
  await reads('Clock in to continue')
  await answer('OK')
  reply()
  await vi.waitFor(() => expect(sso.signOutUser).toHaveBeenCalled())
  expect(backEnd.sent('binItem')).toHaveLength(1)
  vi.useRealTimers()
})

test('a renewed token leaves the associate at work when the store cannot be asked, and is tried again at home', async () => {
  await count()
  appScope.isBYOD = true
  backEnd.requests.length = 0
  for (const call of ['/AppConfigService', '/appConfigService']) backEnd.spoilNext({ status: 500 }, call)
  const asked = (times: number) =>
    vi.waitFor(() => expect(backEnd.sent('AppConfigService')).toHaveLength(times))
  await announce({ ...maria, token: 'b' })
  await asked(1)
  expect(appScope.isBYOD).toBe(true)
  await vi.waitFor(() => expect(appCache().has('started')).toBe(false))
  expect([topLayer(), appScope.isBYOD]).toEqual([undefined, true])
  expect(user.getUser().jobCode).toEqual([{ userType: 'MANAGER' }])
  const leaving = screens.back()
  expect(await answer('No')).toBe('Unsaved Changes')
  expect(await leaving).toBe(true)
  await asked(2)
  await vi.waitFor(() => expect(appCache().has('started')).toBe(true))
})

test('what one associate was told goes with them', async () => {
  await start({ clockStatus: 2 })
  await reads('Clock in to continue')
  backEnd.store.clockStatus = 1
  await announce(tom)
  await started()
  expect(textInSight()).not.toContain('Clock in')
})

describe('an unsaved count', () => {
  beforeEach(count)

  test('is asked for by "Exit", like by every other way out', async () => {
    sso.signOutUser.mockImplementation((success: () => void) => {
      sso.getUser.mockResolvedValue(tom)
      success()
    })
    // As some screens leave it, so that the landing page starts anew.
    appCache().add('started', false)
    await tap('Menu')
    await tap('Exit')
    expect(sso.signOutUser).not.toHaveBeenCalled()
    expect(await answer('No')).toBe('Unsaved Changes')
    await vi.waitFor(() => expect(user.getUser().userid).toBe('tnguyen'))
    await started()
  })

  test('holds nobody back once somebody else has signed in, not even by a question that stands', async () => {
    await tap('Menu')
    await tap('Exit')
    await vi.waitFor(() => expect(topLayer()?.isSeen).toBe(true))
    await announce(tom)
    await opened('landingPage')
    await started()
    expect(topLayer()).toBeUndefined()
    expect(sso.signOutUser).not.toHaveBeenCalled()
  })
})

test('a cancelled start says so, leaves the device what it is, and can be tried again', async () => {
  await start()
  await started()
  // The usage log may ask meanwhile.
  for (const call of ['/AppConfigService', '&DebugLevel=0']) backEnd.spoilNext('silence', call)
  backEnd.requests.length = 0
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

test('nor does it leave an empty page when the device has not said yet who is there', async () => {
  sso.getUser.mockReturnValueOnce(new Promise(() => {}))
  await start()
  await tap('Cancel')
  await reads('Loading was canceled.')
  await tap('Try Again')
  await started()
})

test('a renewed token leaves the associate their language; the next one reads the store’s', async () => {
  await start()
  await started()
  const languages = await open<typeof LanguagesController>('languages')
  languages.chosen = 'es'
  await languages.save()
  expect(user.getUser()).toMatchObject({ language: '102', languageCode: 'es' })
  const renewed = vi.fn()
  const end = on('appLoaded', renewed)
  await announce({ ...maria, token: 'b', language: '101' })
  await vi.waitFor(() => expect(renewed).toHaveBeenCalled())
  end()
  expect(currentLanguage()).toBe('es')
  expect(user.getUser()).toMatchObject({ token: 'b', language: '102', languageCode: 'es' })

  await announce(tom)
  await started()
  expect([currentLanguage(), user.getUser().language]).toEqual(['en', '101'])
})

test('a refused sign-out says so and leaves the tiles; with nobody next, the page says that', async () => {
  await start()
  await started()
  sso.signOutUser.mockImplementationOnce((_, error: () => void) => error())
  await tap('Menu')
  await tap('Exit')
  await vi.waitFor(() => expect(told()).toBe('You could not be signed out.'))
  await started()

  sso.getUser.mockResolvedValue({ token: '' })
  await tap('Menu')
  await tap('Exit')
  await reads('Nobody is signed in.')
  expect(tiles()).toEqual([])
  sso.getUser.mockResolvedValue(tom)
  await tap('Try Again')
  await started()
})

test('a language whose texts cannot be had is not taken', async () => {
  await start()
  await started()
  const languages = ['en', 'en-uk', 'es', 'es-cl', 'fr', 'zh']
  const texts = languages.map((language) => [`./locale-${language}.json`, async () => ({ default: {} })])
  await addTexts({
    ...Object.fromEntries(texts),
    './locale-ja.json': () => Promise.reject(new Error('no network')),
  })
  const screen = await open<typeof LanguagesController>('languages')
  const { language } = user.getUser()
  screen.chosen = 'ja'
  await screen.save()
  expect(told()).toBe('Failed to load. Please try again.')
  expect([currentLanguage(), user.getUser().language]).toEqual(['en', language])
})

test('a slow change of language moves nobody out of other work', async () => {
  await start()
  await started()
  const languages = await open<typeof LanguagesController>('languages')
  languages.chosen = 'fr'
  const saved = languages.save()
  await open('settings')
  await saved
  await opened('settings')
  expect(currentLanguage()).toBe('fr')
})

test('a language whose texts come too late is not taken over by the next associate', async () => {
  await start()
  await started()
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
  await vi.advanceTimersByTimeAsync(15_100)
  vi.useRealTimers()
  await vi.waitFor(() => expect(user.getUser().userid).toBe('tnguyen'))
  await started()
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
  ])('that came with a renewed token is followed at once when that start %s', async (_, end, answer) => {
    for (const call of ['/AppConfigService', '/appConfigService']) backEnd.spoilNext(answer, call)
    await announce({ ...maria, token: 'b' })
    follow('about')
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
    'that comes %s the next associate, when a change %s, waits for their start',
    async (order, how, after) => {
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
      const change = pending()
      $oruLoading.quietly($kvServiceManager.orCancelled(change.slow)).catch(() => {})
      if (order === 'before') follow('about')
      await announce(tom)
      if (order === 'after') follow('about')
      const config = pending()
      backEnd.spoilNext(config.slow, '/AppConfigService')
      if (how === 'ends') change.end()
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
    ['the next associate is in', 'tnguyen', (success: () => void) => success()],
    ['the device refuses that', 'mlopez7', (_: () => void, error: () => void) => error()],
  ])('that comes during "Exit" is followed once %s', async (_, userid, answer) => {
    const { slow, end } = pending()
    sso.signOutUser.mockImplementationOnce((...callbacks: Parameters<typeof answer>) => {
      void slow.then(() => answer(...callbacks))
    })
    await tap('Menu')
    await tap('Exit')
    await vi.waitFor(() => expect(sso.signOutUser).toHaveBeenCalled())
    follow('about')
    await new Promise((resolve) => setTimeout(resolve))
    expect(screens.front?.state).toBe('landingPage')
    sso.getUser.mockResolvedValue(tom)
    end()
    await opened('about')
    expect(user.getUser().userid).toBe(userid)
  })
})

describe('"Exit" while the device does not answer', () => {
  let signOut: () => void

  beforeEach(async () => {
    await start()
    await started()
    sso.signOutUser.mockImplementationOnce((success: () => void) => void (signOut = success))
    await tap('Menu')
    await tap('Exit')
    await vi.waitFor(() => expect(sso.signOutUser).toHaveBeenCalled())
  })

  test.each([
    ['the next associate', tom, () => vi.waitFor(() => expect(user.getUser().userid).toBe('tnguyen'))],
    ['nobody', { token: '' }, () => reads('Nobody is signed in.')],
  ])('can be given up; when it signs out later, %s is in', async (_, next, isIn) => {
    await tap('Cancel')
    await vi.waitFor(() => expect(told()).toBe('You could not be signed out.'))
    expect(tiles()).not.toEqual([])
    sso.getUser.mockResolvedValue(next)
    signOut()
    await isIn()
  })

  test('ends when somebody else comes in, who stays', async () => {
    sso.getUser.mockResolvedValue(tom)
    for (const call of ['/AppConfigService', '/appConfigService']) backEnd.spoilNext({ status: 500 }, call)
    await announce(tom)
    await reads('An error occurred while loading the application')
    broadcast('backKeyPressedModal')
    await tap('Try Again')
    await started()
    await open('settings')
    const asked = sso.getUser.mock.calls.length
    signOut()
    await vi.waitFor(() => expect(sso.getUser.mock.calls.length).toBeGreaterThan(asked))
    await started()
    expect(screens.front?.state).toBe('settings')
  })
})

test('the next associate reads nothing that a screen says when it ends', async () => {
  await start()
  await started()
  const ended = vi.fn(() => $kvToastr.success('1 item saved'))
  addScreen('combinePallet', { controller: (screen: Screen) => screen.onDestroyed(ended) })
  await screens.go('combinePallet')
  await announce(tom)
  await vi.waitFor(() => expect(ended).toHaveBeenCalled())
  await started()
  expect(told()).toBeUndefined()
})

test('whoever comes in while "Exit" waits for a change is not signed out', async () => {
  await start()
  await started()
  const { slow, end } = pending()
  void $oruLoading.quietly(slow)
  await tap('Menu')
  await tap('Exit')
  await reads('Loading')
  await announce(tom)
  end()
  await vi.waitFor(() => expect(user.getUser().userid).toBe('tnguyen'))
  await started()
  expect(sso.signOutUser).not.toHaveBeenCalled()
})

test.each(['the host container', 'the device'])(
  '%s is left once feedback has arrived, and only once',
  async (place) => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
    await start()
    await started()
    const exit = place === 'the device' ? sso.signOutUser : vi.fn()
    if (place !== 'the device') vi.stubGlobal('sendHALYARDevent', exit)
    const feedback = await open<typeof SendFeedbackController>('sendFeedback')
    user.getUser().token = backEnd.user.token
    feedback.choose(true)
    const { slow, end } = pending()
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
    await new Promise((resolve) => setTimeout(resolve))
    expect(exit).toHaveBeenCalledOnce()
    vi.unstubAllGlobals()
    vi.useRealTimers()
  },
)
