/*
 * Tests the store operations against a simulated back end: configuration, departments, locations,
 * alignment and the configuration file. Most tests call an operation and then check its adapted
 * result, the address it requested or the number of requests sent. One test feeds the
 * configuration adapter directly. Departments are kept between calls, so that memory is cleared
 * before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { forgetStore } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { settings } from '@/core/settings'
import { user as signedIn } from '@/core/user'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { StoreAdapterPublic } from '../adapters/store'
import { StoreServicesPublic } from './store'

beforeEach(() => {
  forgetStore()
  appScope.isBYOD = undefined
})

/**
 * With internal set, the request goes to the store's server. The first test overrides it with
 * false to reach the gateway.
 */
const config = { appVersion: '2.2.4', internal: true }

test('the configuration comes from the store’s server, or from the gateway on a personal device', async () => {
  const { user, requests, store } = simulatedBackEnd({ features: ['@UA-BIN'], language: '102' })
  const fromStore = await StoreServicesPublic.AppConfig({ user, ...config })
  expect(fromStore).toMatchObject({
    storeConfig: { divisionNbr: '1', language: { code: '102' } },
    features: [{ configName: '@UA-BIN', configValue: 'true' }],
  })
  // The adapter turns the access configuration into the features list and doesn't pass the
  // original on.
  expect(fromStore).not.toHaveProperty('userAccessConfig')
  // The host name carries the site padded to five digits: 1234 becomes s01234.
  expect(requests[0].url).toMatch(
    /^https:\/\/isp\.s01234\.us\..*:60402\/services\/mobility\/AppConfigService$/,
  )

  // Once the simulated device is personal, the internal route fails with status -1. The gateway
  // must then give the same adapted result as the store's server did.
  store.device = 'personal'
  await expect(StoreServicesPublic.AppConfig({ user, ...config })).rejects.toMatchObject({ status: -1 })
  expect(await StoreServicesPublic.AppConfig({ user, ...config, internal: false })).toEqual(fromStore)
  expect(requests.at(-1)!.body).toContain('"languageCode":"102","domain":"store","store":{"site":"1234"')
})

test('the departments are requested once in each store', async () => {
  // The second department has no description and gets an empty one, so its numAndDesc is just "7".
  // The third has no number to serve as a key and is left out.
  const { user, requests } = simulatedBackEnd({
    departments: [{ number: '13', description: 'PAPER GOODS' }, { number: '7' }, { description: 'DRINKS' }],
  })
  signedIn.updateUser({ userId: user.userid, siteId: user.site, countryCode: user.country })
  const departments = await StoreServicesPublic.GetStoreDept({ user })
  expect(departments).toEqual({
    13: { number: '13', desc: 'Paper Goods', numAndDesc: '13 Paper Goods' },
    7: { number: '7', desc: '', numAndDesc: '7' },
  })
  // toBe demands the very same object, so the kept result is returned and not an equal copy.
  expect(await StoreServicesPublic.GetStoreDept({ user })).toBe(departments)
  expect(requests).toHaveLength(1)

  forgetStore()
  // The user moves to site 99 while this request is under way. Its late answer must not be kept
  // for the new site, whose own list is empty; otherwise the last call would return the old
  // departments.
  const late = StoreServicesPublic.GetStoreDept({ user })
  signedIn.updateUser({ userId: user.userid, siteId: '99' })
  await late
  const elsewhere = simulatedBackEnd({ site: '99', departments: [] })
  expect(await StoreServicesPublic.GetStoreDept(elsewhere)).toEqual({})
})

// Rows with several fields show which one wins: legacyId before locationName or barcodeString, and
// barcodeString before location. A legacyId is wrapped in quotes before encoding, so "a b" becomes
// %22a%20b%22. A lone location becomes part of the path, and each entry of locationArr is trimmed
// and sent as its own sgln.
test.each<[object, string]>([
  [
    { nodeLocation: 'StoreBin', legacyId: 'a b', locationName: 'x' },
    '?legacyId=%22a%20b%22&nodelabels=StoreBin',
  ],
  [{ nodeLocation: 'A,B', locationName: 'x/y' }, '?locationName=x%2Fy&nodelabels=A%2CB'],
  [{ nodeLocation: 'A', barcodeString: '7' }, '?barcodeString=7&nodelabels=A'],
  [{ nodeLocation: 'A' }, '?nodelabels=A'],
  [{ legacyId: '7', barcodeString: '8' }, '?legacyId=%227%22'],
  [{ barcodeString: '8', location: '9' }, '?barcodeString=8'],
  [{ location: '9' }, '/9'],
  [{ locationArr: [' 1 ', '2&3'] }, '?sgln=1&sgln=2%263'],
  [{ locationName: 'n' }, '?locationName=n'],
])('locations of %j', async (wanted, path) => {
  const { user, requests } = simulatedBackEnd()
  // Only the requested address matters here, so a failure of the call is ignored.
  await StoreServicesPublic.GetNextGenLocations({ user, gln: '5', ...wanted }).catch(() => {})
  expect(requests[0].url.replace(/.*\/nodes\/5\/locations/, '')).toBe(path)
})

test('test stores get a built-in answer, because the master data doesn’t know them', async () => {
  const { user, requests, store } = simulatedBackEnd()
  const numberOf = async (site: string) => {
    const { businessUnitDetail } = await StoreServicesPublic.GetStoreAlignment({ user: { ...user, site } })
    return businessUnitDetail[0].businessUnit.glnNumber[0].number
  }
  expect(await numberOf('01234')).toBe(store.gln)
  expect(requests).toHaveLength(1)
  // Site 05575 gets a 13-digit number while the request count stays at 1, so nothing was sent for
  // it.
  expect(await numberOf('05575')).toMatch(/^\d{13}$/)
  expect(requests).toHaveLength(1)
})

test('the configuration is read whether its entries come alone or in lists', () => {
  const adapted = StoreAdapterPublic.adaptAppConfig({
    storeConfig: { language: [{ code: '103' }, { code: '101' }] },
    userAccessConfig: { configArray: { configuration: { configName: '@UA-BIN' } } },
  })
  // From a list of languages the first one is taken, here 103. A single configuration entry
  // becomes a list of one.
  expect(adapted).toEqual({
    storeConfig: { language: { code: '103' } },
    features: [{ configName: '@UA-BIN' }],
  })
  expect(() => StoreAdapterPublic.adaptAppConfig({ storeConfig: {} })).toThrow()
})

test('the configuration file of the store’s server', async () => {
  const { user, store } = simulatedBackEnd()
  const { storeConfigurationProject: proj } = settings
  // The answer must name the project from the settings and the site of the simulated store.
  expect(await StoreServicesPublic.GetStoreConfiguration({ user })).toMatchObject({ proj, store: store.site })
})
