/*
 * Runs the operations that change items against a simulated back end, on both kinds of device, and
 * then checks the simulated store itself rather than the reply alone. Further tests cover replies
 * with an empty body, and the variant of item creation that keeps to the store's server.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { ItemLookupServices } from './item-details'
import { ItemLookupServicesPublic } from './item-lookup'
import { ItemUpdateServicesPublic } from './item-update'

/**
 * Everything a new local item needs except its supplier, which the tests look up first. The "&" in
 * the descriptions must reach the store unchanged, although it is a special character in XML.
 */
const localItem = {
  upcNbr: '09999900001',
  baseRetail: '3.5',
  packCost: '2',
  whsePackQuantity: '6',
  itemDescription: 'PLUM & PEAR JAM',
  posDescription: 'PLUM & PEAR JAM',
  accountingDepartment: '92',
  orderingDepartment: '92',
  foodStampFlag: 'Y',
  discountFlag: 'N',
  weighFlag: 'N',
  code: 'EA',
  amount: '1',
}

describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  test('a capacity is saved by item number or UPC, and a refusal comes as an answer', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const [item] = store.items
    const update = (options: { itemNbr?: string; upc?: string; shelfCap: number }) =>
      ItemUpdateServicesPublic.UpdateProductLocationCapacity({ user, ...options })
    // With both identifiers given, the capacity of the one item is set once.
    await update({ itemNbr: item.itemNbr, upc: item.upc, shelfCap: 18 })
    expect(item.shelfCapacityQty).toBe(18)
    // Zero is a valid capacity and must not be taken for a missing value.
    await update({ upc: item.upc, shelfCap: 0 })
    expect(item.shelfCapacityQty).toBe(0)
    // A refusal resolves with its code instead of rejecting, so a caller has to look at the
    // answer. The capacity stays at the 0 saved before.
    expect(await update({ itemNbr: item.itemNbr, shelfCap: 99999 })).toMatchObject({ code: '424' })
    expect(item.shelfCapacityQty).toBe(0)
  })

  test('the on-hand quantity is set to the given value', async () => {
    const { user, store } = simulatedBackEnd({ device })
    // Zero again, to show that it is sent, and that it replaces the stock instead of being added
    // to it.
    await ItemUpdateServicesPublic.AdjustPIOnHand({ user, itemNbr: store.items[0].itemNbr, qty: 0 })
    expect(store.items[0].onHandQty).toBe(0)
  })

  // These four codes all arrive as answers. Only 200 adds an item to the store's file, which the
  // count before and after shows.
  test.each([
    ['09999900002', '200'],
    ['09999900003', '204'],
    ['09999900001', '510'],
    ['09999900004', '514'],
  ])('the head office answers for %s with %s', async (upcNbr, code) => {
    const { user, store } = simulatedBackEnd({ device })
    const known = store.items.length
    expect((await ItemUpdateServicesPublic.HostLookupMobileNofSmart({ user, upcNbr }))?.error?.code).toBe(
      code,
    )
    expect(store.items.length - known).toBe(code === '200' ? 1 : 0)
  })

  test('a blocked department is a failure', async () => {
    const { user } = simulatedBackEnd({ device })
    // In contrast to the codes above, 518 rejects.
    const lookup = ItemUpdateServicesPublic.HostLookupMobileNofSmart({ user, upcNbr: '09999900005' })
    await expect(lookup).rejects.toMatchObject({ errorCode: '518' })
  })

  test('a supplier is found by its name, and a local item created for it', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const find = async (nameSearchTerm: string) =>
      (await ItemUpdateServicesPublic.GetSuppliersMobileNofSmart({ user, nameSearchTerm }))?.Suppliers
        ?.Supplier
    expect(await find('NORTHFIELD')).toHaveLength(2)
    // No match leaves the list undefined, not empty.
    expect(await find('NOBODY')).toBeUndefined()
    // `Supplier` may be one object or an array. Wrapping it and flattening once gives an array in
    // both cases.
    const { id: vendorNumber } = [await find('CEDAR & SONS')].flat()[0]!
    await ItemUpdateServicesPublic.CreateItemMobileNofSmart({ user, vendorNumber, ...localItem })
    expect(store.items.at(-1)).toMatchObject({
      upc: '09999900001',
      description: 'PLUM & PEAR JAM',
      retail: 3.5,
    })
  })

  test('the units of measure', async () => {
    const { user } = simulatedBackEnd({ device })
    const answer = await ItemUpdateServicesPublic.GetUnitsOfMeasureMobileNofSmart({ user })
    expect(answer?.UnitsOfMeasure.UnitOfMeasure[0].code).toBe('EA')
  })
})

test('a reply may hold nothing at all', async () => {
  // The tests above leave the flag set for a personal device.
  appScope.isBYOD = false
  const { user, spoilNext } = simulatedBackEnd()
  const answers = await Promise.all(
    [
      () => ItemUpdateServicesPublic.GetSuppliersMobileNofSmart({ user, nameSearchTerm: 'NORTH' }),
      () => ItemLookupServices.IsItemBinnedOnlyInPOAssortment({ user, itemNbr: '123456' }),
      () =>
        ItemUpdateServicesPublic.UpdateProductLocationCapacity({ user, upc: '01234567890', shelfCap: 18 }),
    ].map((ask) => {
      // Spoils the reply to the very next request, so it has to run right before each call.
      spoilNext({ body: '<Envelope><Body/></Envelope>' })
      return ask()
    }),
  )
  // The first two pass the missing reply on as undefined, while the adapter of the capacity update
  // makes an empty object of it.
  expect(answers).toEqual([undefined, undefined, {}])
})

test('ItemLookupServicesPublic creates local items through the store’s server on every device', async () => {
  // Set to a personal device on purpose: the item must reach the store even so.
  appScope.isBYOD = true
  const { user, store } = simulatedBackEnd()
  const vendorNumber = store.suppliers[0].id
  await ItemLookupServicesPublic.CreateItemMobileNofSmart({ user, vendorNumber, ...localItem })
  expect(store.items.at(-1)).toMatchObject({ upc: '09999900001' })
})
