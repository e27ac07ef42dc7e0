/*
 * Tests the operations of the item screen against a simulated store on both kinds of device, then
 * the markdown address and the history readers on their own. Several tests change the store and
 * ask again, so the order of their steps matters: a scan has to show up in the history, and an
 * order in the status. The last test needs no back end, because it gives the readers a reply
 * directly.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { readPIHistory, readSalesHistory } from '../adapters/item-history'
import { ItemLookupServices } from './item-details'

describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  test('an item’s sales and history, which also lists its scan', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const options = { user, itemNbr: store.items[0].itemNbr }
    const sales = await ItemLookupServices.GetSalesHistory(options)
    expect(sales.dailySalesData).toHaveLength(7)
    expect(sales.weeklyAverage).toBeGreaterThan(0)

    // Read before the scan, the history has an entry for 30 days without one. After `SetScanDate`
    // it names the user who scanned.
    expect(await ItemLookupServices.GetPIHistory(options)).toMatchObject({ noScanDataSinceXDays: ['30'] })
    await ItemLookupServices.SetScanDate(options)
    const { lastScanUnit } = await ItemLookupServices.GetPIHistory(options)
    expect(lastScanUnit).toEqual([{ state: { eventTime: expect.any(String) }, scanUserID: user.userid }])
  })

  test('an item is ordered by hand, unless it is inactive', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const options = { user, itemNbr: store.items[0].itemNbr }
    // A function rather than a value, because the status is asked for again after each change.
    const status = () => ItemLookupServices.CheckManualOrderableStatus(options)
    expect(await status()).toMatchObject({
      orderable: 'true',
      allowOverride: 'false',
      authorityDetails: { isUserAuthorizedToOrder: 'true' },
    })
    const placed = await ItemLookupServices.PlaceManualOrder({ ...options, orderQty: 24 })
    expect(placed.placedOrderQty).toBe('24')
    expect((await status()).pendingOrderDetails).toMatchObject({ requestedOrderQty: '24' })
    // An order of 0 withdraws the 24, so the status has no pending order at all, not one with
    // quantity 0.
    await ItemLookupServices.PlaceManualOrder({ ...options, orderQty: 0 })
    expect((await status()).pendingOrderDetails).toBeUndefined()

    await ItemLookupServices.RemoveItemInactivate(options)
    // An inactive item doesn't make the call fail. The reply says "false" and gives the reason as
    // a code.
    expect(await status()).toMatchObject({ orderable: 'false', reasonCode: '-39' })
    await ItemLookupServices.AddItemActive(options)
    expect((await status()).orderable).toBe('true')
  })

  test('whether an item is binned only in a purchase order’s assortment', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const options = { user, itemNbr: store.items[0].itemNbr }
    expect(await ItemLookupServices.IsItemBinnedOnlyInPOAssortment(options)).toMatchObject({
      isOnlyInPOAssort: 'false',
    })
  })
})

test('the address of the markdown plan is encoded, whatever the item number holds', async () => {
  const { user, store, requests } = simulatedBackEnd()
  const { itemNbr } = store.items.find((item) => item.clearance)!
  const [first] = await ItemLookupServices.GetMarkdownPlan({ user, itemNbr, retail: 2 })
  expect(first).toMatchObject({ isHighlighted: true, markdownPercent: '-33%' })
  // Only the address matters here, so a failure of the made-up item number is ignored.
  await ItemLookupServices.GetMarkdownPlan({ user, itemNbr: '1&store=9', retail: 2 }).catch(() => {})
  // The `&` and `=` of the item number arrive as `%26` and `%3D`. Unencoded, they would add a
  // second `store` parameter ahead of the real one.
  expect(requests.at(-1)!.url).toMatch(/mdDetails\?item=1%26store%3D9&store=1234$/)
})

test('the sales history starts with the oldest day, and a single entry becomes a list', () => {
  const sold = (amount: string) => ({ soldUnit: { quantity: { amount } } })
  // Sent with the newest day first and with one week as a plain object instead of a list, so that
  // the reader has to reorder the days and wrap the week.
  const sent = {
    dailyAverageSales: { amount: '2.5' },
    weeklyAverageSales: { amount: '17' },
    dailySales: [
      { day: '2017-03-07T00:00:00.000', ...sold('4') },
      { day: '2017-03-06T00:00:00.000', ...sold('1') },
    ],
    weeklySales: { week: '5', ...sold('17') },
  }
  // Amounts turn from text into numbers, and a day such as 2017-03-06 is shortened to "3/6".
  expect(readSalesHistory(sent)).toEqual({
    dailyAverage: 2.5,
    weeklyAverage: 17,
    dailySalesData: [
      { date: '3/6', amount: 1 },
      { date: '3/7', amount: 4 },
    ],
    weeklySalesData: [{ week: '5', amount: 17 }],
  })
  // Missing weekly sales are an error, not an empty list. The cast is needed because the type
  // doesn't allow the gap.
  expect(() => readSalesHistory({ ...sent, weeklySales: undefined } as never)).toThrow()
  // The history is more lenient: a single value becomes a list, absent fields stay absent, and no
  // history at all gives an empty object.
  expect(readPIHistory({ noSaleDataSinceXDays: 12 })).toEqual({ noSaleDataSinceXDays: [12] })
  expect(readPIHistory()).toEqual({})
})
