/*
 * Checks when usage records are sent and what they hold, with a fake clock that moves only when a
 * test advances it. The records are read back from what the simulated log collector received.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { settings } from '@/core/settings'
import { user } from '@/core/user'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { LoggingServices } from './logging'

/**
 * Kept so that the change made by the last test can be undone.
 */
const { environment } = settings
let logged: () => Record<string, any>[]

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2027, 0, 1) })
  Object.assign(user.getUser(), { userid: 'abc', site: '100', country: 'US' })
  const backEnd = simulatedBackEnd()
  logged = () => backEnd.logged.map(({ body }) => JSON.parse(body).event)
})

afterEach(() => {
  vi.useRealTimers()
  settings.environment = environment
})

/**
 * The function is made as a property because the session records a call under the function's own
 * name, here "GetSomething".
 */
const takes = (ms: number, failure?: unknown) =>
  ({
    GetSomething: () =>
      new Promise<string>((resolve, reject) =>
        setTimeout(() => (failure ? reject(failure) : resolve('it')), ms),
      ),
  }).GetSomething

test('one record arrives 2 s after the session’s last call', async () => {
  const session = LoggingServices.StartSession()
  void session.callService(takes(1000), {})
  // Logged while the first call is still running, so the record has to wait for it.
  LoggingServices.LogEvent({ appSection: 'Landing Page', version: '2.2.4', upc: '7' }, session)
  await vi.advanceTimersByTimeAsync(2500)
  // The 2 s after the first call run out while this call is under way.
  const failure = { errorCode: '100', errorDesc: 'empty', startTime: 1 }
  const failing = session.callService(takes(3000, failure), {})
  // Both are awaited together: the call can't settle unless the clock moves, and its rejection
  // needs a handler by then. `toBe` checks that the very same failure is passed on.
  await expect(Promise.all([failing, vi.advanceTimersByTimeAsync(3000)])).rejects.toBe(failure)
  // The second call ran from 2.5 s to 5.5 s, so the record is due at 7.5 s. This stops at 7.499 s.
  await vi.advanceTimersByTimeAsync(1999)
  expect(logged()).toEqual([])
  // The record must still name the associate who made the calls.
  user.updateUser({ userId: 'next' })
  // One millisecond completes the wait, the other leaves room for the zero-delay timer before
  // sending. The total of 5.5 s is 7.5 s less the 2 s of waiting.
  await vi.advanceTimersByTimeAsync(2)

  expect(logged()).toEqual([
    {
      timestamp: expect.stringContaining('2027-01-01T00:00:07.50'),
      userid: 'abc',
      site: '00100',
      country: 'US',
      site_type: 'KORVO',
      app_name: 'ORU',
      version: '2.2.4',
      page: '',
      device_type: { os: 'N/A', hardware: { category: 'BYOD', build: '' } },
      environment: 'cert',
      appSection: 'Landing Page',
      upc: '7',
      services: [
        {
          name: 'GetSomething',
          time_called: '2027-01-01T00:00:00.000Z',
          time_responded: '2027-01-01T00:00:01.000Z',
          total_time: 1,
          successful: true,
        },
        expect.objectContaining({ name: 'GetSomething', total_time: 3, successful: false }),
      ],
      total_time_taken: 5.5,
    },
  ])
  // The failure's code "100" has become a number.
  expect(session.recordArray()).toEqual([
    { name: 'GetSomething', success: true, statusCode: 200, statusDesc: 'Success', serviceTimeTaken: 1 },
    { name: 'GetSomething', success: false, statusCode: 100, statusDesc: 'empty', serviceTimeTaken: 3 },
  ])
})

test('a record without calls is sent at once, and the screen can set its fields', async () => {
  // A missing version and the unreplaced placeholder both turn into "TEST".
  for (const version of [undefined, '#VERSION#', '2.2.4']) LoggingServices.LogEvent({ version, page: 'own' })
  // Moves no time, but lets pending promises run so that the posts arrive.
  await vi.advanceTimersByTimeAsync(0)
  expect(logged()).toEqual([
    expect.objectContaining({ version: 'TEST', page: 'own' }),
    expect.objectContaining({ version: 'TEST' }),
    expect.objectContaining({ version: '2.2.4' }),
  ])
  expect(logged()[0]).not.toHaveProperty('services')
})

test.each([
  ['Mozilla/5.0 (Linux; Android 4.4.4; MC40N0 Build/KPV21) Chrome/64 (KHTML)', 'Android 4.4.4', 'MC40', 'N0'],
  ['Mozilla/5.0 (Macintosh; Intel)', 'Intel', 'Unknown', 'XX'],
  ['a browser', undefined, 'Unknown', 'XX'],
])(
  'on the internal network, the record names the device from the user agent "%s"',
  async (agent, os, category, build) => {
    // Makes the record describe the device instead of "BYOD". The first word of the third part is
    // cut before its last two characters: "MC40N0" gives "MC40" and "N0". Without a third part,
    // "UnknownXX" is cut likewise.
    settings.environment = 'prodint'
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
    LoggingServices.LogEvent({})
    await vi.advanceTimersByTimeAsync(0)
    expect(logged()[0].device_type).toEqual({ os, hardware: { category, build } })
  },
)
