/*
 * Drives the Shelf Availability, Downstock and Features screens up to a request whose reply is
 * lost, and lists what must hold afterwards. In each entry `send` ends with the tap or scan that
 * makes the request, and `has` is then compared with `is`. Some entries look into the simulated
 * store, while others count the requests sent, where a repeat would give 2 instead of 1.
 */
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { OATS, scan } from '../test-steps'
import type { Unanswered } from './unanswered'

export default [
  {
    job: 'Shelf Availability: an item is scanned, and again',
    async send() {
      await open('outScannerMain')
      await scan(OATS)
    },
    screen: 'outScannerMain',
    operation: 'createItemNOSRecord',
    hint: `${OATS}: this may have been recorded. You will be asked before it is sent again.`,
    // The second scan raises a question instead of a request. The answer drops the repeat, so one
    // item is listed and one request was sent.
    async goOn() {
      await scan(OATS)
      await answer('It is recorded')
    },
    reads: /1\s*Items Scanned/,
    has: () => backEnd.sent('createItemNOSRecord').length,
    is: 1,
  },
  {
    job: 'Shelf Availability: Print',
    async send() {
      await open('outScannerReport')
      await reads('Invalid department')
      await tap('Print')
    },
    screen: 'outScannerReport',
    operation: 'PrintItemNotOnShelfReport',
    isAwaited: true,
    hint: /Shelf Availability [\d/]+: this may have been recorded. Check before you do it again: Printer/,
    reads: 'Print',
    has: () => backEnd.sent('PrintItemNotOnShelfReport').length,
    is: 1,
  },
  {
    job: 'Downstock: ALL ON CART',
    async send() {
      await open('downstockMain')
      await tap(/^92 Dry Goods/)
      await tap(/A92-1/)
      await opened('downstockPartOne')
      // The global exists only once the screen has set it, so this call must come after `opened`,
      // or it throws.
      window.ORU_Downstock!.scanAll!()
      await tap('ALL ON CART')
    },
    screen: 'downstockPartOne',
    operation: 'findings/zone/A/aisle/92',
    isAwaited: true,
    hint: 'A92: this may have been recorded. It does no harm to do it again.',
    reads: 'Try Again',
    // One closed finding is enough to make this true.
    has: () => backEnd.store.shelfFindings.some(({ status }) => status === 'CLOSED'),
    is: true,
  },
  {
    job: 'Features: an item is scanned',
    async send() {
      await open('fss-feature-confirmation')
      await scan(OATS)
    },
    screen: 'fss-feature-confirmation',
    operation: 'confirm/v2',
    isAwaited: true,
    hint: `${OATS}: this may have been recorded. It does no harm to do it again.`,
    reads: 'Try Again',
    has: () => backEnd.store.featureSpace.confirmations.length,
    is: 1,
  },
] satisfies Unanswered[]
