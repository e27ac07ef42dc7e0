/*
 * Checks what passes from one associate to the next: the record, token, roles and cache. Many
 * calls are not awaited, because `take` finishes within the call as long as `endWork` returns
 * nothing to wait for. If it returned a promise, those expectations would run too early. The tests
 * share one `user`, which `maria` takes over before each.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from './app-cache'
import { appScope } from './app-scope'
import { fireDocumentEvent } from './device/native'
import { on } from './events'
import { user } from './user'

const maria = { userId: 'mlopez7', siteId: 1234, token: 'a', domain: 'store', countryCode: 'US' }
const ravi = { ...maria, userId: 'rpatel3', siteId: 6321, token: 'b' }
const lastPlace = () => appCache().localStorage().getStorage('deviceLocation')

beforeEach(() => {
  window.kvSSO = undefined
  appScope.isKorvoOrTallis = undefined
  user.updateUser(maria)
})

test('the next associate gets a new record and an empty cache', async () => {
  appCache().add('GLN', 'of 1234')
  const changed = vi.fn()
  on('USER_CHANGED', changed)
  user.setUserJobCode()
  // User, site and country are the same, so only the token in the existing record changes and the
  // cache stays.
  fireDocumentEvent('userChanged', { newUser: { ...maria, token: 'c' } })
  expect(appCache().has('GLN')).toBe(true)
  const former = user.getUser()
  fireDocumentEvent('userChanged', { newUser: { ...maria, userId: 'tnguyen' } })
  expect([former.userid, former.token, appCache().has('GLN')]).toEqual(['mlopez7', 'c', false])
  appCache().add('GLN', 'of 1234')
  fireDocumentEvent('userChanged', { newUser: ravi })
  // All three events broadcast, even the one that only renewed the token. They do so after an
  // `await`, so the count must be waited for.
  await vi.waitFor(() => expect(changed).toHaveBeenCalledTimes(3))
  expect(user.getUser()).toMatchObject({ userid: 'rpatel3', site: '6321', token: 'b', jobCode: undefined })
  expect(appCache().has('GLN')).toBe(false)
  expect(lastPlace()).toEqual({ store: '6321', country: 'US' })

  // Without a `siteId`, the site of the signed-in associate is kept, here 6321.
  user.updateUser({ ...maria, siteId: undefined })
  expect(user.getUser().site).toBe('6321')
  user.updateUser(maria)
  expect(lastPlace()).toEqual({ store: '1234', country: 'US' })
})

test('after a sign-out, the former associate is no longer signed in', async () => {
  const sso = { signOutUser: vi.fn((success: () => void): unknown => success()), getUser: vi.fn() }
  window.kvSSO = sso as unknown as typeof window.kvSSO
  sso.getUser.mockResolvedValueOnce(ravi)
  await user.signOut()
  expect(user.getUser().userid).toBe('rpatel3')
  // Some devices call no callback and only settle the promise.
  sso.signOutUser.mockResolvedValueOnce(undefined)
  // An empty token means that nobody comes next: `takeNext` rejects without a reason, and the
  // emptied record stays.
  sso.getUser.mockResolvedValueOnce({ token: '' })
  await expect(user.signOut()).rejects.toBeUndefined()
  expect(user.getUser()).toMatchObject({ userid: '', token: '', password: '', jobCode: undefined })
})

test('the next user from the host container gets neither the roles nor the token of the former associate', () => {
  user.setUserJobCode()
  user.setUserDetails({
    USER_ID: 'tnguyen',
    USER_PASSWORD: '',
    authParam_SiteId: '1234',
    authParam_Country: 'US',
  })
  // The host names no token, and `take` clears the old one before it adds the new values.
  expect(user.getUser()).toMatchObject({ userid: 'tnguyen', token: '', jobCode: undefined })
})
