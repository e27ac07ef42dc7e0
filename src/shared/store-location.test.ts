/*
 * Checks how the store's location numbers are fetched, cached and fetched again, with the
 * associate and the two back-end operations replaced by mocks. The cache is the real one, so it is
 * emptied before each test, and the default replies are restored. The tests then change the site
 * or a reply and look at results, calls and cache.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache, forgetStore } from '@/core/app-cache'
import { $storeLocationUtil } from './store-location'

const associate = vi.hoisted(() => ({ country: 'US', site: '1234' }))
const wrapper = vi.hoisted(() => ({ GetStoreAlignment: vi.fn(), GetNextGenLocations: vi.fn() }))
vi.mock('@/core/user', () => ({ user: { getUser: () => associate } }))
vi.mock('@/back-end/operations/store', () => ({ StoreServicesPublic: wrapper }))

const alignment = (...starts: string[]) => ({
  businessUnitDetail: [
    {
      businessUnit: {
        glnNumber: starts.map((start, index) => ({ number: `gln${index}`, effectiveDateRange: { start } })),
      },
    },
  ],
})

/**
 * There are two sales floors here. The later entry overwrites the earlier one, so the tests expect
 * "floor" and not "old floor".
 */
const entities = [
  { stereoType: 'StoreSalesFloor', sgln: 'old floor' },
  { stereoType: 'StoreBackRoom', sgln: 'backroom' },
  { stereoType: 'StoreSalesFloor', sgln: 'floor' },
]

beforeEach(() => {
  forgetStore()
  associate.site = '1234'
  // gln1 and gln2 share the newest date. Only a strictly later start replaces the number found so
  // far, so gln1 wins the tie.
  wrapper.GetStoreAlignment.mockReset().mockResolvedValue(
    alignment('2019-01-01T00:00:00.000Z', '2021-06-01T00:00:00.000Z', '2021-06-01T00:00:00.000Z'),
  )
  wrapper.GetNextGenLocations.mockReset().mockResolvedValue({ entities })
})

test('the location numbers are loaded once, for the newest number of the store', async () => {
  const halves = { SalesFloor: 'floor', Backroom: 'backroom' }
  expect(await $storeLocationUtil.getSFBRSGLN()).toEqual(halves)
  expect(await $storeLocationUtil.getSFBRSGLN()).toEqual(halves)
  expect(wrapper.GetNextGenLocations).toHaveBeenCalledOnce()
  expect(wrapper.GetNextGenLocations.mock.calls[0]![0]).toMatchObject({
    gln: 'gln1',
    nodeLocation: 'StoreSalesFloor,StoreBackRoom',
  })

  // GLN is in the cache by now, so without `retry` nothing is fetched and the result is undefined,
  // not a promise.
  expect($storeLocationUtil.addGLNtoCache()).toBeUndefined()
  wrapper.GetStoreAlignment.mockResolvedValue(alignment('2022-01-01T00:00:00.000Z'))
  expect(await $storeLocationUtil.addGLNtoCache(true)).toBe('gln0')
})

test('after a failure, the next call tries again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // A failed request leaves no SFBRSGLN in the cache, so the second call asks again and gets the
  // default reply.
  wrapper.GetNextGenLocations.mockRejectedValueOnce({ errorCode: '500' })
  expect(await $storeLocationUtil.getSFBRSGLN()).toBeUndefined()
  expect(await $storeLocationUtil.getSFBRSGLN()).toBeDefined()

  wrapper.GetStoreAlignment.mockResolvedValue({ businessUnitDetail: [] })
  await expect($storeLocationUtil.addGLNtoCache(true)).rejects.toThrow()
})

test('a late reply for the former store is not used for the new one', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // The site changes while the request is under way. "US 1234" from before the call then differs
  // from "US 77", so the reply is rejected before it can be cached.
  wrapper.GetNextGenLocations.mockImplementation(async () => {
    associate.site = '77'
    forgetStore()
    return { entities }
  })
  expect(await $storeLocationUtil.getSFBRSGLN()).toBeUndefined()
  expect(appCache().has('SFBRSGLN')).toBe(false)
})
