/*
 * Opens the item screen against a simulated back end and checks both the controller's state and
 * the text an associate sees. Each test starts with a fresh `enterStore`, then drives the screen
 * with broadcasts, taps or navigation. Replies are made to fail, hang or arrive late by calling
 * `backEnd.spoilNext` before the request is made. Since replies arrive asynchronously, most checks
 * wait for a state or a text before comparing exact figures.
 */
import { nextTick } from 'vue'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { OruItemInfoResult } from '@/back-end/adapters/item-info'
import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { appCache } from '@/core/app-cache'
import { broadcast } from '@/core/events'
import type { Vm } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { editShelfCap } from '@/shared/items/item-inventory-card/edit-shelf-cap'
import { checkDigitOf } from '@/shared/items/typed-number'
import { answer, backEnd, edit, enterStore, open, reads, tap, textInSight, told } from '@/tests/test-kit'
import { soapReply } from '../../../../simulator/back-end/soap'
import type { EditInventoryController } from './edit-inventory.controller'
import type { ItemInfoController } from './item-info.controller'
import {
  changeQuantities,
  newItem,
  takeItemInfo,
  takeOffering,
  type ItemOnScreen,
} from './item-on-screen/item-on-screen'

const oats = { upc: '01234567890', itemNbr: '123456' }
const oliveOil = { upc: '07092010926' }

beforeEach(() => enterStore())

/**
 * Waits until the details have loaded as well, so it cannot be used where a reply is held back for
 * good.
 */
async function openItem(upc: string) {
  const vm = await open<typeof ItemInfoController>('item-lookup', { upc })
  await vi.waitFor(() => expect(vm.isLoaded).toBe(true))
  return vm
}

/**
 * Gives bins, on hand and sales floor in that order. In these tests the first and the last add up
 * to the middle one.
 */
const figures = ({ item }: Vm<typeof ItemInfoController>) => {
  const { backRoomQty, OnHandQty, sfQty } = item.oruItemInfo!
  return [backRoomQty, OnHandQty, sfQty]
}

test('a change to an item updates its own screen, in front or covered', async () => {
  const first = await openItem(oats.upc)
  const second = await openItem(oliveOil.upc)
  // Oats are covered by olive oil here. 8 on the sales floor and 4 in bins make 12 on hand, and
  // the text '4' ends up as a number.
  broadcast('totalOHQtyUpdated', 8, '4', oats.itemNbr)
  broadcast('shelfCapUpdated', '20', 12, oats.upc, oats.itemNbr)
  broadcast('statusUpdated', '/INACT', oats.itemNbr)
  broadcast('itemFeatureChanged', true, oats.itemNbr)
  expect(figures(first)).toEqual([4, 12, 8])
  expect(first.item.oruItemInfo!.shelfCapQty).toBe(20)
  expect(first.item.replenishment!.replenishmentCarryStatus).toBe('/INACT')
  expect([first, second].map(({ item }) => item.indicators!.isOnFeature)).toEqual(['true', 'false'])
  expect(figures(second)).toEqual([0, 0, 0])
  // Without an item number, olive oil, which is in front, takes the message. The empty sales floor
  // quantity counts as 0, so 3 in bins make 3 on hand.
  broadcast('totalOHQtyUpdated', '', 3)
  expect(figures(second)).toEqual([3, 3, 0])
})

test('the quantity in capped bins is taken over once, by its own item, when that is in front again', async () => {
  const vm = await openItem(oats.upc)
  const returnWith = async (itemNbr: string) => {
    await screens.go('items-in-xref', { itemNbr: oats.itemNbr })
    // Stands in for a count made on another screen while the item screen was covered.
    appCache().add('BRQtyDetails', { updatedBRQty: 1, totalBROHQty: 3, itemNbr })
    await screens.back()
    await nextTick()
  }
  // The change belongs to another item, so the figures stay as loaded.
  await returnWith('509200565')
  expect(figures(vm)).toEqual([4, 10, 6])
  await returnWith(oats.itemNbr)
  // On hand stays 10, so 3 in bins instead of 4 leave 10 - 3 = 7 on the sales floor.
  expect(figures(vm)).toEqual([3, 10, 7])
  expect(appCache().has('BRQtyDetails')).toBe(false)
})

test('an item whose details failed to load says so, and can be looked up again', async () => {
  // Only this one operation fails, and only once, so the item itself still loads and trying again
  // succeeds.
  backEnd.spoilNext({ status: 500 }, 'GetProductOffering')
  await openItem(oats.upc)
  expect(textInSight()).toContain('An error occurred while looking up the item')
  await tap('Try Again')
  await vi.waitFor(() => expect(textInSight()).toContain('Edit'))
  expect(textInSight()).not.toContain('An error occurred')
})

test('if the bins differ from the quantity on record, every visit to the count shows the same', async () => {
  const vm = await openItem('07005010241')
  expect(figures(vm)).toEqual([24, 47, 23])
  // Going twice shows that the first visit leaves nothing behind that shifts the second. On hand
  // stays 47 while the bins go from 24 to 22, which moves 2 to the sales floor: 47 - 22 = 25.
  for (let visit = 0; visit < 2; visit++) {
    const { count } = await open<typeof EditInventoryController>('edit-inventory', { upc: '07005010241' })
    expect(count).toBeUndefined()
    await vi.waitFor(() => expect(appCache().has('BRQtyDetails')).toBe(true))
    await screens.back()
    await nextTick()
    expect(figures(vm)).toEqual([22, 47, 25])
  }
})

test('a covered screen looks its item up again when it is back in front', async () => {
  const { requests } = backEnd
  await openItem(oats.upc)
  await openItem(oliveOil.upc)
  // Emptied so that `requests[0]` is the first request caused by the broadcasts below.
  requests.length = 0
  // Olive oil is in front and looks up this unrelated barcode, while the covered oats screen
  // ignores it.
  broadcast('rerunSearch', '09999900002')
  // Meant for the covered oats screen, whose new lookup is sent only after going back. The request
  // then carries the barcode without its leading zero.
  broadcast('storePriceChangeActivated', oats.upc)
  await vi.waitFor(() => expect(requests[0]?.body).toContain('>09999900002<'))
  requests.length = 0
  await screens.back()
  await vi.waitFor(() => expect(requests[0]?.body).toContain('>1234567890<'))
})

test('a screen that was left before the back end replied asks again when the associate returns', async () => {
  // No operation is named, so whichever request comes next gets no reply. That is why the screen
  // is opened without waiting for it to load.
  backEnd.spoilNext('silence')
  const vm = await open<typeof ItemInfoController>('item-lookup', { upc: oats.upc })
  await openItem(oliveOil.upc)
  expect(vm.item.oruItemInfo).toBeUndefined()
  await screens.back()
  await vi.waitFor(() => expect(figures(vm)).toEqual([4, 10, 6]))
  expect(vm.item.oruItemInfoErr).toBeUndefined()
})

test('without a connection, the screen says so', async () => {
  const connection = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await open('item-lookup', { upc: oats.upc })
  await reads('No connection')
  // The connection has to return before the tap, or the second attempt would fail like the first.
  connection.mockRestore()
  await tap('Try Again')
  await reads('On Hand')
})

test('a scan closes the search bar, and the address changes to the scanned item, found or not', async () => {
  const vm = await openItem(oats.upc)
  // Not awaited, because the search bar has to be open still when the scan arrives.
  void $kvSearchBar.showSearchBar()
  broadcast('scanned', '09999900001')
  expect($kvSearchBar.getSearchBarInfo().searchBar!.leaving).toBe(true)
  await vi.waitFor(() => expect(vm.item.oruItemInfoErr).toBe('itemNotFound'))
  // The address follows the scan even though the item was not found.
  expect(screens.front!.params.upc).toBe('09999900001')
})

test('a typed barcode is found with its check digit, and looked up at the head office without it', async () => {
  const type = async (upc: string) => {
    await tap('Search')
    const { searchBar } = $kvSearchBar.getSearchBarInfo()
    // The associate types the check digit too, so it is appended to the barcode here.
    searchBar!.change(`${upc}${checkDigitOf(upc)}`)
    searchBar!.submit()
  }
  await open('main-sales-floor-tool')
  await type(oats.upc)
  await reads(/Rolled Oats.*Status \/ACTIVE/)
  await type(oliveOil.upc)
  await reads(/Olive Oil.*Status \/ACTIVE/)
  await type('09999900001')
  await reads('Item not found')
  // The unknown item went on to the head office, with neither the typed check digit nor the
  // leading zero of '09999900001'.
  expect(backEnd.sent('hostLookupMobileNofSmart')[0]!.body).toContain('>9999900001<')
})

test('the question for the shelf capacity closes with its screen', async () => {
  const vm = await openItem(oats.upc)
  const answered = editShelfCap(vm.item.oruItemInfo!)
  // Lets pending work finish, so that the question is on screen before its screen is left.
  await new Promise((resolve) => setTimeout(resolve))
  await screens.back()
  await expect(answered).resolves.toBeUndefined()
})

test('a shelf capacity that is no whole number is not saved', async () => {
  const vm = await openItem(oats.upc)
  void editShelfCap(vm.item.oruItemInfo!)
  // `expect.fail` throws while the field is missing, which makes `waitFor` try again.
  const field = await vi.waitFor(
    () => document.querySelector<HTMLInputElement>('.dialog input') ?? expect.fail('no field'),
  )
  // The range from 0 to the current length replaces the old text instead of adding to it.
  await edit(field, '1.5', 0, field.value.length)
  await answer('SAVE')
  expect(told()).toBe('Enter a valid shelf capacity: 1.5\nPieces are whole numbers')
  // The same field is edited again, since the refused value left the question open.
  await edit(field, '15', 0, field.value.length)
  await answer('SAVE')
  await vi.waitFor(() => expect(told()).toBe('Updates saved'))
  expect(vm.item.oruItemInfo!.shelfCapQty).toBe(15)
})

// The item details, the offering with its fraction and a count by the associate can each come
// first. Every order is played on a fresh item and compared by on hand and sales floor.
test('the quantities are the same in whatever order the replies arrive', () => {
  const quantity = (amount: number) => ({ quantity: { amount } })
  const answers = {
    info: (item: ItemOnScreen) =>
      takeItemInfo(item, {
        oruItemInfo: {},
        OnHandQty: quantity(10),
        backRoomQty: quantity(4),
        salesFloorQty: quantity(6),
        shelfCapQty: quantity(12),
      } as OruItemInfoResult),
    offering: (item: ItemOnScreen) =>
      takeOffering(item, { replenishment: { fractionalOnHandQty: 0.5 }, indicators: {} } as ProductOffering),
    count: (item: ItemOnScreen) => changeQuantities(item, 8),
  }
  const after = (...order: (keyof typeof answers)[]) => {
    const item = newItem()
    order.forEach((name) => answers[name](item))
    return [item.oruItemInfo!.OnHandQty, item.oruItemInfo!.sfQty]
  }
  // The fraction of 0.5 is added to both 10 and 6, and the results are text with two decimals.
  expect(after('info', 'offering')).toEqual(['10.50', '6.50'])
  expect(after('offering', 'info')).toEqual(['10.50', '6.50'])
  // A count replaces what was there: 8 on the sales floor and 4 in bins make 12. The fraction no
  // longer plays a part, even if the offering arrives after the count.
  expect(after('info', 'offering', 'count')).toEqual([12, 8])
  expect(after('info', 'count', 'offering')).toEqual([12, 8])
})

describe('the item screen shows', () => {
  const macaroni = '07092010378'

  test('no quantities after an unknown item, a failed lookup or a cancelled one', async () => {
    await openItem(oats.upc)
    broadcast('scanned', '09999900006')
    await reads('Item not found')
    expect(textInSight()).not.toContain('Inventory')

    backEnd.spoilNext({ status: 500 }, 'getOruItemInfoForUpc')
    broadcast('scanned', oats.upc)
    await reads('An error occurred while looking up the item')
    expect(textInSight()).not.toContain('Inventory')

    // With no reply coming, the lookup stays open long enough to be cancelled.
    backEnd.spoilNext('silence', 'getOruItemInfoForUpc')
    broadcast('scanned', oats.upc)
    await tap('Cancel')
    expect(textInSight()).not.toMatch(/error|Inventory/)
    broadcast('scanned', oats.upc)
    await reads('SHELF CAP')
  })

  // Two replies for the first item are held back until the second item is on screen, then let go.
  // The recall set here would show up as an alert if a late reply were still accepted.
  test('nothing of the previous item after a scan, even if its replies arrive late', async () => {
    backEnd.store.items.find(({ upc }) => upc === macaroni)!.isRecalled = true
    // The promise's function runs at once and assigns this, but TypeScript cannot see that, hence
    // the `!`.
    let arrive!: () => void
    const late = new Promise<void>((resolve) => (arrive = resolve))
    for (const operation of ['GetProductOffering', 'oruMightPick']) backEnd.spoilNext(late, operation)
    await open('item-lookup', { upc: macaroni })
    await reads('Mac & Cheese')
    broadcast('scanned', oliveOil.upc)
    await reads('Olive Oil')
    arrive()
    // Gives the late replies a turn to be handled before checking that they changed nothing.
    await new Promise((resolve) => setTimeout(resolve))
    expect(textInSight()).toMatch(/0\s*Bin\s*0\s*On Hand\s*0\s*Sales Floor/)
    expect(textInSight()).not.toMatch(/Alerts|RECALL|Mac|should fit/)
  })

  test('a changed shelf capacity, or the previous one if the store refuses', async () => {
    const change = async (from: number, to: string) => {
      await tap(`SHELF CAP ${from}`)
      const field = document.querySelector<HTMLInputElement>('.dialog input')!
      await edit(field, to, 0, field.value.length)
      expect(await answer('SAVE')).toBe('Change Shelf Cap')
    }
    await openItem(oats.upc)
    await change(12, '18')
    await reads('Updates saved')
    await reads('SHELF CAP 18')
    // This is more than any shelf holds.
    await change(18, '9000')
    await reads('Unable to update shelf cap changes')
    expect(textInSight()).toContain('SHELF CAP 18')
    // Saving the value already on record must send nothing, so the log is emptied first.
    backEnd.requests.length = 0
    await change(18, '18')
    expect(backEnd.requests).toEqual([])
  })

  test('how an item sells and its recent activity, or that they failed to load', async () => {
    await openItem(oats.upc)
    await reads(/Daily Average 2.86.*Activity.*No pick within last 30 days/)
    // Sales of one day and one week are given without any longer period, and the average then
    // reads N/A.
    const sold = { soldUnit: { quantity: { amount: 3 } } }
    const pISalesHistory = {
      dailySales: { day: '2027-01-01T00:00:00', ...sold },
      weeklySales: { week: 1, ...sold },
    }
    backEnd.spoilNext(soapReply({ getPISalesHistoryResponse: { pISalesHistory } }), 'getPISalesHistory')
    broadcast('scanned', oats.upc)
    await reads('Daily Average N/A')
    // The two failures are read differently: status 500 gives an error for the sales history,
    // while 404 for the activity means there was none.
    backEnd.spoilNext({ status: 500 }, 'getPISalesHistory')
    backEnd.spoilNext({ status: 404 }, 'getPIHistory')
    broadcast('scanned', oats.upc)
    await reads("An error occurred while getting the item's sales history")
    await reads('No recent activity for this item')

    // A reply without any history counts as no activity, just like the 404 above.
    const empty = '<Envelope><Body><getPIHistoryResponse/></Body></Envelope>'
    backEnd.spoilNext({ body: empty }, 'getPIHistory')
    broadcast('scanned', oats.upc)
    await reads(/Daily Average.*No recent activity for this item ?$/)

    // Opens up the self-closing element to hold a sale that has no time. Such a record is reported
    // as an error, not as missing activity.
    const timeless = empty.replace(
      '/>',
      '><pIHistory><lastSaleUnit>1</lastSaleUnit></pIHistory></getPIHistoryResponse>',
    )
    backEnd.spoilNext({ body: timeless }, 'getPIHistory')
    broadcast('scanned', oats.upc)
    await reads("An error occurred while getting the item's recent activity")
  })

  test('the markdown plan of a discontinued item, in stores that watch for clearance', async () => {
    const item = {
      upc: oats.upc,
      carryOption: 'NON TRT',
      clearance: { level: 1, isHomeOfficeInitiated: true },
    }
    // Filters the log anew at each call, so the check after the second `enterStore` sees only what
    // that store asked for.
    const asked = () =>
      backEnd.requests.filter(({ url }) => url.includes('/mdDetails?item=123456&store=1234'))
    await enterStore({ features: ['@UA-CLEARANCE-ALERT'], items: [item] })
    await openItem(oats.upc)
    await reads(/Markdown Plan ?WK\d+ ?1st Markdown -33%/)
    expect(asked()).toHaveLength(1)
    // The same discontinued item in a store without the feature: the plan must not even be
    // requested.
    await enterStore({ features: [], items: [item] })
    await openItem(oats.upc)
    // Waiting for the activity gives the screen time to send its requests before their absence is
    // checked.
    await reads('Activity')
    expect(asked()).toEqual([])
  })

  test('the words of a club, without a pick check or a case pack', async () => {
    await enterStore({ division: '18' })
    await open('main-sales-floor-tool')
    await reads('Scan or enter UPC')
    await openItem(oats.upc)
    await reads(/Category 92.*Alerts/)
    expect(textInSight()).not.toContain('Case Pack')
    await open('sw-item-lookup', { upc: oats.upc })
    await reads('SHELF CAP')
    // Covers both ways of opening the item in a club: neither the pick check nor the scan date may
    // have been sent.
    expect([...backEnd.sent('oruMightPick'), ...backEnd.sent('setScanDate')]).toEqual([])
  })
})
