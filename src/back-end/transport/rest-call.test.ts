/*
 * Sends REST calls to a simulated back end and compares the recorded addresses and headers, or the
 * failure records that callers receive. Each `simulatedBackEnd` call supplies a user and the list
 * of requests, and `spoilNext` sets how the next request is answered. The settings are shared by
 * all tests, so a test that changes them affects later ones unless the value is put back. A few
 * tests at the end call the address and encryption helpers directly, without a request.
 */
import { createHmac } from 'node:crypto'
import { beforeEach, expect, test, vi } from 'vitest'
import { $kvServiceManager } from '@/core/requests-under-way'
import { settings } from '@/core/settings'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { CheckBYODServicesPublic } from '../operations/check-byod'
import { buildUrl, getURL } from './addresses'
import { Encryption } from './encryption'
import { callCloudService, callRestService } from './rest-call'
import { url } from './url'

/**
 * Read when the module loads, before a test can switch the environment. The password test leaves
 * it switched and relies on the hook below.
 */
const { environment } = settings

beforeEach(() => {
  settings.environment = environment
})

const precount = (user: ReturnType<typeof simulatedBackEnd>['user'], location = '7') =>
  callRestService({
    user,
    dpdomain: 'InvAudit.RestServices',
    method: 'GET',
    urlSuffix: url`/precount/status/BIN?islegacy=true&location=${location}`,
  })

test('the signature fits the address that is sent, whatever was scanned', async () => {
  const { user, requests, store } = simulatedBackEnd()
  // Each of these characters could break the query or be encoded differently on the way: the
  // slash, percent sign, quote, hash, ampersand, space and é.
  const scan = "a b/50%'#&é"
  store.precounts = [scan]
  // The simulated service refuses a request whose hash doesn't fit its path.
  expect(await precount(user, scan)).toMatchObject({ precountCompletionStatus: [{ code: '002' }] })
  // The slash arrives as %2F, not %252F: `encodeURI` escapes the percent sign a second time, and
  // `asSent` then undoes that. The quote becomes %27 in the same step.
  expect(requests[0].url).toMatch(/&location=a%20b%2F50%25%27%23%26%C3%A9$/)
  // Parsing the address must leave it unchanged. Otherwise the path that was signed would differ
  // from the one that is sent.
  expect(new URL(requests[0].url).href).toBe(requests[0].url)
})

test('all signed requests of a run carry the date of the first one', async () => {
  const { user, requests } = simulatedBackEnd()
  await precount(user)
  // Moves the clock an hour ahead, so a date taken afresh for the second request would differ from
  // the first.
  vi.useFakeTimers({ now: Date.now() + 3600_000 })
  await precount(user)
  vi.useRealTimers()
  const [first, second] = requests.map(({ headers }) => headers['kvt-svc-date'])
  expect(first).toMatch(/^\d\d\/\d\d\/\d{4} \d\d:\d\d:\d\d [ap]m$/)
  expect(second).toBe(first)
})

test('a request carries a token or a password, and only the internal network gets the password unencrypted', async () => {
  const credentials = async (changes: object) => {
    const { user, requests } = simulatedBackEnd()
    // The back end may refuse these credentials. Only the recorded headers matter, so a failure is
    // ignored.
    await precount({ ...user, password: 'päss', ...changes }).catch(() => {})
    const { 'kvt-svc-pwd': password, 'kvt-svc-usertoken': token } = requests[0].headers
    return { password, token }
  }
  expect(await credentials({ token: 't' })).toEqual({ token: 't' })
  // An undefined token sends neither header, whereas the empty token below makes the call fall
  // back to the password.
  expect(await credentials({ token: undefined })).toEqual({})
  const { password } = await credentials({ token: '' })
  expect(password).toBe(Encryption.encrypt('päss'))
  expect(Encryption.decrypt(password)).toBe('päss')
  // The first 16 bytes of the decoded value are the initialisation vector, placed before the
  // encrypted text.
  expect(Buffer.from(password, 'base64').subarray(0, 16).toString('base64')).toBe(
    settings.signing.initialisationVector,
  )
  settings.environment = 'prodint'
  expect(await credentials({ token: '' })).toEqual({ password: 'päss' })
})

// The expected names are in lower case and in alphabetical order, because the recorded ones are
// sorted before the comparison.
test.each<[string, Partial<Parameters<typeof callRestService>[0]>, string[]]>([
  [
    'InvAudit.CMSServices',
    { ignoreDefaultHeaders: true, auditId: '9', AuditType: 'X' },
    ['auditid', 'countrycode', 'division', 'storenumber', 'userid'],
  ],
  [
    'InvAudit.AuditSchedule',
    { ignoreDefaultHeaders: true, AuditType: 'X' },
    ['audittype', 'countrycode', 'division', 'storenumber', 'userid'],
  ],
  [
    'APIM',
    { ignoreDefaultHeaders: true, headers: { accept: 'a', 'kvt-api-key': 'own' } },
    ['accept', 'kvt-api-key'],
  ],
  ['Downstock', { headers: { Accept: 'a' } }, ['accept', 'kvt-api-key']],
  ['Location', { ignoreDefaultHeaders: true }, []],
  ['Location', { logMsg: 'm' }, ['kvt-svc-logmsg']],
])('each service gets its own headers: %s', async (dpdomain, options, names) => {
  const { user, requests, spoilNext } = simulatedBackEnd()
  // An empty JSON object passes both reply checks, so the call succeeds and only its headers are
  // tested.
  spoilNext({ body: '{}' })
  await callRestService({ user, dpdomain: dpdomain as 'APIM', method: 'GET', urlSuffix: '/x', ...options })
  expect(Object.keys(requests[0].headers).sort()).toEqual(names)
  if (dpdomain === 'APIM') expect(requests[0].headers['kvt-api-key']).toBe('own')
})

test('how REST calls fail', async () => {
  const { user, spoilNext } = simulatedBackEnd()
  const call = { user, method: 'GET', urlSuffix: '/x', dpdomain: 'Receiving' } as const
  spoilNext({ status: 500, body: '{"why":1}' })
  await expect(callRestService(call)).rejects.toEqual({ errorCode: 500, error: { why: 1 }, errorDesc: '' })
  // The cloud call reports the fixed text "500" whatever the status was, here 404. The REST call
  // above passes on the real status as a number.
  spoilNext({ status: 404 })
  await expect(callCloudService({ ...call, site: '7' })).rejects.toMatchObject({
    errorCode: '500',
    site: '7',
  })
  spoilNext({ body: '' })
  await expect(callRestService(call)).rejects.toMatchObject({ errorCode: -1 })
  // A raw line break isn't allowed inside a JSON string, so the body can't be parsed. It stays a
  // text that starts with a brace, which gives the code "-2".
  spoilNext({ body: '{"status":"a raw\nline break"}' })
  await expect(callRestService(call)).rejects.toMatchObject({ errorCode: '-2' })
  // The same empty body that failed above is accepted here, because "any" skips both reply checks.
  spoilNext({ body: '' })
  expect(await callRestService({ ...call, responseType: 'any' })).toBe('')
  // For this service a 404 yields no failure record, so the call resolves to undefined instead of
  // rejecting.
  spoilNext({ status: 404 })
  expect(await callRestService({ ...call, dpdomain: 'DownstockImageFailover' })).toBeUndefined()
  spoilNext('silence')
  const cancelled = callRestService(call)
  await Promise.resolve()
  $kvServiceManager.cancelAllRequests()
  await expect(cancelled).rejects.toMatchObject({ errorCode: -1, aborted: true })
})

test('no request is sent if a scan would change the path, or if the deployment lacks the service', async () => {
  const { user, requests } = simulatedBackEnd()
  const call = { user, method: 'GET', dpdomain: 'Ostrel' } as const
  // Two dots would climb a level when the address is resolved, turning items/../outs into outs.
  await expect(callRestService({ ...call, urlSuffix: url`items/${'..'}/outs` })).rejects.toMatchObject({
    errorCode: -1,
  })
  const { Ostrel } = settings.services
  settings.services.Ostrel = ''
  await expect(callRestService({ ...call, urlSuffix: 'x' })).rejects.toMatchObject({ errorCode: -1 })
  // The hook restores only the environment, so the service's address has to be put back here for
  // later tests.
  settings.services.Ostrel = Ostrel
  expect(requests).toEqual([])
})

// Store numbers are brought to five digits: 123 is padded to 00123, and 123456 keeps its last
// five, 23456. GB and UK share the ending "uk".
test.each([
  ['123', 'US', 'isp.s00123.us'],
  ['1234', 'GB', 'isp.s01234.uk'],
  ['123456', 'UK', 'isp.s23456.uk'],
])('store %s in %s', (site, country, host) => {
  expect(buildUrl({ site, country })).toBe(`https://${host}.${settings.storeDomain}:60402/services`)
})

test('the health of the store’s server', async () => {
  const { user, requests, spoilNext } = simulatedBackEnd()
  spoilNext({ body: 'well' })
  expect(await CheckBYODServicesPublic.GetHealthCheck({ user })).toMatchObject({ status: 200, data: 'well' })
  expect(requests[0].url).toBe(
    `https://wsp.s01234.us.${settings.storeDomain}:61000/MobileDMAdmin/healthcheck`,
  )
})

test('only the UK has a markdown registry of its own', () => {
  const { Vesk } = settings.services
  expect(['UK', 'GB', 'US', 'CL'].map((country) => getURL('Vesk', country))).toEqual([
    Vesk.uk,
    Vesk.us,
    Vesk.us,
    Vesk.us,
  ])
})

test('the hash is an HMAC-SHA256', () => {
  // The accented letters in both key and data make the hashes agree only if both are encoded as
  // UTF-8, as Node does with strings.
  expect(Encryption.createHMAC('kéy', 'dáta')).toBe(
    createHmac('sha256', 'kéy').update('dáta').digest('base64'),
  )
})
