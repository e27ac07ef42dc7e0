import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { settings } from '@/core/settings'
import { simulatedBackEnd } from '../../../../../simulator/in-process'
import { FSSBaseWebservice } from './FSSBaseWebservice'
import { FSSDepartmentService } from './FSSDepartmentService'
import { FSSPlanService } from './FSSPlanService'

let backEnd: ReturnType<typeof simulatedBackEnd>

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-03-05T14:07:09Z'), toFake: ['Date'] })
  backEnd = simulatedBackEnd()
  // A new user for each test, as the service remembers former ones.
  backEnd.user.userid = `somebody${Math.random()}`
})
afterEach(() => void vi.useRealTimers())

const base = `${settings.services.FeatureSpace}/mfe-services/api/`
const asked = () => backEnd.requests.splice(0).map(({ url }) => url.replace(base, ''))
const later = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)
const confirm = (itemId = '01234567890') =>
  FSSPlanService.confirmSet({ user: backEnd.user, itemIds: [itemId] })

// The simulated service refuses requests with a wrong signature or without a cookie.
test('the associate is authorized before the first request, and again after ten minutes', async () => {
  const { user } = backEnd
  await confirm()
  expect(JSON.parse(backEnd.requests[0]!.body)).toEqual({ storeNumber: 1234, loginName: user.userid })
  expect(backEnd.requests[0]!.headers.exactmoment).toBe('05 Mar 2025 14:07:09')
  await confirm()
  expect(asked()).toEqual(['user/authorize', 'feature/confirm/v2', 'feature/confirm/v2'])
  later(10)
  await confirm()
  expect(asked()).toEqual(['user/authorize', 'feature/confirm/v2'])
})

test('after a 403, the associate is authorized again and the request is sent once more', async () => {
  await confirm()
  backEnd.store.featureSpace.sessions = {}
  asked()
  await confirm()
  expect(asked()).toEqual(['feature/confirm/v2', 'user/authorize', 'feature/confirm/v2'])
  for (let time = 0; time < 2; time++) backEnd.spoilNext({ status: 403 }, 'confirm/v2')
  await expect(confirm()).rejects.toMatchObject({ status: 403 })
  expect(asked()).toHaveLength(3)
  backEnd.spoilNext({ status: 401 })
  await expect(confirm()).rejects.toMatchObject({ status: 401 })
  expect(asked()).toHaveLength(1)
})

test('a confirmation without a reply fails, so that it can be sent again', async () => {
  await confirm()
  vi.useFakeTimers()
  backEnd.spoilNext('silence', 'confirm/v2')
  const lost = expect(confirm()).rejects.toMatchObject({ status: -1 })
  await vi.advanceTimersByTimeAsync(20_000)
  await lost
})

test('each associate confirms in their own name, even if two sign in at the same time', async () => {
  const first = { ...backEnd.user }
  await FSSBaseWebservice.authenticate({ user: first })
  backEnd.user.userid += ' and another'
  const arrive = backEnd.hold('authorize')
  const late = FSSBaseWebservice.authenticate({ user: first })
  await confirm('1')
  arrive()
  await late
  await confirm('2')
  expect(backEnd.store.featureSpace.confirmations.map(({ loginName }) => loginName)).toEqual([
    backEnd.user.userid,
    backEnd.user.userid,
  ])
})

test('departments are cached for six minutes and for one associate, and every caller gets a copy', async () => {
  const read = () => FSSDepartmentService.getData({ user: backEnd.user })
  backEnd.spoilNext({ status: 500 }, 'departments')
  await expect(read()).rejects.toMatchObject({ status: 500 })
  const [one, other] = [await read(), await read()]
  one.length = 0
  expect([other.length, (await read()).length]).toEqual([5, 5])
  expect(asked()).toEqual(['user/authorize', 'departments', 'departments'])
  later(6)
  await read()
  expect(asked()).toEqual(['departments'])
  backEnd.user.userid += '!'
  await read()
  expect(asked()).toEqual(['user/authorize', 'departments'])
})

test('special characters of a scan are escaped in the path, and a search names its departments', async () => {
  const { user } = backEnd
  await FSSPlanService.getDetails({ user, itemId: "12/3? é'%" })
  const departments = [{ number: 7 }, { number: 14 }]
  await FSSPlanService.getReadyToSet({ user, departments, fixtureId: 0 })
  await FSSPlanService.getList({ user, departments: [], startDate: new Date(2026, 1, 14) })
  backEnd.spoilNext({ body: '{"featuresScanned":1}' }, '4101')
  await FSSPlanService.confirmSet({ user, itemIds: ['1'], planId: 4101 })
  expect(asked().slice(1)).toEqual([
    'feature/item/12%2F3%3F%20%C3%A9%27%25/v2',
    'feature/list/ready?departments=7&departments=14&fixtureType=0',
    'feature/list/2026-02-14',
    'feature/confirm/v2/4101',
  ])
})

const plan = (count: number) => ({
  startDate: '2025-12-13T23:30:00Z',
  endDate: '2026-01-30T00:00:00Z',
  featureItems: [{ upc: '1', assortmentItems: Array.from({ length: count }, (_, upc) => ({ upc })) }],
})

test('a feature has its fiscal weeks, and at most ten items of an assortment', async () => {
  const { user, spoilNext } = backEnd
  const answers = async (body: string) => {
    spoilNext({ body }, 'v2')
    return FSSPlanService.getById({ user, featureId: '1' })
  }
  const [full, over] = await answers(JSON.stringify([plan(10), plan(11)]))
  expect([full!.startKVWeek, full!.endKVWeek]).toEqual([46, 52])
  const counts = [full, over].map((one) => {
    const [item] = one!.featureItems
    return [item!.assortmentItems.length, item!.additionalAssortmentCount]
  })
  expect(counts).toEqual([
    [10, 0],
    [10, 1],
  ])
  expect(await answers(JSON.stringify(plan(0)))).toHaveLength(1)
  for (const none of ['', '{}', '[]']) expect(await answers(none)).toEqual([])
  await expect(answers('OK')).rejects.toBeTruthy()
  await expect(answers('{"error":{"code":"999"}}')).rejects.toBeTruthy()
})

test.each(['', '{}', '"SUCCESS"', 'OK', '{"error":{"code":"100"},"otherFeatures":0}'])(
  'the reply %j confirms a feature',
  async (body) => {
    backEnd.spoilNext({ body }, 'confirm/v2')
    expect(await confirm()).toMatchObject({ featuresScanned: 0, invalidItemIds: [], relatedItems: [] })
  },
)

test('a web page is no reply, not even to the authorization', async () => {
  const body = '<!DOCTYPE html><html><body>Sign in</body></html>'
  for (const operation of ['authorize', 'confirm/v2']) {
    backEnd.spoilNext({ body }, operation)
    await expect(confirm()).rejects.toMatchObject({ errorCode: '-2' })
  }
  expect(asked()).toEqual(['user/authorize', 'user/authorize', 'feature/confirm/v2'])
})
