/*
 * Runs the lookup operations against a simulated back end, once as a store device and once as a
 * personal one. A test makes its own back end, reads or edits the simulated store directly, and
 * then asks through the public services. This checks the request and the adapted reply together.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { appCache } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { ItemLookupServicesPublic } from './item-lookup'

describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    // The flag lives in a shared object, so it has to be set again before each test.
    appScope.isBYOD = device === 'personal'
  })

  test('an item’s catalog entry and stock, and how it gets on and off feature', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const [item] = store.items
    // A function rather than a stored answer, because the test asks again after each change of the
    // feature.
    const offering = () => ItemLookupServicesPublic.GetProductOffering({ user, upc: item.upc })
    expect(await offering()).toMatchObject({
      item: { number: item.itemNbr, primeItem: item.primeItemNbr },
      globalTradeItem: { gtin: item.upc },
      price: { amount: { value: '3.48' } },
      replenishment: { onHandQty: 10, backroomQty: 4, shelfCap: 12, casePackQty: 12 },
      indicators: {
        isOnFeature: 'false',
        pendingPickQty: 12,
        isPendingPick: 'true',
        isPendingSFCount: 'false',
      },
      margin: { unitOfMeasure: 'EA', basePrice: { value: '3.48' } },
      itemInfo: { size: '1 KG', color: 'N/A' },
    })

    await ItemLookupServicesPublic.AddItemToFeature({ user, itemNbr: item.itemNbr })
    expect((await offering()).indicators.isOnFeature).toBe('true')
    await ItemLookupServicesPublic.RemoveItemFromFeature({ user, itemNbr: item.itemNbr })
    expect((await offering()).indicators.isOnFeature).toBe('false')

    // A UPC may also be a number. One that the store doesn't know rejects with the code as a
    // string.
    const unknown = ItemLookupServicesPublic.GetProductOffering({ user, upc: 99 })
    await expect(unknown).rejects.toMatchObject({ errorCode: '400' })
  })

  test('a cross-reference chain of many items, of one item, and of none', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const prime = store.items.find((item) => item.isInCrossReferenceChain)!
    // Asks anew each time, so that the edits of the store below show up in the answer.
    const chain = () => ItemLookupServicesPublic.GetItemXRefChain({ user, itemNbr: prime.itemNbr })
    const entry = { upc: prime.upc, itemNbr: prime.itemNbr, isPrime: 'true', description: prime.description }
    expect(await chain()).toHaveLength(25)
    expect((await chain())[0]).toEqual(entry)
    // With a single item left, the answer must still be an array, not the bare entry.
    store.items = [prime]
    expect(await chain()).toEqual([entry])
    // An item outside a chain gives an empty array, not a failure.
    prime.isInCrossReferenceChain = false
    expect(await chain()).toEqual([])
  })

  test('a rule gets the item number rather than the UPC, and its message comes without blanks', async () => {
    const { user, store, requests } = simulatedBackEnd({ device })
    const recalled = store.items.find((item) => item.isRecalled)!
    const rule = { user, applicationName: 'SW_TOPSTOCK' }
    const options = { ...rule, itemNbr: recalled.itemNbr, upc: recalled.upc }
    expect(await ItemLookupServicesPublic.EvaluateOruRule(options)).toMatchObject({
      message: 'RECALLED',
      itemDescription: recalled.description,
      item: { upcNbr: recalled.upc },
    })
    // Both identifiers were passed in, so this proves that the UPC was dropped from the request
    // and not merely ignored by the back end.
    expect(requests.at(-1)!.body).not.toContain('upcNbr')
    // Without an item number the UPC is used. A rule that doesn't apply gives an empty message and
    // the string "false".
    const byUpc = { user, upc: recalled.upc, applicationName: 'BAGGED_ITEMS' }
    expect(await ItemLookupServicesPublic.EvaluateOruRule(byUpc)).toMatchObject({
      message: '',
      evaluationResult: 'false',
    })
  })

  test('the order plan, if the store has one, and the reason why an item can’t be supplied', async () => {
    const supplyOut = { reason: 'Flood', until: '2027-03-01', memo: 'Offer the other brand' }
    const { user, requests } = simulatedBackEnd({
      device,
      country: 'UK',
      items: [{ upc: '01234567890', inTransitQty: 36, supplyOut }],
    })
    const options = { user, itemNbr: '123456', division: 1 }
    const plan = () => ItemLookupServicesPublic.GetReplenishmentDetails({ ...options, days: 28 })
    // Without the feature in the app's configuration, the plan is refused with a numeric 404,
    // unlike the string codes that the back end gives.
    appCache().add('AppConfig', { features: [] })
    await expect(plan()).rejects.toMatchObject({ errorCode: 404 })
    // No request was made, so the refusal came from the app itself.
    expect(requests).toEqual([])
    appCache().add('AppConfig', { features: [{ configName: '@UA-BYOD-PRAVON-API' }] })
    expect(await plan()).toMatchObject({
      earlierOrders: { inTransitQty: 36 },
      outsDto: { outsReason: 'Flood', getWellDate: '2027-03-01' },
    })
    // The same date is `getWellDate` within the plan but `getExpiryDate` here.
    expect(await ItemLookupServicesPublic.GetReplenishmentOutDetails(options)).toMatchObject({
      outsReason: 'Flood',
      getExpiryDate: '2027-03-01',
      replenishmentMemo: 'Offer the other brand',
    })
  })
})
