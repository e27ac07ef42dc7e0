/*
 * Runs the two price-change queries against a simulated back end while the app is marked as a
 * personal device. Both closures send the same options each time, so the outcome differs only
 * through the simulated item or a spoiled reply.
 */
import { expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { soapReply } from '../../../simulator/back-end/soap'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { PriceChangesServicePublic } from './price-changes'

test('every device asks the store’s server whether a price may change', async () => {
  appScope.isBYOD = true
  const { user, store, spoilNext } = simulatedBackEnd({ device: 'personal', language: '102' })
  const [item] = store.items
  const options = { user, itemNumber: item!.itemNbr, upc: item!.upc }
  const permission = () => PriceChangesServicePublic.checkItemIsPermittedForSIPC(options)
  const status = () => PriceChangesServicePublic.getItemInStorePricingStatus(options)

  expect(await permission()).toEqual({
    checkItemIsPermittedForStoreClearance: {},
    checkItemIsPermittedForTpa: {},
  })
  expect((await status()).pendingSIPCItemList).toBeUndefined()

  item!.priceChange = { noTemporaryPrice: 'why', pending: ['5000'] }
  expect((await permission()).checkItemIsPermittedForTpa).toMatchObject({ rejectedReason: 'why' })
  expect((await status()).pendingSIPCItemList?.pendingSIPCItemDetails).toMatchObject([{ eventType: '5000' }])

  // permission() sends two requests at once. Spoiling one is enough, because Promise.all rejects
  // when either fails.
  spoilNext({ status: 500 })
  await expect(permission()).rejects.toMatchObject({ status: 500 })
  // This reply arrives but has no PCBlockedStatus, so the adapter throws instead of reporting that
  // nothing is pending.
  spoilNext(soapReply({ getItemInStorePricingStatusResponse: {} }))
  await expect(status()).rejects.toBeDefined()
})
