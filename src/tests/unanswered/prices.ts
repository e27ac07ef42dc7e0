/*
 * Changes prices, counts and sign queues through the price screens, loses the reply, and compares
 * the retail price, the pending changes or the print queue. The cases for a price of the store's
 * own begin with `setPrice`, since `review` takes the dates of the price under way from the oats.
 * From a retail price of 3 and an earlier price of 5, the expected results tell the actions apart:
 * returning to base gives 5, and keeping the clearance leaves 3.
 */
import { expect, vi } from 'vitest'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { backEnd, choose, open, opened, reads, tap, textInSight } from '../test-kit'
import { enter, itemNamed, linkPrinter, oats, scan } from '../test-steps'
import type { Unanswered } from './unanswered'

/**
 * Shifts the present moment by whole days of 86,400,000 ms and keeps the first ten characters, the
 * date in UTC. Around midnight this can differ from the local date.
 */
const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)

/** Gives the oats a price of the store's own. */
function setPrice(description: string) {
  linkPrinter()
  Object.assign(oats(), { retail: 3, wasPrice: 5 })
  // The period runs from yesterday to five days ahead, so the price is in force whenever the test
  // runs.
  oats().priceChange = { underWay: { description, startDate: day(-1), endDate: day(5) } }
}

async function review(sipcDescription: string) {
  await open('item-lookup')
  // Fails if `setPrice` hasn't run, because nothing is under way then.
  const { startDate, endDate } = oats().priceChange!.underWay!
  const { upc } = oats()
  // The parameters repeat what the store holds, so the screen and the store agree on the dates.
  // The flag is passed as text, not as a boolean.
  const params = { upc, sipcDescription, startDate, endDate, xrefIsAligned: 'true' }
  await open('price-changes-store-initiated-review', params)
  await reads('Rolled Oats')
}

export default [
  {
    job: 'Price change: Activate',
    async send() {
      await open('price-changes-clearance-tool-activities')
      await choose('SHELF LABEL')
      await scan('00A0F8123456')
      await tap('Next')
      await reads('3 Items')
      // Earlier screens can still be in the page, so the tap is limited to the last one.
      await tap('More', document.querySelector('.screen:last-of-type .scroll')!)
      await tap('Activate')
    },
    screen: 'price-changes-clearance-tool-activities',
    operation: 'activatePriceChange',
    hint: 'Teddy Bear: this may have been recorded. Check before you do it again: Reprint Labels',
    // The list has shrunk from 3 items to 2, which shows that the change was made although no
    // reply came. The item is then found under Reprint Labels.
    async goOn() {
      await reads('2 Items')
      await tap('More')
      await tap('Reprint Labels')
    },
    reads: /Select Items.*Teddy Bear/,
    has: () => backEnd.store.pendingPriceChanges.some(({ upc }) => upc === itemNamed('Teddy Bear').upc),
    is: false,
  },
  {
    job: 'Price change: SUBMIT COUNT, SUBMIT COUNT',
    // The count belongs to the first pending change, the same one that `has` reads. The item
    // travels as JSON in a single parameter.
    async send() {
      const { upc, itemNbr: itemNumber, description } = oats()
      const item = { upc, itemNumber, description, priceChangeId: backEnd.store.pendingPriceChanges[0]!.id }
      await open('price-changes-financial-count', { item: JSON.stringify(item) })
      await reads('Rolled Oats')
      await enter('7', '.quantity')
      await tap('SUBMIT COUNT')
    },
    screen: 'price-changes-financial-count',
    operation: 'updatePriceChangeQuantity',
    hint: /7 Rolled Oats.*: this may have been recorded. It does no harm to do it again/,
    reads: 'SUBMIT COUNT',
    has: () => backEnd.store.pendingPriceChanges[0]!.quantity,
    is: 7,
  },
  {
    job: 'Price of the store: Create Price Change',
    before: linkPrinter,
    async send() {
      await open('item-lookup')
      const { upc } = oats()
      const kind = { priceChangeType: 'SI_CLEARANCE', pricingEventNumber: 2030 }
      await open('price-changes-store-initiated-creation', { upc, ...kind })
      await reads('Rolled Oats')
      await enter('2')
      await tap('Create Price Change')
    },
    screen: 'price-changes-store-initiated-creation',
    operation: 'createPriceChange',
    isAwaited: true,
    reads: 'Price Change activated',
    has: () => oats().retail,
    is: 2,
  },
  {
    job: 'Price of the store: RETURN TO BASE',
    // Wrapped in a function, so that the oats are changed when the test starts and not when the
    // module loads.
    before: () => setPrice('SI_TEMPPRICE'),
    async send() {
      await review('SI_TEMPPRICE')
      await tap('RETURN TO BASE')
    },
    screen: 'price-changes-store-initiated-review',
    operation: 'activateTempPriceChange',
    isAwaited: true,
    reads: 'Item Returned to Base',
    has: () => oats().retail,
    is: 5,
  },
  {
    job: 'Price of the store: ADJUST, the connection is lost for a while, RETURN TO BASE',
    before() {
      setPrice('SI_TEMPPRICE')
      backEnd.store.pendingPriceChanges = []
      // The device appears online until the change has been sent, and offline from then on: with 0
      // requests the getter returns true, with 1 it returns false.
      vi.spyOn(navigator, 'onLine', 'get').mockImplementation(() => !backEnd.sent('createPriceChange').length)
    },
    async send() {
      await review('SI_TEMPPRICE')
      await enter('2.5')
      await tap('ADJUST')
    },
    screen: 'price-changes-store-initiated-review',
    operation: 'createPriceChange',
    isAwaited: true,
    hint: /Rolled Oats Wholegrain 2.50: this may have been recorded/,
    async goOn() {
      // Must come first. The request stays in the list of those sent, so the getter would go on
      // reporting that the device is offline.
      vi.restoreAllMocks()
      await tap('RETURN TO BASE')
      await opened('item-lookup')
      // The price moved because of the associate's own ADJUST, so it must not be put down to a
      // colleague.
      expect(textInSight()).not.toContain('colleague')
    },
    reads: 'Item Returned to Base',
    // The price is back at 5, not at the 2.50 of the adjustment, and nothing is left pending.
    has: () => [oats().retail, backEnd.store.pendingPriceChanges],
    is: [5, []],
  },
  {
    job: 'Price of the store: KEEP CLEARANCE',
    before: () => setPrice('SI_INITIATEDCLEARANCE'),
    async send() {
      await review('SI_INITIATEDCLEARANCE')
      await choose('KEEP')
      await tap('KEEP CLEARANCE')
    },
    screen: 'price-changes-store-initiated-review',
    operation: 'keepOnStoreInitiatedClearance',
    hint: 'It does no harm to do it again',
    reads: 'KEEP CLEARANCE',
    has: () => oats().retail,
    is: 3,
  },
  {
    job: 'Signs: Print All',
    async send() {
      const { itemNbr, upc: itemUPC, description: itemDesc } = oats()
      const signType = { code: '1', desc: 'SIGN' }
      // The queue is part of the printer settings on the device, not of the simulated store. It is
      // filled before the screen opens.
      $printerSetup.getCurrentSettings().printBatchQue = [{ itemNbr, itemUPC, itemDesc, signType, qty: 2 }]
      await open('batch-queue')
      await tap('Print All')
    },
    screen: 'batch-queue',
    operation: 'printLabel',
    isAwaited: true,
    hint: /Rolled Oats.*Check before you do it again: Printer/,
    reads: 'Print All',
    // The entry stays in the queue while it is unknown whether its signs were printed.
    has: () => $printerSetup.getCurrentSettings().printBatchQue.length,
    is: 1,
  },
] satisfies Unanswered[]
