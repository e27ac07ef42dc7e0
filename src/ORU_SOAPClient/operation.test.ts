/*
 * Exercises callStore through one sample operation, whose single list of fields and single adapter
 * serve both the store's server and the gateway. Replies are queued on the simulated back end
 * before the call; afterwards the tests look at the last request sent and at what the adapter or
 * the failure handed back. Each test sets appScope.isBYOD itself, because that choice of transport
 * is shared state. The later tests cover a reply without its element, a server that never answers
 * and a cancelled call.
 */
import { expect, test, vi } from 'vitest'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { simulatedBackEnd } from '../../simulator/in-process'
import { list } from './adapters/base-adapter.service'
import { callStore, differs, filled, input } from './operation'
import { $kvServiceManager } from './service-manager/serviceManager.service'

const user = simulatedBackEnd().user

/**
 * The fields cover the cases in which the two bodies part: an empty text inside filled and an
 * undefined member leave no trace in either, and appName is for the gateway only.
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
    reply: 'getBinListResponse',
    // With list, one binList, several or none all become an array, so the empty reply gives [] and
    // not undefined.
    adapter: ({ binList }, times) => ({ bins: list(binList), ...times }),
  })

test.each([
  [
    false,
    '<a:getBinListResponse><binList><SGLN> 7 </SGLN><x/></binList></a:getBinListResponse>',
    [{ SGLN: '7', x: '' }],
  ],
  [false, '<a:getBinListResponse/>', []],
  [true, { getBinListResponse: { binList: [{ SGLN: '7' }, { SGLN: '8' }] } }, [{ SGLN: '7' }, { SGLN: '8' }]],
])('one list of fields, one adapter, both transports (gateway: %s)', async (isBYOD, reply, bins) => {
  const { requests, spoilNext } = simulatedBackEnd()
  appScope.isBYOD = isBYOD
  // A gateway call fetches an access token first, so the token has to be queued ahead of the
  // answer, which would otherwise be taken for it.
  if (isBYOD) spoilNext({ body: '{"access_token":"t"}' })
  spoilNext({
    body:
      typeof reply === 'string'
        ? `<s:Envelope xmlns:s="urn:s" xmlns:a="urn:a"><s:Body>${reply}</s:Body></s:Envelope>`
        : JSON.stringify(reply),
  })
  expect((await getBins()).bins).toEqual(bins)

  // The last request is the operation itself; on the gateway the token request precedes it.
  const { url, body, headers } = requests.at(-1)!
  if (isBYOD) {
    expect(url).toMatch(/\/getBinList$/)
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
    // XML cannot hold the control character U+001D, so it is dropped here while JSON keeps it.
    // Children of items carry the prefix because items is listed as qualified; aisle, inside bin,
    // does not.
    expect(body).toContain(
      '<ns:getBinListRequest><ns:input><userId>mlopez7</userId><languageCode>101</languageCode>' +
        '<store><site>1234</site><country>US</country></store></ns:input>' +
        '<ns:bin><aisle>A&amp;B &lt;&quot;&quot;&gt;</aisle></ns:bin>' +
        '<ns:items><ns:item><upc>1</upc></ns:item><ns:item><upc>2</upc></ns:item></ns:items></ns:getBinListRequest>',
    )
  }
})

test('a reply without the operation’s element, and an adapter that raises, fail the call', async () => {
  appScope.isBYOD = false
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { spoilNext } = simulatedBackEnd()
  spoilNext({ body: '<Envelope><Body><other/></Body></Envelope>' })
  // The adapter's own message stays inside: callers get this fixed text.
  await expect(getBins()).rejects.toBe('error running adapter')
})

test('the server stays silent: the call ends after 20 s like any other failure; cancelled, it is marked', async () => {
  vi.useFakeTimers()
  appScope.isBYOD = false
  const { spoilNext, requests } = simulatedBackEnd()
  const failures: unknown[] = []
  const call = () => {
    spoilNext('silence')
    getBins().catch((failure) => failures.push(failure))
  }
  call()
  // One millisecond short of 20,000 nothing has failed yet; the next one ends the call.
  await vi.advanceTimersByTimeAsync(19999)
  expect(failures).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  expect(failures).toEqual([expect.objectContaining({ status: -1 })])
  expect(failures[0]).not.toHaveProperty('aborted')

  // Two calls are in flight, so cancelling has to reach both although each leaves the list as it
  // ends.
  call()
  call()
  $kvServiceManager.cancelAllRequests()
  await vi.advanceTimersByTimeAsync(0)
  expect(failures.slice(1)).toEqual([
    expect.objectContaining({ aborted: true }),
    expect.objectContaining({ aborted: true }),
  ])
  // Three calls made three requests: neither the time-out nor the cancelling led to a second
  // attempt.
  expect(requests).toHaveLength(3)
  // A failure must not carry the envelope along, with the password in it.
  expect(JSON.stringify(failures)).not.toMatch(/Password|<ns:/)
  vi.useRealTimers()
})
