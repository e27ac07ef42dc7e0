/*
 * Runs the picking operations against a simulated store and checks three things: the adapted
 * replies, the text of the requests, and the changes in the store's stock and picks. Most cases
 * run once per kind of device, because a store device and a personal one send differently formed
 * requests. The last two cover pallets, which take one route only, and the defaults of the item
 * header.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { forgetStore } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { readItemInfo } from '../adapters/item-info'
import { ActivitiesServicePublic } from './activities'
import { PickingServicesPublic } from './picking'

// Each test builds its own simulated store, so nothing remembered from an earlier one may remain.
beforeEach(forgetStore)

describe.each(['store', 'personal'])('on a %s device', (device) => {
  // This has to match the device given to `simulatedBackEnd`, or the app would form requests for
  // the other kind.
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  test('an item is found by its UPC', async () => {
    const { user, store, requests } = simulatedBackEnd({ device, language: '102' })
    const [item] = store.items
    expect(await PickingServicesPublic.GetOruItemInfoForUPC({ user, upc: item.upc })).toMatchObject({
      oruItemInfo: {
        upc: Number(item.upc),
        itemNbr: item.itemNbr,
        retail: 3.48,
        casePackQty: 12,
        size: '1 KG',
        color: 'N/A',
      },
      OnHandQty: { quantity: { amount: 10 } },
      backRoomQty: { quantity: { amount: 4 } },
      salesFloorQty: { quantity: { amount: 6 } },
      shelfCapQty: { quantity: { amount: 12 } },
      startTime: expect.any(Number),
    })
    // The XML request carries the fixed language 101 although the user's is 102. The JSON request
    // carries the user's own.
    expect(requests.at(-1)!.body).toMatch(device === 'store' ? /languageCode>101</ : /"languageCode":"102"/)
    const unknown = PickingServicesPublic.GetOruItemInfoForUPC({ user, upc: '99' })
    await expect(unknown).rejects.toMatchObject({ errorCode: '404' })
  })

  test('the request to the pick rules leaves out unknown values', async () => {
    const { user, store, requests } = simulatedBackEnd({ device })
    const item = store.items.find(({ description }) => description === 'Basmati Rice')!
    const options = {
      user,
      itemNbr: item.itemNbr,
      upc: Number(item.upc),
      primeUpcNbr: NaN,
      pickRuleSensitivity: 3,
    }
    expect(await PickingServicesPublic.MightPick({ ...options, qty: 8 })).toMatchObject({
      lowestSuccessfulSensitivity: '1',
    })
    // NaN as the prime UPC counts as unknown, just like the values that `options` lacks.
    expect(requests.at(-1)!.body).not.toMatch(/prime|applicationName|SGLN/)
    expect(await PickingServicesPublic.MightPick({ ...options, qty: 80 })).toMatchObject({ pickNeed: '0' })
    await PickingServicesPublic.MightPick({ ...options, qty: NaN })
    // An unknown quantity is sent as 0, not left out. The pattern fits both the XML and the JSON
    // form of the field.
    expect(requests.at(-1)!.body).toMatch(/totalItemQty"?[>:]0\b/)
  })

  test('a pick is created, found in its bin and worked', async () => {
    const { user, store } = simulatedBackEnd({ device })
    // Only a bin without waiting picks gives the empty list expected at first.
    const bin = store.bins.find(({ items }) => items.every(({ pickQuantity }) => !pickQuantity))!
    const [held] = bin.items
    const item = store.items.find(({ upc }) => upc === held.upc)!
    // Copied now, because the simulated store changes the item itself when picks are worked.
    const { backroomQty } = item
    const inBin = (deptNbrs?: string[]) =>
      PickingServicesPublic.GetPicksInBin({ user, sgln: bin.sgln, allDepts: !deptNbrs, deptNbrs })

    expect(await inBin()).toEqual({ currentBinItems: [] })
    await PickingServicesPublic.CreatePick({ user, itemNbr: item.itemNbr, qty: 3 })
    // The filter takes several departments, and the item's own has to be among them for the pick
    // to appear.
    const [pick] = (await inBin(['1', item.acctDeptNbr])).currentBinItems
    expect(pick.item).toMatchObject({
      upc: Number(item.upc),
      retail: item.retail.toFixed(2),
      displayQuantity: '3',
      numAndDesc: expect.stringMatching(`^${item.acctDeptNbr} [A-Z]`),
    })
    // Of the 3 wanted, this takes 1 and leaves 2, which is the `pickableQtyFromBin` of the next
    // call. That call takes 1 more, so the backroom ends up 2 lower.
    await PickingServicesPublic.WorkPick({ user, sgln: bin.sgln, pickItem: pick, qtyPicked: 1 })
    const quantities = { currentUserInputQty: 1, pickQty: 1, pickableQtyFromBin: 2 }
    // Without `as const`, the 0 would widen to `number`, which the option's type doesn't accept.
    const byHand = { user, sgln: bin.sgln, upc: item.upc, ...quantities, pickedByOruRule: 0 } as const
    expect(await PickingServicesPublic.WorkUserPick(byHand)).toMatchObject({
      itemQtyToDisplay: String(backroomQty - 2),
      endTime: expect.any(Number),
    })
    expect(item.backroomQty).toBe(backroomQty - 2)
  })

  test('picks on demand are created for all items of the department that have room on the shelf', async () => {
    const { user, store } = simulatedBackEnd({ device, language: '102' })
    const [spinach, potatoes] = ['Baby Spinach', 'Potatoes'].map((name) =>
      store.items.find(({ description }) => description === name)!,
    )
    const levels = { divisionExceptions: false, categoryExceptions: false, featureOnlyExceptions: false }
    const wanted = { ...levels, departmentExceptions: true, type: 'pick' }
    // The request names only the spinach. That the potatoes get picks too shows that
    // `departmentExceptions` widens it to the department.
    await ActivitiesServicePublic.OruExceptionsOnDemand({ user, itemNbr: spinach!.itemNbr, ...wanted })
    expect(potatoes!.pendingPickQty).toBe(16)
  })
})

test('a pallet is picked through the store’s server, whatever the device', async () => {
  appScope.isBYOD = true
  const { user, store } = simulatedBackEnd({ device: 'personal' })
  const [pallet] = store.pallets
  pallet.items[0].pickQuantity = 4
  const work = (palletID: string) => PickingServicesPublic.WorkPickTallis({ user, palletID })
  await work(pallet.id)
  expect(pallet.items[0].pickQuantity).toBe(0)
  // The first call used up the pallet's picks, so repeating it fails with 404. An id that isn't a
  // number gives 400.
  await expect(work(pallet.id)).rejects.toMatchObject({ errorCode: '404' })
  await expect(work('x')).rejects.toMatchObject({ errorCode: '400' })
})

test('missing values of an item header get defaults', () => {
  // Amounts come as strings and have to be turned into numbers.
  const none = { quantity: { amount: '12.5' } }
  const sent = { OnHandQty: none, backRoomQty: none, salesFloorQty: none, shelfCapQty: none }
  const { oruItemInfo, OnHandQty } = readItemInfo(
    { ...sent, oruItemInfo: { upc: '0007', size: '0', color: '' } as never },
    { startTime: 0, endTime: 0 },
  )
  // A missing case pack becomes NaN, not 0, and an empty color becomes "N/A", while the size "0"
  // is kept as it is.
  expect(oruItemInfo).toMatchObject({ upc: 7, casePackQty: NaN, size: '0', color: 'N/A' })
  expect(OnHandQty.quantity.amount).toBe(12.5)
})
