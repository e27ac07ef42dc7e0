/*
 * Checks how a REST call recovers when the back end refuses the associate's token. Each test
 * starts with the token "run out", which the simulated back end refuses, and a stubbed
 * `kvSSO.getUser` plays the device that hands out the current one. The requests recorded by the
 * back end then show what was sent, with which token and how often.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { $kvServiceManager } from '@/core/requests-under-way'
import { user } from '@/core/user'
import { simulatedBackEnd } from '../../simulator/in-process'
import { BaseService } from './operations/base'

let backEnd: ReturnType<typeof simulatedBackEnd>
const getUser = vi.fn()

/** The associate as the device reports them. */
const present = () => {
  // The device uses other names than the app's user record, such as `userId` for `userid`.
  const { userid: userId, site: siteId, country: countryCode, domain } = user.getUser()
  return { userId, siteId, countryCode, domain, token: backEnd.store.user.token }
}

beforeEach(() => {
  backEnd = simulatedBackEnd()
  // Changes the app's shared user record in place, so each test must set the token again.
  Object.assign(user.getUser(), backEnd.user, { token: 'run out' })
  getUser.mockReset().mockImplementation(async () => present())
  vi.stubGlobal('kvSSO', { getUser })
})
afterEach(() => void vi.unstubAllGlobals())

const precount = () =>
  BaseService.callRestService({
    user: user.getUser(),
    dpdomain: 'InvAudit.RestServices',
    method: 'GET',
    urlSuffix: '/precount/status/BIN?islegacy=true&location=7',
  })
/**
 * The tokens of all requests so far in this test, in the order of sending.
 */
const tokens = () => backEnd.requests.map(({ headers }) => headers['kvt-svc-usertoken'])

test.each(['the device', 'the back end, inside the host container'])(
  'after a refused token, %s gives a new one, and the request is sent again',
  async (source) => {
    // With this global the app takes itself to be inside the host container, and `renewToken` uses
    // the password instead of the device.
    if (source !== 'the device') vi.stubGlobal('sendHALYARDevent', vi.fn())
    const { token } = backEnd.store.user
    await Promise.all([precount(), precount()])
    // The request for a new token reaches the back end without a token header, so it shows as
    // undefined. It appears once, although two calls were refused.
    const asked = source === 'the device' ? [] : [undefined]
    expect(tokens()).toEqual(['run out', 'run out', ...asked, token, token])
  },
)

test('a request is sent again only once, and only with a new token', async () => {
  getUser.mockImplementation(async () => ({ ...present(), token: `${Math.random()}` }))
  await expect(precount()).rejects.toMatchObject({ errorCode: 401 })
  expect(tokens()).toHaveLength(2)
  // The device now repeats the token that was just refused, so the second call adds one request to
  // the two before: three in all.
  getUser.mockImplementation(async () => ({ ...present(), token: user.getUser().token }))
  await expect(precount()).rejects.toMatchObject({ errorCode: 401 })
  expect(tokens()).toHaveLength(3)
})

test('a request isn’t sent again if the associate cancels or has signed out', async () => {
  // The device never answers, so the call is still waiting for a token when it is cancelled.
  getUser.mockReturnValue(new Promise(() => {}))
  const given = precount()
  await vi.waitFor(() => expect(getUser).toHaveBeenCalled())
  $kvServiceManager.cancelAllRequests()
  await expect(given).rejects.toMatchObject({ aborted: true, unsent: true })

  getUser.mockImplementation(async () => ({ ...present(), userId: 'tnguyen' }))
  await expect(precount()).rejects.toMatchObject({ errorCode: 401 })
  await vi.waitFor(() => expect(user.getUser().userid).toBe('tnguyen'))
  // One request for each of the two calls, and none under the new associate's name.
  expect(tokens()).toEqual(['run out', 'run out'])
})

test('a password that is refused is sent once', async () => {
  vi.stubGlobal('sendHALYARDevent', vi.fn())
  // Set up more than once, so that a repeated attempt would be refused too and show in the count.
  for (let time = 0; time < 3; time++) backEnd.spoilNext({ status: 401 }, '/AuthenticateUser')
  await expect(precount()).rejects.toMatchObject({ errorCode: 401 })
  expect(backEnd.sent('AuthenticateUser')).toHaveLength(1)
})
