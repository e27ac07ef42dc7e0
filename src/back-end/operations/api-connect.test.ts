/*
 * Checks how calls to the API gateway obtain, reuse and replace their token, and how they fail or
 * get cancelled. The `gateway` helper makes a back end for one application and reduces its
 * requests to a sequence of "token" and "call", which most tests compare. Replies queued with
 * `spoilNext` are used up in order, so they must be queued in the order in which the requests go
 * out. The clock is faked, so a token ages only when a test moves the time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { waits } from '@/core/overlays/layers'
import { $oruLoading } from '@/core/overlays/loading'
import { toasts } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import { settings, type GatewayApplication } from '@/core/settings'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { APIConnectService } from './api-connect'

/**
 * Kept so that `afterEach` can undo the change made by the test of the internal network.
 */
const { environment } = settings
const SECOND = 1000

beforeEach(() => {
  vi.useFakeTimers()
})

afterEach(() => {
  vi.useRealTimers()
  settings.environment = environment
})

/** Tokens are kept between tests, so each test uses an application of its own. */
function gateway(application: GatewayApplication) {
  const backEnd = simulatedBackEnd()
  const call = (additionalHeaders = {}) =>
    APIConnectService.callAPICService({
      application,
      user: backEnd.user,
      servicePath: '/x',
      data: {},
      additionalHeaders,
    })
  // The requests are read anew at each call, so a test can look at the sequence more than once as
  // it grows.
  const sent = () => backEnd.requests.map(({ url }) => (url.includes('/oauth/token?') ? 'token' : 'call'))
  return { ...backEnd, call, sent }
}

test('one token serves the calls of its application for 3500 s', async () => {
  const { call, sent, requests } = gateway('AL')
  // The waits add up: the calls happen at 0, 3500 and 3501 s. A token aged exactly 3500 s still
  // counts as young, so only the third call fetches a new one.
  for (const wait of [0, 3500, 1]) {
    await vi.advanceTimersByTimeAsync(wait * SECOND)
    await call().catch(() => {})
  }
  expect(sent()).toEqual(['token', 'call', 'call', 'token', 'call'])
  // `toEqual` also fails on extra headers. The store number 1234 is filled up to five digits.
  expect(requests[1].headers).toEqual({
    'content-type': 'application/json',
    authorization: 'Bearer AL-1',
    'kvt-api-key': settings.gateway.AL.clientId,
    'kvt-svc-storenumber': '01234',
    accept: 'application/json',
    'kvt-svc-country': 'US',
  })
  expect(requests[4].headers.authorization).toBe('Bearer AL-2')
})

test('a refused token is replaced once, whatever the clock of the device says', async () => {
  const { call, sent, spoilNext } = gateway('Wennic')
  spoilNext({ body: '{"access_token":"old"}' })
  spoilNext({ body: '{"fine":1}' })
  await call()
  // With the clock a day back, the stored token's age is negative, so it looks young. Only the
  // comparison with the refused token makes the code fetch another one.
  vi.setSystemTime(Date.now() - 24 * 3600 * SECOND)
  spoilNext({ status: 401 })
  spoilNext({ body: '{"access_token":"new"}' })
  spoilNext({ body: '{"fine":2}' })
  expect(await call()).toEqual({ fine: 2 })
  expect(sent()).toEqual(['token', 'call', 'call', 'token', 'call'])
  // The second 401 meets a call that has already replaced its token, so it is passed on rather
  // than retried. Five earlier requests and these three make 8.
  for (const reply of [{ status: 401 }, { body: '{"access_token":"newer"}' }, { status: 401 }])
    spoilNext(reply)
  await expect(call()).rejects.toMatchObject({ status: 401 })
  expect(sent()).toHaveLength(8)
})

test('on the internal network, calls need no token', async () => {
  settings.environment = 'prodint'
  const { call, sent, requests } = gateway('SW')
  // The names differ in case from the default headers, yet "text/html" must replace the default
  // `Accept` rather than join it.
  await call({ accept: 'text/html', 'KVT-SVC-VERSION': '2' }).catch(() => {})
  expect(sent()).toEqual(['call'])
  expect(requests[0].headers).toMatchObject({ accept: 'text/html', 'kvt-svc-version': '2' })
  expect(requests[0].headers).not.toHaveProperty('authorization')
})

test('without a token, a call fails with a message, and the next call asks for a token again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { call, sent, spoilNext } = gateway('SIT')
  $oruLoading.show()
  // Two ways to get no token: an error status, and a successful reply without `access_token`.
  // Neither may be stored, which is why the sequence below shows three token requests before the
  // first call.
  for (const reply of [{ status: 503 }, { body: '{}' }]) {
    spoilNext(reply)
    await expect(call()).rejects.toHaveProperty('config')
  }
  expect(toasts.at(-1)).toMatchObject({ kind: 'error' })
  // The loading overlay belongs to another call, so it must stay.
  expect(waits).toHaveLength(1)
  spoilNext({ body: '{"access_token":"t"}' })
  spoilNext({ body: '{"fine":1}' })
  expect(await call()).toEqual({ fine: 1 })
  expect(sent()).toEqual(['token', 'token', 'token', 'call'])
})

test('a call that is cancelled while it waits for a token ends at once, and the next call uses that token', async () => {
  const { call, sent, spoilNext } = gateway('LABELS')
  for (const token of ['late', 'in time']) {
    // The first token request never gets an answer, so the call can only end through the
    // cancellation. In the second round the token arrives after the cancellation and is stored all
    // the same, so the last call needs no token request.
    if (token === 'late') spoilNext('silence')
    const cancelled = call()
    $kvServiceManager.cancelAllRequests()
    await expect(cancelled).rejects.toMatchObject({ aborted: true })
  }
  await call().catch(() => {})
  expect(sent()).toEqual(['token', 'token', 'call'])
})

test('a call goes to the store where it was made, also if the associate changes stores before the token arrives', async () => {
  const { call, user, requests } = gateway('ORU')
  const late = call()
  // The call is still waiting for its token here. Its headers were built when it was made, so they
  // keep the first store.
  user.site = '99'
  await late.catch(() => {})
  expect(requests.at(-1)!.headers['kvt-svc-storenumber']).toBe('01234')
})

test('a failed call tells the reply’s own code, and when it began and ended', async () => {
  const { call, spoilNext } = gateway('Pravon')
  spoilNext({ body: '{"access_token":"t"}' })
  spoilNext({ body: '{"aResponse":{"error":{"code":100,"success":false}}}' })
  // The faked clock stands still during the call, so start, end and the current time are equal.
  // The numeric code 100 is reported as a string.
  await expect(call()).rejects.toMatchObject({ errorCode: '100', startTime: Date.now(), endTime: Date.now() })
  spoilNext({ body: '{"error":{"code":7}}' })
  await expect(call()).rejects.toMatchObject({ errorCode: '7' })
  // An empty reply carries no code of its own, so the number -1 takes its place.
  spoilNext({ body: '' })
  await expect(call()).rejects.toMatchObject({ errorCode: -1 })
})
