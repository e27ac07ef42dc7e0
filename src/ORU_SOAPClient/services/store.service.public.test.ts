/*
 * Asks the simulated store's server for the configuration and checks the features, the language
 * and the address that was called.
 */
import { beforeEach, expect, test } from 'vitest'
import { forgetStore } from '@/ORU_Mobile/core/app-cache'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { StoreServicesPublic } from './store.service.public'

beforeEach(() => {
  // The cache and the device kind outlive a test, so both are reset; an unset isBYOD counts as a
  // store device.
  forgetStore()
  appScope.isBYOD = undefined
})

test('the store’s server gives the configuration', async () => {
  const { user, requests } = simulatedBackEnd({ features: ['@UA-BIN'] })
  const config = await StoreServicesPublic.AppConfig({ user, appVersion: '2.2.4', internal: true })
  expect(config.features).toEqual([{ configName: '@UA-BIN', configValue: 'true' }])
  expect(config.storeConfig.language.code).toBe('101')
  // The host name holds the site padded to five digits, so 1234 becomes s01234, followed by the
  // country.
  expect(requests[0].url).toMatch(
    /^https:\/\/isp\.s01234\.us\..*:60402\/services\/mobility\/AppConfigService$/,
  )
})
