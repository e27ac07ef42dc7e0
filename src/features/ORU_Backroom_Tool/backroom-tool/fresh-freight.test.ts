/*
 * Plays an associate working a fresh truck, from the first scan on the start screen to leaving the
 * list of kept cases. A helper sets the need of the sales floor on a stored item, a scan is
 * broadcast, and the dialog is answered. The outcome is then checked in three places: the requests
 * sent to the simulated back end, the list held by the screen's controller, and the message last
 * shown. Each test enters the store and opens the start screen first. Replies arrive
 * asynchronously, so most checks are repeated until they hold.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import {
  answer,
  backEnd,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  told,
} from '@/tests/test-kit'
import { itemNamed } from '@/tests/test-steps'
import type { BackroomToolFreshMainController } from './backroom-tool-fresh-main.controller'

const PRINTER = '00A0F8123456'

/** A dairy item of which the sales floor needs this many. */
function butter(need: number, changes = {}) {
  const item = itemNamed('Butter Salted')
  // The item is changed in place, and the need is its shelf capacity less what is on hand. The
  // changes come last, so a test can replace the case pack of 12.
  return Object.assign(item, { casePackQty: 12, onHandQty: item.shelfCapacityQty - need, ...changes })
}

const listed = () =>
  front<typeof BackroomToolFreshMainController>('backroomFreshMain').itemList.map(
    ({ description, displayQuantity }) => [description, displayQuantity],
  )
/**
 * Gives one value per request sent, or undefined where the element is absent. The character before
 * the name may be a colon, so an element with a namespace prefix matches too, while a closing tag
 * doesn't.
 */
const said = (operation: string, name: string) =>
  backEnd.sent(operation).map(({ body }) => new RegExp(`[<:]${name}>([^<]*)<`).exec(body)?.[1])

beforeEach(async () => {
  await enterStore()
  await open('backroomToolStart')
})

test('scanning a fresh case on the start screen opens the truck, once a printer is linked', async () => {
  const { upc } = butter(0)
  await reads('Scan Case for Fresh Truck')
  broadcast('scanned', upc)
  await opened('printer-setup', { labelContext: 'inventory' })
  expect([said('processNewFreight', 'barCode'), said('processNewFreight', 'applicationName')]).toEqual([
    [upc],
    ['BR_FRESH'],
  ])
  // The time has 14 digits before the point. Its three digits of milliseconds and an added zero
  // make the four after it.
  expect(said('processNewFreight', 'transactionID')[0]).toMatch(/^processNewFreight\d{14}\.\d{4}$/)
  await screens.back()
  await opened('backroomToolStart')

  broadcast('scanned', upc)
  await opened('printer-setup')
  broadcast('scanned', PRINTER)
  await tap('Done')
  await opened('backroomFreshMain')
  await vi.waitFor(() => expect(listed()).toEqual([['Butter Salted', 12]]))
  // The first scan was sent before the printer was asked for, and backing out dropped it, so the
  // case had to be scanned again. The printer's own barcode is not sent as freight.
  expect(backEnd.sent('processNewFreight')).toHaveLength(2)
})

describe('scanning a fresh case', () => {
  beforeEach(() => {
    // With a printer set beforehand, a scan leads straight to the list instead of the printer
    // setup.
    $printerSetup.setCurrentSettings({ printer: PRINTER })
  })

  async function scan(upc: string) {
    broadcast('scanned', upc)
    await opened('backroomFreshMain')
  }

  const bulk = { isVariableWeight: true, casePackQty: 40 }
  // A plain case of 12 with a need of 5 stocks 5 and keeps 7, and a need of 20 takes all 12. Bulk
  // goes by half cases: a need of 15 from a case of 40 becomes 0.5, so 20 are stocked and half a
  // case is kept. Rows with bins keep the whole new case, because the older stock goes out first.
  test.each([
    { need: 5, proposed: 'Qty (ea)5', button: 'OK', stocked: '5', kept: 7 },
    { need: 5, proposed: 'Qty (ea)5', button: 'CANCEL', kept: 12 },
    { need: 20, proposed: 'Qty (ea)20', button: 'OK', stocked: '12' },
    { need: 5, bins: 2, proposed: 'in 001/001/001, 001/001/002. ', button: 'OK', stocked: '5', kept: 12 },
    { need: 5, bins: 3, proposed: 'in 001/001/001 and 2 other bins. ', button: 'OK', stocked: '5', kept: 12 },
    { need: 15, ...bulk, proposed: 'Qty (CASE)0.5', button: 'OK', stocked: '20', kept: 0.5 },
    { need: 25, ...bulk, proposed: 'Qty (CASE)1', button: 'OK', stocked: '40' },
    { need: 15, ...bulk, bins: 1, proposed: 'Qty (CASE)0.5', button: 'OK', stocked: '20', kept: 1 },
  ])(
    'the sales floor needs $need: $button',
    async ({ need, bins = 0, proposed, button, stocked, kept, ...changes }) => {
      const { upc } = butter(need, changes)
      // Stock of the same item in a bin is what makes the proposal name bins.
      for (const bin of backEnd.store.bins.slice(0, bins))
        bin.items.push({ upc, quantity: 1, pickQuantity: 0 })
      await scan(upc)
      await reads(proposed)
      expect(await answer(button)).toBe(bins ? 'First In First Out & Stock' : 'Stock')
      await vi.waitFor(() => expect(said('stockNewFreight', 'stockQty')).toEqual(stocked ? [stocked] : []))
      await vi.waitFor(() => expect(listed()).toEqual(kept ? [['Butter Salted', kept]] : []))
      // A label is printed only if part of the case stays in the backroom.
      await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(kept ? 1 : 0))
    },
  )

  test('a scanned case gets its label before the next associate takes over', async () => {
    const { upc } = butter(0)
    await scan(upc)
    await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(1))
    await handOverDuring('processNewFreight', () => broadcast('scanned', upc))
    // This is checked without waiting: the second label must be out by the time the handover is
    // complete.
    expect(backEnd.sent('printLabel')).toHaveLength(2)
  })

  test('a case whose stocking is refused is not listed until it is scanned again', async () => {
    const { upc } = butter(5)
    backEnd.spoilNext({ status: 500 }, 'stockNewFreight')
    await scan(upc)
    await answer('OK')
    await vi.waitFor(() => expect(told()).toBe('Unable to update Sales Floor quantity. Please scan again'))
    expect([listed(), backEnd.sent('printLabel')]).toEqual([[], []])
    broadcast('scanned', upc)
    await answer('OK')
    // The refused attempt left the need at 5, so the repeated scan again splits 12 into 5 and 7.
    await vi.waitFor(() => expect(listed()).toEqual([['Butter Salted', 7]]))
  })

  test('a case whose stocking got no reply says so, and scanning it again tells the outcome', async () => {
    const { upc } = butter(5)
    backEnd.spoilNext('unanswered', 'stockNewFreight')
    await scan(upc)
    await answer('OK')
    // The request must be on its way before pending calls are cancelled, or there would be nothing
    // to leave in doubt.
    await vi.waitFor(() => expect(backEnd.sent('stockNewFreight')).toHaveLength(1))
    cancelPendingServiceCalls(true)
    await vi.waitFor(() =>
      expect(told()).toMatch(/^5 Butter Salted: this may have been recorded.*\nLabel\(s\) sent to printer$/),
    )
    // This scan asks for the need again. The change since the first scan shows that the 5 were
    // recorded, so nothing is stocked or listed twice.
    broadcast('scanned', upc)
    await vi.waitFor(() => expect(told()).toBe('Butter Salted: this case was recorded already'))
    expect(listed()).toEqual([['Butter Salted', 7]])
  })

  test('a second case adds to the first and moves it to the top; the list survives a visit elsewhere', async () => {
    const milk = butter(0, { casePackQty: 6 })
    const peas = Object.assign(itemNamed('Peas'), { shelfCapacityQty: 0, casePackQty: 10 })
    await scan(milk.upc)
    await vi.waitFor(() => expect(listed()).toHaveLength(1))
    // Waiting for each item to reach the top keeps the scans in order. The butter comes back by
    // its case barcode and still joins its first entry, 6 + 6 = 12.
    for (const upc of [peas.upc, milk.caseUpc]) {
      broadcast('scanned', upc)
      await vi.waitFor(() => expect(listed()[0]![0]).toBe(upc === peas.upc ? 'Peas' : 'Butter Salted'))
    }
    const both = [
      ['Butter Salted', 12],
      ['Peas', 10],
    ]
    expect(listed()).toEqual(both)
    await vi.waitFor(() => expect(told()).toBe('Label(s) sent to printer'))
    await tap('More', document.querySelector('.bin-item')!)
    await tap('View Details')
    await opened('item-lookup')
    await screens.back()
    expect(listed()).toEqual(both)

    await tap('More', document.querySelector('.bin-item')!)
    await tap('Remove Item')
    expect(listed()).toEqual([['Peas', 10]])
    await tap('Finish Scanning')
    await opened('backroomToolStart')
  })

  test('a second case keeps the unit of the first, even if the bulk check fails', async () => {
    const { upc } = butter(0, bulk)
    await scan(upc)
    await vi.waitFor(() => expect(listed()).toEqual([['Butter Salted', 1]]))
    backEnd.spoilNext({ status: 500 }, 'evaluateOruRule')
    broadcast('scanned', upc)
    // Had the failed check made this a plain case, 40 pieces would have been added to the 1 case
    // already listed.
    await vi.waitFor(() => expect(listed()).toEqual([['Butter Salted', 2]]))
  })

  test('a message explains items that are not fresh or not on file, and labels that fail to print', async () => {
    const dry = itemNamed('Honey').upc
    // The same dry item gets another message here than on the fresh list below, because the start
    // screen takes it for ordinary backroom work.
    broadcast('scanned', dry)
    await vi.waitFor(() => expect(told()).toBe('You must scan a bin first'))
    const { upc, itemNbr } = butter(0)
    backEnd.spoilNext({ status: 500 }, 'printLabel')
    await scan(upc)
    await vi.waitFor(() => expect(told()).toBe(`Unable to get label formats for itemNbr: ${itemNbr}`))
    broadcast('scanned', dry)
    await vi.waitFor(() => expect(told()).toBe('Item is Not a Fresh Item'))
    broadcast('scanned', '99')
    await reads('UPC 99 is not on file at Home Office')
    // The butter stays listed although its label failed, and neither refused scan added anything.
    expect(listed()).toHaveLength(1)
  })
})
