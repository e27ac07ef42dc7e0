/*
 * Sends operations through `callStore` and `callRest` to a simulated back end and checks what goes
 * out, what comes back and which calls a cancellation ends. `spoilNext` sets the reply to a coming
 * request, and `requests` records what was sent. `appScope.isBYOD` chooses between the store's
 * server and the gateway; it is shared state, so the tests set it before they call. The calls
 * defined between the tests stand for the kinds of purpose: a read for a screen, changes, and a
 * read for the app itself.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appScope } from '@/core/app-scope'
import { $oruLoading, cancelPendingServiceCalls } from '@/core/overlays/loading'
import { $kvServiceManager } from '@/core/requests-under-way'
import { settings } from '@/core/settings'
import { simulatedBackEnd } from '../../simulator/in-process'
import { list } from './adapters/base'
import { callRest, callStore, differs, filled, input } from './operation'
import { StoreServicesPublic } from './operations/store'

const user = simulatedBackEnd().user
const { environment } = settings

// Some tests switch to another environment, which would otherwise carry over into the next ones.
beforeEach(() => {
  settings.environment = environment
})

/**
 * One definition for both transports. `service` gives the namespace and the action of the SOAP
 * call, and `gateway` the path of the JSON call.
 */
const getBins = (fields: object = {}) =>
  callStore({
    user,
    path: '/mobility/getBinList',
    account: 'inventory',
    service: 'GetBinList',
    gateway: '/getBinList',
    qualified: ['items'],
    fields: {
      getBinListRequest: {
        input: input(user, { languageCode: differs({ soap: '101', gateway: '102' }) }),
        bin: filled({ SGLN: '', aisle: 'A&B <"\u001d">' }),
        items: { item: [{ upc: 1 }, { upc: 2 }], left: undefined },
        appName: differs({ gateway: '?' }),
        ...fields,
      },
    },
    reads: 'getBinListResponse',
    // `list` makes an array of whatever came: a single element becomes a list of one, and a
    // missing one an empty list.
    adapter: ({ binList }, times) => ({ bins: list(binList), ...times }),
  })

test.each([
  [
    false,
    '<a:getBinListResponse><binList><SGLN> 7 </SGLN><x/></binList></a:getBinListResponse>',
    [{ SGLN: '7' }],
  ],
  [false, '<a:getBinListResponse/>', []],
  [true, { getBinListResponse: { binList: [{ SGLN: '7' }, { SGLN: '8' }] } }, [{ SGLN: '7' }, { SGLN: '8' }]],
])('one list of fields and one adapter serve both transports (gateway: %s)', async (isBYOD, reply, bins) => {
  const { requests, spoilNext } = simulatedBackEnd()
  appScope.isBYOD = isBYOD
  // Here the gateway call fetches a token first. Its reply must be queued ahead of the bins, or
  // the token request would use theirs up.
  if (isBYOD) spoilNext({ body: '{"access_token":"t"}' })
  spoilNext({
    body:
      typeof reply === 'string'
        ? `<s:Envelope xmlns:s="urn:s" xmlns:a="urn:a"><s:Body>${reply}</s:Body></s:Envelope>`
        : JSON.stringify(reply),
  })
  expect((await getBins()).bins).toEqual(bins)

  // The last request, because the one for the token may precede it.
  const { url, body, headers } = requests.at(-1)!
  if (isBYOD) {
    expect(url).toMatch(/\/getBinList$/)
    // The empty `SGLN` and the undefined `left` are gone, while the control character survives in
    // JSON. `languageCode` has the gateway's value.
    expect(JSON.parse(body)).toEqual({
      getBinListRequest: {
        input: { userId: 'mlopez7', languageCode: '102', store: { site: '1234', country: 'US' } },
        bin: { aisle: 'A&B <"\u001d">' },
        items: { item: [{ upc: 1 }, { upc: 2 }] },
        appName: '?',
      },
    })
  } else {
    expect(headers.soapaction).toMatch(
      /\/StoreSystems\/StoreServices\/wsdl\/GetBinList\/1\.0\/\/soap11\/GetBinList\/GetBinList$/,
    )
    // In XML the control character is dropped and the markup escaped. `item` has the prefix
    // because `items` is listed in `qualified`, but `upc`, one level deeper, has none. `appName`
    // is absent, as it has a value for the gateway alone.
    expect(body).toContain(
      '<ns:getBinListRequest><ns:input><userId>mlopez7</userId><languageCode>101</languageCode>' +
        '<store><site>1234</site><country>US</country></store></ns:input>' +
        '<ns:bin><aisle>A&amp;B &lt;&quot;&quot;&gt;</aisle></ns:bin>' +
        '<ns:items><ns:item><upc>1</upc></ns:item><ns:item><upc>2</upc></ns:item></ns:items></ns:getBinListRequest>',
    )
  }
})

/**
 * Names its element under `changes`, so its purpose is "change", and a reply without that element
 * would be no failure.
 */
const createPick = () =>
  callStore({
    user,
    path: '/createPick',
    account: 'inventory',
    service: 'CreatePick',
    gateway: '/createPick',
    fields: { createPick: {} },
    changes: 'createPickResponse',
  })

const sendFeedback = () =>
  callRest({ user, dpdomain: 'Mobility', method: 'POST', urlSuffix: '/x', changes: 'status' })

const soap = (content: string) => `<s:Envelope xmlns:s="urn:s"><s:Body>${content}</s:Body></s:Envelope>`

// `callStore` insists on the element of a read on both transports. `callRest` would take a missing
// one as empty.
test.each([
  [false, soap('<other/>')],
  [true, '{"other":{}}'],
])('a read fails without the element that it reads (gateway: %s)', async (isBYOD, body) => {
  appScope.isBYOD = isBYOD
  settings.environment = 'certint'
  vi.spyOn(console, 'error').mockImplementation(() => {})
  simulatedBackEnd().spoilNext({ body })
  // The adapter's own error names the missing element, but the caller gets this fixed text.
  await expect(getBins()).rejects.toBe('error running adapter')
})

// The last pattern matches only an empty text, so a call to `Pravon` must carry no headers at all.
test.each([
  ['OruConfig', false, settings.services.OruConfig + 'services/hunts', /kvt-svc-hash/],
  ['OruConfig', true, settings.gateway.SW.url + '/services/hunts', /kvt-api-key/],
  ['Pravon', false, settings.services.Pravon + 'services/hunts', /^$/],
] as const)(
  'calls to %s get their own address and headers (gateway: %s)',
  async (dpdomain, isBYOD, url, headers) => {
    appScope.isBYOD = isBYOD
    settings.environment = 'certint'
    const { requests, spoilNext } = simulatedBackEnd()
    spoilNext({ body: '{"SectionWorkHunt":[{"dept":7}]}' })
    const hunts = callRest({
      user,
      dpdomain,
      method: 'GET',
      urlSuffix: 'services/hunts',
      gateway: '/services/hunts',
      application: 'SW',
      reads: 'SectionWorkHunt',
    })
    // Without an adapter, the content of the element that `reads` names is the result.
    expect(await hunts).toEqual([{ dept: 7 }])
    expect(requests[0]).toMatchObject({ method: 'GET', url })
    expect(Object.keys(requests[0].headers).join()).toMatch(headers)
  },
)

test('a new lookup cancels reads for screens, but neither changes nor reads for the app itself', async () => {
  appScope.isBYOD = false
  const { spoilNext } = simulatedBackEnd()
  const ended: string[] = []
  const calls = { read: getBins, change: createPick, feedback: sendFeedback, config: getConfiguration }
  for (const [name, call] of Object.entries(calls)) {
    // Without a reply the call stays pending, so it can end only by being cancelled.
    spoilNext('silence')
    call().catch(() => ended.push(name))
  }
  // Marks the requests sent up to now. The read that starts after it must survive
  // `cancelReads(before)`, though it is of the same kind as the first.
  const before = $kvServiceManager.soFar()
  spoilNext('silence')
  getBins().catch(() => ended.push('later read'))
  $kvServiceManager.cancelReads(before)
  await settled()
  expect(ended).toEqual(['read'])
  $kvServiceManager.cancelAllRequests()
  await settled()
  // The first read, the three calls that were spared, and the later read.
  expect(ended).toHaveLength(5)
})

test('"Cancel" ends the call that the associate waits for, not an earlier change', async () => {
  appScope.isBYOD = false
  const { spoilNext } = simulatedBackEnd()
  const ended: string[] = []
  const start = (name: string, call: () => Promise<unknown>) => {
    spoilNext('silence')
    return call().catch(() => ended.push(name))
  }
  // The same operation as `count` below, but begun before the wait. So it is the time of the start
  // that decides here, not the purpose.
  void start('print', createPick)
  await settled()
  void $oruLoading.during(Promise.all([start('lookup', getBins), start('count', createPick)]))
  cancelPendingServiceCalls(true)
  await settled()
  // Sorted, because the order in which the two calls fail doesn't matter.
  expect(ended.sort()).toEqual(['count', 'lookup'])
  // Ends `print`, which would otherwise stay pending beyond this test.
  $kvServiceManager.cancelAllRequests()
})

const getConfiguration = () => StoreServicesPublic.AppConfig({ user, appVersion: '1', internal: true })

/**
 * A timer runs after the promise callbacks that are already queued, so failures have been noted by
 * then. It needs the real clock; the test below advances its simulated one by 0 ms instead.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

test('a call without a reply fails after 20 s; a cancelled call is marked as such', async () => {
  vi.useFakeTimers()
  appScope.isBYOD = false
  const { spoilNext, requests } = simulatedBackEnd()
  const failures: unknown[] = []
  const call = () => {
    spoilNext('silence')
    getBins().catch((failure) => failures.push(failure))
  }
  call()
  // One millisecond short of the limit nothing has failed yet, and the next one brings the
  // failure.
  await vi.advanceTimersByTimeAsync(19999)
  expect(failures).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  expect(failures).toEqual([expect.objectContaining({ status: -1 })])
  // This sets a timeout apart from a cancellation: both are failures, but only the cancelled call
  // is marked as `aborted`.
  expect(failures[0]).not.toHaveProperty('aborted')

  call()
  call()
  $kvServiceManager.cancelAllRequests()
  await vi.advanceTimersByTimeAsync(0)
  expect(failures.slice(1)).toEqual([
    expect.objectContaining({ aborted: true }),
    expect.objectContaining({ aborted: true }),
  ])
  // One request for each call: neither the timeout nor the cancellation led to a second try.
  expect(requests).toHaveLength(3)
  // A failure must not carry the request along, neither its credentials nor its fields.
  expect(JSON.stringify(failures)).not.toMatch(/Password|<ns:/)
  vi.useRealTimers()
})
