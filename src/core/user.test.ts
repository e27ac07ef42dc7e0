import { beforeEach, expect, test, vi } from 'vitest'
import { simulatedBackEnd } from '../../simulator/in-process'
import { appCache } from './app-cache'
import { appScope } from './app-scope'
import { fireDocumentEvent } from './device/native'
import { on } from './events'
import { layers } from './overlays/layers'
import { $kvServiceManager } from './requests-under-way'
import { user } from './user'

const maria = { userId: 'mlopez7', siteId: 1234, token: 'a', domain: 'store', countryCode: 'US' }
const ravi = { ...maria, userId: 'rpatel3', siteId: 6321, token: 'b' }
const lastPlace = () => appCache().localStorage().getStorage('deviceLocation')

beforeEach(() => {
  window.kvSSO = undefined
  appScope.isKorvoOrTallis = undefined
  user.updateUser(maria)
})

test('what is remembered of an associate’s work goes with them, and what they began stays theirs', () => {
  appCache().add('GLN', 'of 1234')
  const changed = vi.fn()
  on('USER_CHANGED', changed)
  user.setUserJobCode()
  fireDocumentEvent('userChanged', { newUser: { ...maria, token: 'c' } })
  expect(appCache().has('GLN')).toBe(true)
  const former = user.getUser()
  fireDocumentEvent('userChanged', { newUser: { ...maria, userId: 'tnguyen' } })
  expect([former.userid, former.token, appCache().has('GLN')]).toEqual(['mlopez7', 'c', false])
  appCache().add('GLN', 'of 1234')
  fireDocumentEvent('userChanged', { newUser: ravi })
  expect(changed).toHaveBeenCalledTimes(3)
  expect(user.getUser()).toMatchObject({ userid: 'rpatel3', site: '6321', token: 'b', jobCode: undefined })
  expect(appCache().has('GLN')).toBe(false)
  expect(lastPlace()).toEqual({ store: '6321', country: 'US' })

  user.updateUser({ ...maria, siteId: undefined })
  expect(user.getUser().site).toBe('6321')
  user.updateUser(maria)
  expect(lastPlace()).toEqual({ store: '1234', country: 'US' })
})

test('after a sign-out nobody works in the name of the one who left', async () => {
  const sso = { signOutUser: vi.fn((success: () => void): unknown => success()), getUser: vi.fn() }
  window.kvSSO = sso as unknown as typeof window.kvSSO
  sso.getUser.mockResolvedValueOnce(ravi)
  await user.signOut()
  expect(user.getUser().userid).toBe('rpatel3')
  // Some devices answer by the promise alone.
  sso.signOutUser.mockResolvedValueOnce(undefined)
  sso.getUser.mockResolvedValueOnce({ token: '' })
  await expect(user.signOut()).rejects.toBeUndefined()
  expect(user.getUser()).toMatchObject({ userid: '', token: '', password: '', jobCode: undefined })
})

test('the banner comes from the store, and the kind of site follows it', async () => {
  for (const [division, siteType, market] of [
    ['18', 'Club', 10],
    ['1', 'Store', 7],
  ]) {
    simulatedBackEnd({ division })
    await user.isKorvoOrTallis()
    expect(user.getUser().siteType).toBe(siteType)
    expect(user.bkToolUser()).toBe(market)
  }
})

test('on a personal device an associate whom nobody can authenticate reads so', async () => {
  vi.stubGlobal('sendHALYARDevent', vi.fn())
  const backEnd = simulatedBackEnd()
  appScope.isBYOD = true
  backEnd.spoilNext('silence')
  const cancelled = user.userInitialize()
  await vi.waitFor(() => expect(backEnd.requests).toHaveLength(1))
  $kvServiceManager.cancelAllRequests()
  await cancelled

  backEnd.spoilNext({ status: 500 })
  appScope.isBYOD = undefined
  const authenticated = user.userInitialize()
  await new Promise((done) => setTimeout(done, 50))
  expect(layers).toHaveLength(0)
  appScope.isBYOD = true
  await authenticated
  expect(layers).toHaveLength(1)
})

test('whom the host names next has neither the rights nor the token of the former associate', () => {
  user.setUserJobCode()
  user.setUserDetails({
    USER_ID: 'tnguyen',
    USER_PASSWORD: '',
    authParam_SiteId: '1234',
    authParam_Country: 'US',
  })
  expect(user.getUser()).toMatchObject({ userid: 'tnguyen', token: '', jobCode: undefined })
})
