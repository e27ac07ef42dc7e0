/*
 * Runs `network.send` against a stubbed `fetch` or `XMLHttpRequest` and compares the reply with
 * what was sent. `answer` installs a fetch that records its requests in the shared list `sent`,
 * and `ask` fills in a plain GET and a fresh handle. The hook after each test removes the stubs
 * and empties the list. It doesn't restore the page address that the last test changes, so tests
 * that need an ordinary page have to run before that one.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { AbortHandle } from '@/core/requests-under-way'
import { settings } from '@/core/settings'
import { network } from './network'

settings.relay = ''

declare const jsdom: { reconfigure: (to: { url: string }) => void }

const sent: Request[] = []
const answer = (body: BodyInit, headers = {}) =>
  vi.stubGlobal('fetch', async (request: Request) => {
    sent.push(request)
    return new Response(body, { headers })
  })
const ask = (more = {}, handle = new AbortHandle()) =>
  network.send({ method: 'GET', url: 'https://a.test/', headers: {}, ...more }, handle)

afterEach(() => {
  vi.unstubAllGlobals()
  sent.length = 0
})

test('answers are not cached, and other servers get cookies only if the call asks for it', async () => {
  vi.stubGlobal(
    'Request',
    class {
      /**
       * Copies the options onto the instance, so the assertion sees exactly the cache and
       * credentials that were passed.
       */
      constructor(_: string, options: object) {
        Object.assign(this, options)
      }
    },
  )
  answer('')
  await ask({ withCookies: true })
  await ask()
  expect(sent.map(({ cache, credentials }) => [cache, credentials])).toEqual([
    ['no-store', 'include'],
    ['no-store', 'same-origin'],
  ])
})

test.each([
  ['utf-8, unless it says otherwise', 'text/plain', 'Crème'],
  ['what the header names', 'text/xml; charset="ISO-8859-1"', 'Crème'],
  ['what the XML names', 'text/xml', '<?xml version="1.0" encoding="ISO-8859-1"?><a>Crème</a>'],
])('an answer is read as %s', async (_, type, text) => {
  // In Latin-1 the è is the single byte E8, which isn't valid UTF-8 here. These rows pass only if
  // the bytes are decoded again with the named charset.
  answer(Buffer.from(text, /ISO/.test(type + text) ? 'latin1' : 'utf8'), { 'content-type': type })
  expect((await ask()).body).toBe(text)
})

test('a request that is cancelled or can’t reach the server has the status -1', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError()))
  expect((await ask()).status).toBe(-1)
  // This fetch never settles, and without AbortController there is no signal either. Only the
  // handle's release can end the wait.
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  vi.stubGlobal('AbortController', undefined)
  const handle = new AbortHandle()
  const given = ask({}, handle)
  handle.release()
  expect((await given).status).toBe(-1)
})

test('opened from files, the app uses XMLHttpRequest only for changes, or if fetch fails', async () => {
  const older: string[] = []
  jsdom.reconfigure({ url: 'file:///app/index.html' })
  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      status = 200
      onload = () => {}
      open = (method: string) => older.push(method)
      getAllResponseHeaders = () => ''
      send = () => this.onload()
    },
  )
  answer('')
  await ask()
  await ask({}, new AbortHandle('step'))
  expect([sent.length, older]).toEqual([2, []])
  // Neither call counts as a read: one isn't a GET, the other has the purpose "change". Both skip
  // fetch, so `sent` stays at 2.
  await ask({ method: 'POST' })
  await ask({}, new AbortHandle('change'))
  expect([sent.length, older]).toEqual([2, ['POST', 'GET']])
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError()))
  // The rejected fetch becomes the no-answer reply, and since this is a read, it goes out once
  // more as the third XMLHttpRequest.
  expect((await ask()).status).toBe(200)
  expect(older).toHaveLength(3)
})
