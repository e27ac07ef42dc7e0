/*
 * Drives the start-up from sign-in to the tiles of the menu, with a stub for kvSSO and the test
 * kit's back end, and checks what a change of user, a cancelled load, a failed sign-out or a
 * change of language leaves behind. The listeners are registered once, while the start-up runs
 * anew before each test. It goes on after landingPageEntered has returned, so tests wait for
 * started() before they act.
 */
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { fireDocumentEvent } from '@/plugins/native'
import { answer, backEnd, enterStore, open, opened, tap, told } from '@/test-kit'
import { appCache } from '../core/app-cache'
import { appScope } from '../core/app-scope'
import { on } from '../core/events'
import { topLayer } from '../core/overlays/layers'
import { currentLanguage } from '../core/text'
import type { LanguagesController } from '../settings/languages.controller'
import type { EditInventoryController } from '@/ORU_Sales_Floor_Tool/sales-floor-tool/edit-inventory.controller'
import { startUp } from './start-up.service'
import './landing-page.states'

const maria = { userId: 'mlopez7', siteId: '1234', countryCode: 'US', domain: 'store', token: 'a' }
const tom = { ...maria, userId: 'tnguyen' }
const sso = { getUser: vi.fn(), signOutUser: vi.fn() }

beforeAll(() => {
  // Without kvSSO on the window, "Exit" would only write to the console here.
  Object.assign(window, { kvSSO: sso })
  startUp.listen()
})

beforeEach(async () => {
  sso.getUser.mockResolvedValue(maria)
  sso.signOutUser.mockReset().mockImplementation((success: () => void) => success())
  // With this flag left from the test before, landingPageEntered would return before it asks who
  // is there.
  appCache().remove('started')
  await enterStore()
  await startUp.landingPageEntered()
})

const started = () =>
  vi.waitFor(() => {
    expect(appCache().get('started')).toBe(true)
    // The flag alone is not enough: leaveToNextUser empties the menus but does not remove it, so
    // after a change of user the tile shows that the new menu has come.
    expect(tiles()).toContain('Sales Floor Tool')
  })
const tiles = () => [...document.querySelectorAll('.tile')].map((tile) => tile.textContent!.trim())

async function count() {
  await started()
  const screen = await open<typeof EditInventoryController>('edit-inventory', { upc: '07013010515' })
  // The count may still be undefined when the screen opens, so the edit waits for its locations.
  await vi.waitFor(() => expect(screen.count?.locations).toBeDefined())
  screen.count!.salesFloorQty = 22
}

describe('an unsaved count', () => {
  beforeEach(count)

  test('is asked for by "Exit", like by every other way out', async () => {
    sso.getUser.mockResolvedValue(tom)
    await tap('Menu')
    await tap('Exit')
    // The question stands before the sign-out, so nothing may have reached kvSSO until it is
    // answered.
    expect(sso.signOutUser).not.toHaveBeenCalled()
    expect(await answer('No')).toBe('Unsaved Changes')
    await opened('landingPage')
    await started()
    expect(user.getUser().userid).toBe('tnguyen')
  })

  test('holds nobody back once somebody else has signed in, not even by a question that stands', async () => {
    await tap('Menu')
    await tap('Exit')
    // The question must be on screen before the user changes, or the test would not meet the case
    // of one that stands.
    await vi.waitFor(() => expect(topLayer()?.isSeen).toBe(true))
    // Another userid changes whoIsThere, so leaveToNextUser goes to the landing page unasked and
    // closes the layers after that.
    fireDocumentEvent('userChanged', { newUser: tom })
    await opened('landingPage')
    await started()
    expect(topLayer()).toBeUndefined()
    expect(sso.signOutUser).not.toHaveBeenCalled()
  })
})

test('a cancelled start says so, leaves the device what it is, and can be tried again', async () => {
  await started()
  for (let call = 0; call < 2; call++) backEnd.spoilNext('silence')
  // Emptied so that the length of 2 awaited below counts only the requests of the new sign-in, one
  // for each spoiled answer.
  backEnd.requests.length = 0
  appScope.isBYOD = false
  fireDocumentEvent('userChanged', { newUser: tom })
  await vi.waitFor(() => expect(backEnd.requests).toHaveLength(2))
  await tap('Cancel')
  await vi.waitFor(() => expect(document.body.textContent).toContain('Loading was canceled.'))
  // No configuration was applied, and the former user's menus went when the user changed.
  expect([appScope.isBYOD, tiles()]).toEqual([false, []])
  await tap('Try Again')
  await started()
  expect(document.body.textContent).not.toContain('canceled')
})

test('a renewed token leaves the associate their language; the next one reads the store’s', async () => {
  await started()
  const languages = await open<typeof LanguagesController>('languages')
  languages.chosen = 'es'
  await languages.save()
  expect(user.getUser()).toMatchObject({ language: '102', languageCode: 'es' })
  const renewed = vi.fn()
  // Listens before the event is fired: started() would pass at once here, as the tiles of the same
  // associate stay.
  const end = on('appLoaded', renewed)
  // The token is no part of whoIsThere, so the start-up runs again without leaving for a next
  // user. The '101' sent along must not replace the '102' that was chosen.
  fireDocumentEvent('userChanged', { newUser: { ...maria, token: 'b', language: '101' } })
  await vi.waitFor(() => expect(renewed).toHaveBeenCalled())
  end()
  expect(currentLanguage()).toBe('es')
  expect(user.getUser()).toMatchObject({ token: 'b', language: '102', languageCode: 'es' })

  fireDocumentEvent('userChanged', { newUser: tom })
  await started()
  expect([currentLanguage(), user.getUser().language]).toEqual(['en', '101'])
})

test('a refused sign-out says so and leaves the tiles; with nobody next, the page says that', async () => {
  await started()
  // Holds for one call only; the second "Exit" below succeeds again through the stub set before
  // each test.
  sso.signOutUser.mockImplementationOnce((_, error: () => void) => error())
  await tap('Menu')
  await tap('Exit')
  await vi.waitFor(() => expect(told()).toBe('You could not be signed out.'))
  await started()

  // The sign-out itself succeeds, but no userid follows, so the tiles stay empty until "Try Again"
  // finds Tom.
  sso.getUser.mockResolvedValue({ token: '' })
  await tap('Menu')
  await tap('Exit')
  await vi.waitFor(() => expect(document.body.textContent).toContain('Nobody is signed in.'))
  expect(tiles()).toEqual([])
  sso.getUser.mockResolvedValue(tom)
  await tap('Try Again')
  await started()
})

test('a slow change of language moves nobody out of other work', async () => {
  await started()
  const languages = await open<typeof LanguagesController>('languages')
  languages.chosen = 'fr'
  // Not awaited, so that the settings open while the save is still under way; once it ends, they
  // must still be in front.
  const saved = languages.save()
  await open('settings')
  await saved
  await opened('settings')
  expect(currentLanguage()).toBe('fr')
})
