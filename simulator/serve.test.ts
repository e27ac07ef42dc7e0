// @vitest-environment node
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { simulated } from './serve.ts'

let server: Server
let base: string

// Port 0 lets the system choose a free port, so the base address is known only once the server
// listens.
beforeAll(async () => {
  const serve = simulated()
  server = createServer((request, response) => serve(request, response, () => response.end('not simulated')))
  await new Promise<void>((done) => server.listen(0, done))
  base = `http://localhost:${(server.address() as AddressInfo).port}`
})
afterAll(() => server.close())
// All tests share one simulation, so each starts with a new store and without requests or faults.
beforeEach(() => ask('POST', '/simulator/reset'))

/**
 * Without a record no body is sent, since `fetch` refuses a GET request that has one.
 */
const ask = (method: string, path: string, record?: unknown) =>
  fetch(base + path, { method, body: record === undefined ? undefined : JSON.stringify(record) })
const json = async (path: string) => (await ask('GET', path)).json()
/**
 * The escaped characters in the query show whether the relay passes the address on unchanged.
 */
const call = (operation: string, signal?: AbortSignal) =>
  fetch(`${base}/relay/https://gateway.test:8443/a/${operation}?q=a%20b%2F1`, {
    method: 'POST',
    body: '<a/>',
    signal,
  })

describe('requests', () => {
  it('are listed as a device would have sent them, until the list is emptied', async () => {
    await call('first')
    await call('second')
    // The back end knows no such operation, hence the 404, but the request is listed all the same.
    expect(await json('/simulator/requests')).toMatchObject([
      {
        operation: 'first',
        method: 'POST',
        url: 'https://gateway.test:8443/a/first?q=a%20b%2F1',
        headers: { host: 'gateway.test:8443' },
        body: '<a/>',
        answer: { status: 404 },
      },
      { operation: 'second' },
    ])
    await ask('DELETE', '/simulator/requests')
    expect(await json('/simulator/requests')).toEqual([])
  })

  it('are marked when the client closes the connection', async () => {
    // The long delay keeps the reply open until the client gives up.
    await ask('POST', '/simulator/faults', { operation: 'slow', delay: 60000 })
    const going = new AbortController()
    const answer = call('slow', going.signal)
    // Aborting earlier could stop the request before the server has listed it.
    await vi.waitFor(async () => expect(await json('/simulator/requests')).toHaveLength(1))
    going.abort()
    await expect(answer).rejects.toThrow()
    // The server notices the closed connection a little later, so this asks repeatedly.
    await vi.waitFor(async () => expect(await json('/simulator/requests')).toMatchObject([{ dropped: true }]))
  })
})

describe('faults', () => {
  it('spoil the next replies of their operation, in the order in which they were set', async () => {
    // The three faults and the calls write the operation in different cases, and still belong
    // together.
    await ask('POST', '/simulator/faults', { operation: 'GetItem', status: 503, times: 2 })
    await ask('POST', '/simulator/faults', { operation: 'getitem', body: '<late/>' })
    await ask('POST', '/simulator/faults', { operation: 'GETITEM', drop: true })

    // Another operation gets its usual reply and uses up none of the faults.
    expect((await call('other')).status).toBe(404)
    expect((await call('getItem')).status).toBe(503)
    expect((await call('getItem')).status).toBe(503)
    const spoilt = await call('getItem')
    // A fault with only a body is sent with status 200.
    expect([spoilt.status, await spoilt.text()]).toEqual([200, '<late/>'])
    // The broken connection makes `fetch` fail instead of returning a status.
    await expect(call('getItem')).rejects.toThrow()
    // All four spoiled replies are used up, so the back end answers again.
    expect((await call('getItem')).status).toBe(404)
  })

  // In turn: no operation, no effect, a status that is no number, and a misspelt name.
  it.each([
    { status: 500 },
    { operation: 'a' },
    { operation: 'a', status: 'bad' },
    { operation: 'a', delya: 1 },
  ])('with the record %j are refused', async (fault) => {
    expect((await ask('POST', '/simulator/faults', fault)).status).toBe(400)
    // A refused fault must not stay in the list.
    expect(await json('/simulator/faults')).toEqual([])
  })
})

describe('the store', () => {
  it('takes the records that are laid over it, until it is reset', async () => {
    const before = await json('/simulator/store')
    // Some values deliberately have another type than in the store, such as the clock status as
    // text and the site as a number.
    await ask('PUT', '/simulator/store', {
      features: ['@UA-BIN'],
      clockStatus: '2',
      user: { userid: 'ab12cd', site: 512, country: 'CA' },
      items: [
        { upc: 1234567890, shelfCapacityQty: '18' },
        // With its check digit, as printed on the item.
        { upc: '077777777770', description: 'MAC & CHEESE', isRecalled: 'false' },
      ],
    })

    const { user } = await json('/DevUser/components/dev-user.json')
    // The domain wasn't given, so the new user takes it from the one signed in before.
    expect(user).toMatchObject({ userid: 'ab12cd', site: '512', country: 'CA', domain: 'store' })
    const store = await json('/simulator/store')
    // The site of the user moves the whole store, and the division, which wasn't given, stays.
    expect(store).toMatchObject({ features: ['@UA-BIN'], clockStatus: 2, site: '512', division: '1' })
    // Two items were given, but one is on file already, so the list grows by one.
    expect(store.items).toHaveLength(before.items.length + 1)
    // UPCs are compared as numbers, so 1234567890 finds the item despite any leading zeros. Its
    // other fields are kept.
    expect(store.items[0]).toEqual({ ...before.items[0], shelfCapacityQty: 18 })
    // The new item is stored without its check digit, and the text "false" becomes a real false.
    expect(store.items.at(-1)).toMatchObject({ upc: '07777777777', onHandQty: 0, isRecalled: false })

    await ask('POST', '/simulator/reset')
    expect(await json('/simulator/store')).toEqual(before)
  })

  // The last two records also hold a valid site, which must not be taken over when another part is
  // wrong.
  it.each([
    [['a list']],
    [{ features: '@UA-BIN' }],
    [{ clockStatus: 'out' }],
    [{ site: '7', clokStatus: 2 }],
    [{ site: '7', items: [{ upc: 'x' }] }],
  ])('refuses the whole record %j if one value is wrong', async (record) => {
    expect((await ask('PUT', '/simulator/store', record)).status).toBe(400)
    // Still the initial values, because everything is checked before the first change.
    expect(await json('/simulator/store')).toMatchObject({ site: '1234', clockStatus: 1 })
  })
})
