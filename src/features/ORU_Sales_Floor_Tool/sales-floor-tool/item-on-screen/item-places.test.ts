/*
 * Tests the places of an item through the whole item screen, against a simulated back end whose
 * store each test arranges before the lookup. Most tests look up the oats, act on the screen as an
 * associate would, and then compare the visible text with the requests that the back end received.
 * Waiting for text comes before checking requests, because the screen updates asynchronously.
 * Covered are picking from bins, the question about precounted bins, the list of a modular, failed
 * lookups, places offered for labels, and clubs.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { scanner } from '@/core/device/scanner'
import { broadcast } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { offeredPlaces } from '@/shared/ORU_Printing/printing/printing-labels/labels'
import {
  answer,
  backEnd,
  edit,
  enterStore,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import { newBin } from '../../../../../simulator/store/places'
import type { ItemInfoController } from '../item-info.controller'

const oats = { upc: '01234567890', itemNbr: '123456' }
const [first, second, third] = ['001/002/001', '001/002/002', '001/002/003'] as const

/** Looks up an item that lies in as many bins as there are quantities. */
async function lookUp(...quantities: number[]) {
  // Changes the simulated store before the screen opens, so a test that needs other item data must
  // set it before calling this.
  const item = backEnd.store.items[0]!
  backEnd.store.bins = quantities.map((quantity, place) => ({
    ...newBin(place, ['1', '2', place + 1]),
    items: [{ upc: oats.upc, quantity, pickQuantity: 0 }],
  }))
  item.backroomQty = quantities.reduce((sum, quantity) => sum + quantity, 0)
  // Leaves four units for the sales floor. With bins of 12, 12 and 12, the backroom has 36 and the
  // on-hand quantity is 40.
  item.onHandQty = item.backroomQty + 4
  return open<typeof ItemInfoController>('item-lookup', { upc: oats.upc })
}

/**
 * Lists the bin and the quantity of each pick request in the order sent. A request without either
 * field makes this throw, so a malformed pick fails the test.
 */
const picked = () =>
  backEnd
    .sent('workUserPick')
    .map(({ body }) => [/SGLN>([^<]*)/.exec(body)![1], /pickQty>([^<]*)/.exec(body)![1]])

describe('an item in bins', () => {
  beforeEach(() => enterStore())

  test('is picked from the tapped bin, and an empty bin leaves the list', async () => {
    await lookUp(12, 12, 12)
    const [one, other] = backEnd.store.bins.map(({ sgln }) => sgln)
    // The list is collapsed to its first bin, and the other two are only counted.
    await reads(`+2 more${first}`)
    await tap(first)
    await reads(/Rolled Oats.*Dept 92 Dry Goods/)
    expect(await answer('PICK')).toBe(`Pick - ${first}`)
    await reads('Pick Successful')
    await reads(`+1 more${second}`)
    // The pick of 12 moves stock without selling it: the backroom drops from 36 to 24, on hand
    // stays 40, and the sales floor rises from 4 to 16.
    await reads(/24\s*Bin\s*40\s*On Hand\s*16/)

    await tap(second)
    await reads(`Pick - ${second}`)
    await edit(document.querySelector<HTMLInputElement>('.dialog input')!, '5', 0, 2)
    await answer('PICK')
    // Picking 5 of 12 leaves 7 in the second bin, so it stays in the list. With one more bin, both
    // are now written out.
    await reads(`${second}Qty7${third}Qty12`)
    expect(picked()).toEqual([
      [one, '12'],
      [other, '5'],
    ])

    // A failed pick must leave the bins as they were, so the second one is still first in the
    // list.
    backEnd.spoilNext({ status: 500 }, 'workUserPick')
    await tap(second)
    await answer('PICK')
    await reads('An error occurred while trying to work the pick.')
    await answer('OK')
    await reads(`+1 more${second}`)
  })

  test('is not picked a second time if a cancelled pick was recorded after all', async () => {
    await lookUp(24)
    backEnd.spoilNext('unanswered', 'workUserPick')
    await tap(first)
    await answer('PICK')
    // The request must have reached the back end before it is cancelled, or there would be no
    // recorded pick to find out about.
    await vi.waitFor(() => expect(picked()).toHaveLength(1))
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(told()).toMatch(`12 Rolled Oats Wholegrain out of ${first}: this may`))
    // This tap reports what became of the earlier pick instead of sending another. The bin then
    // shows 24 - 12 = 12, and the number of requests is still one.
    await tap(first)
    await vi.waitFor(() =>
      expect(told()).toBe(`12 Rolled Oats Wholegrain out of ${first}: this was recorded.`),
    )
    await reads(`${first}Qty12`)
    expect(picked()).toHaveLength(1)
  })

  test('is picked in single units if its case pack is unknown', async () => {
    Object.assign(backEnd.store.items[0]!, { casePackQty: undefined })
    await lookUp(12)
    await tap(first)
    await answer('PICK')
    await reads('Pick Successful')
    expect(picked()[0]![1]).toBe('1')
  })

  test('a bin gives no more than it holds, even if a whole case is picked', async () => {
    // The case of 24 is larger than the bin of 10, so only 10 leave the backroom: 22 - 10 = 12,
    // and 26 - 12 = 14 are on the sales floor. Subtracting the whole case would make the backroom
    // negative.
    backEnd.store.items[0]!.casePackQty = 24
    await lookUp(10, 12)
    await tap(first)
    await answer('PICK')
    await reads(/12\s*Bin\s*26\s*On Hand\s*14/)
  })

  test('a bin whose quantity is unknown stays without one', async () => {
    const screen = await lookUp(12, 12)
    await reads(first)
    // Clears the quantity in the screen's own answer, after the lookup and before the tap. An
    // unknown quantity can't be reduced, so the bin must neither vanish nor get a number.
    screen.places.answer!.backroom[0]!.qty = undefined
    await tap(first)
    await answer('PICK')
    await reads('Pick Successful')
    expect(screen.places.answer!.backroom.map(({ qty }) => qty)).toEqual([undefined, 12])
  })

  test('the outcome of a pick is shown even after the associate has left the screen', async () => {
    await lookUp(12)
    await tap(first)
    await answer('PICK')
    await screens.back()
    await reads('Pick Successful')
  })

  test('a scan closes the question how many to pick', async () => {
    await lookUp(12)
    await tap(first)
    await reads('PICK')
    // Another item's barcode starts a new lookup while the dialog is open. The dialog must close
    // without sending a pick for the oats.
    scanner.scanReceived('070920109268', 'LABEL-TYPE-UPCA')
    await reads('Olive Oil')
    expect(textInSight()).not.toContain('PICK')
    expect(picked()).toEqual([])
  })

  describe('that was counted ahead of the annual inventory', () => {
    // Deleting a count takes two requests, one recognised by its operation and one by its address.
    // Both are gathered here, so a complete deletion counts as two.
    const deletions = () => [
      ...backEnd.sent('deleteCompletedPreCountAudit'),
      ...backEnd.requests.filter(isDeletion),
    ]
    const isDeletion = ({ url }: { url: string }) => url.includes('/precount/taskdelete/BIN')

    beforeEach(async () => {
      await lookUp(12, 12)
      backEnd.store.audits = [{ id: '1', status: 'INITIAL' }]
      // Marks only the first bin as precounted, so the tap below opens the question about the
      // count instead of the pick dialog.
      backEnd.store.precounts = [backEnd.store.bins[0]!.sgln]
      await tap(first)
    })

    test('is picked after the associate agrees to delete that count', async () => {
      expect(await answer('CANCEL')).toBe('Precounted Bin')
      // Spreading the deletions into the array checks two things at once: no pick dialog, and no
      // request to delete.
      expect([textInSight().includes('PICK'), ...deletions()]).toEqual([false])
      await tap(first)
      await answer('CONTINUE')
      expect(await answer('PICK')).toBe(`Pick - ${first}`)
      expect(deletions()).toHaveLength(2)
      await reads('Pick Successful')
      // The second bin was not precounted, so its tap leads straight to the pick dialog.
      await tap(second)
      expect(await answer('CANCEL')).toBe(`Pick - ${second}`)
    })

    test('is not picked after a cancelled request, but is picked if the back end fails', async () => {
      backEnd.spoilNext('silence', `taskdelete/BIN?islegacy=true&location=${backEnd.store.precounts[0]}`)
      await answer('CONTINUE')
      await vi.waitFor(() => expect(deletions()).toHaveLength(1))
      cancelPendingServiceCalls(true)
      // Lets pending work finish, since a dialog or second request that wrongly followed the
      // cancellation would appear only now.
      await new Promise((resolve) => setTimeout(resolve))
      expect([textInSight().includes('PICK'), deletions().length]).toEqual([false, 1])

      await tap(first)
      backEnd.spoilNext({ status: 500 }, 'deleteCompletedPreCountAudit')
      await answer('CONTINUE')
      expect(await answer('PICK')).toBe(`Pick - ${first}`)
    })

    test('asks for no pick after the associate has left', async () => {
      await answer('CONTINUE')
      await screens.back()
      // Both deletions still run to the end after the screen is left; only the pick dialog must
      // not follow.
      await vi.waitFor(() => expect(deletions()).toHaveLength(2))
      await new Promise((resolve) => setTimeout(resolve))
      expect(textInSight()).not.toContain('PICK')
    })
  })
})

describe('a modular', () => {
  beforeEach(() => enterStore())

  test('lists its items, and a scan finds a row whose label can be printed for its place', async () => {
    const labels = { items: { code: '1', description: 'SHELF LABEL' } }
    $printerSetup.setCurrentSettings({ printer: '00A0F8123456', labels })
    await lookUp(12)
    await tap('0092-0001-0001')
    await opened('print-mod-label')
    await reads(/Dept 920092-XXXX-XXXX.*Rolled Oats.*0092-0001-0001.*Mac & Cheese.*0092-0001-0002/)
    // Remembers the number of item lookups, to show later that scans in the modular search its
    // rows and look up no item.
    const asked = backEnd.sent('getOruItemInfoForUpc').length
    const marked = () => document.querySelector('.located b')?.textContent
    broadcast('scanned', `4000${backEnd.store.items[1]!.itemNbr}`)
    await vi.waitFor(() => expect(marked()).toBe('Mac & Cheese'))
    broadcast('scanned', '7092010515')
    await vi.waitFor(() => expect(marked()).toBe('Basmati Rice'))
    // Neither code matches a row, so the mark must stay on the rice.
    broadcast('scanned', 'B001')
    broadcast('scanned', '40000007')
    await reads('Unable to find the item')
    expect(marked()).toBe('Basmati Rice')
    expect(backEnd.sent('getOruItemInfoForUpc')).toHaveLength(asked)

    // Not every screen that leads here sets this entry.
    appCache().remove('modular')
    await tap('PRINT', document.querySelector('.located')!)
    await opened('printer-setup')
    await tap('Print')
    await opened('print-mod-label')
    await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(1))
    // The label carries position 0003 of the marked row, not 0001 that was tapped to get here.
    expect(backEnd.sent('printLabel')[0]!.body).toMatch(/>0092<.*>0001<.*>0003<.*PgmName>item-lookup</)

    document.querySelector<HTMLElement>('.located button')!.click()
    await opened('item-lookup', { upc: '7092010515' })
    await screens.back()
    // The lookup replaces the UPC in the address with the one found, so the leading zero is gone
    // on return.
    await opened('item-lookup', { upc: '1234567890' })
  })

  test('stays closed if its items failed to load', async () => {
    await lookUp(12)
    backEnd.spoilNext({ status: 500 }, 'getProductsInLocation')
    await tap('0092-0001-0001')
    await reads('An error occurred while getting the list of items in the modular')
    expect(screens.front!.state).toBe('item-lookup')
  })
})

test('an item without places shows N/A, and a failed lookup says so', async () => {
  await enterStore()
  backEnd.store.items[0]!.salesFloor = []
  // Without quantities there are no bins, and the backroom holds 0.
  await lookUp()
  await reads('AisleN/AModularN/ABackroomN/A')
  backEnd.spoilNext({ status: 500 }, 'GetProductLocation')
  broadcast('scanned', oats.upc)
  await reads('An error occurred while getting locations for the item')
})

test('the places of an item are offered only for its own labels', async () => {
  await enterStore()
  await lookUp(12)
  await vi.waitFor(() => expect(offeredPlaces(oats.itemNbr)).toEqual(['0092-0001-0001']))
  expect(offeredPlaces('7')).toBeUndefined()

  await open('item-lookup', { upc: '07092010926' })
  // The second item's places replace those of the oats. Going back must offer the oats' places
  // again, although their screen was already loaded.
  await vi.waitFor(() => expect(offeredPlaces(oats.itemNbr)).toBeUndefined())
  await screens.back()
  await vi.waitFor(() => expect(offeredPlaces(oats.itemNbr)).toEqual(['0092-0001-0001']))
})

test('in a club, the places of an item can’t be tapped', async () => {
  await enterStore({ division: '18' })
  // Adds a feature place next to the usual one, so that the check covers aisle, feature and bin.
  backEnd.store.items[0]!.salesFloor.push({ zone: 'A', aisle: '1', section: '2', relationshipType: '12' })
  await lookUp(12)
  await reads(/AisleA92-1\s*FeatureA1-2\s*BinA92-1/)
  const buttons = [...document.querySelectorAll('button')].map(({ textContent }) => textContent)
  expect(buttons.join()).not.toContain('A92-1')
})
