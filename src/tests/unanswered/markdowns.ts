/*
 * Describes waste entries, markdowns, label prints, corrections and feedback that may have been
 * sent already. Repeating one would make a second entry, so the app asks first, and in most cases
 * the associate answers that the first has arrived. `sentAs` supplies both the operation in doubt
 * and the check that it was requested once, while `openForm` and `isRecorded` cover the common
 * start and end.
 */
import { appCache } from '@/core/app-cache'
import type { PlaceName } from '@/core/screens/place'
import { answer, backEnd, choose, open, opened, reads, tap } from '../test-kit'
import { enter, OATS, scan } from '../test-steps'
import type { Unanswered } from './unanswered'

const abroad = { site: '5722', country: 'UK' }
/**
 * `what` has to be worded as on the screen, for example a quantity and the item's name.
 */
const named = (what: string) =>
  `${what}: this may have been recorded. You will be asked before it is sent again.`

/** No operation reads these entries, so the test counts the requests. */
const sentAs = (operation: string) => ({
  operation,
  isAwaited: true,
  // Counts over the whole case, so a request sent again in `goOn` gives 2 and fails it.
  has: () => backEnd.sent(operation).length,
  is: 1,
})

/**
 * The printer has to be in the cache before the scanner opens. `label` can be replaced because a
 * correction starts from a printed label, not from the item.
 */
async function openForm(scanner: PlaceName, label = OATS) {
  appCache().add('veskPrinterMacAddress', '00-A0-F8-C1-D2-E3')
  await open(scanner)
  await scan(label)
}

/** Tries to send the same entry again. The associate says that the first one has arrived. */
async function isRecorded(act: string, quantity: number) {
  // Two questions follow. The first settles the doubt, the second asks whether this is meant as a
  // further entry; No keeps the number of requests at 1.
  await tap(act)
  await answer('It is recorded')
  await reads(`Recorded already: ${quantity}. Record another ${quantity}?`)
  await answer('No')
}

export default [
  {
    job: 'Waste: Create Entry, Create Entry',
    store: abroad,
    async send() {
      await openForm('vesk-waste-entry-scan')
      await choose('Damaged')
      await enter('3')
      await tap('Create Entry')
    },
    screen: 'vesk-waste-item-entry',
    ...sentAs('wasteEntry'),
    hint: named('3 Rolled Oats Wholegrain'),
    goOn: () => isRecorded('Create Entry', 3),
    reads: 'Scan Item',
  },
  {
    job: 'Markdown: Print Label, the same item again',
    store: abroad,
    async send() {
      await openForm('vesk-item-scanner')
      await choose('Dented')
      await tap('Print Label')
    },
    screen: 'vesk-single-markdown',
    ...sentAs('orchestration'),
    hint: named('1 Rolled Oats Wholegrain'),
    // The app has returned to the scanner, so the doubt has to outlast the form. It comes up again
    // once the same item and reason are entered.
    async goOn() {
      await opened('vesk-item-scanner')
      await scan(OATS)
      await choose('Dented')
      await isRecorded('Print Label', 1)
    },
    reads: 'Scan Item',
  },
  {
    job: 'Markdown label: printed again',
    store: abroad,
    // The first Print Label makes the label that is to be reprinted. Its form has to be finished,
    // which the return to the scanner shows, before the second one is tapped.
    async send() {
      await openForm('vesk-item-scanner')
      await choose('Dented')
      await tap('Print Label')
      await opened('vesk-item-scanner')
      await open('vesk-reprint-last-label')
      await tap('Print Label')
    },
    screen: 'vesk-reprint-last-label',
    ...sentAs('RemotePrint'),
    reads: /1 Rolled Oats Wholegrain: this may .* Check before you do it again: Printer/,
  },
  {
    job: 'Markdown correction: Correct Markdown, the same label again',
    store: abroad,
    async send() {
      await openForm('vesk-markdown-correction-scanner', '4990000123')
      await tap('Correct Markdown')
      await answer('OK')
    },
    screen: 'vesk-markdown-correction',
    ...sentAs('markdownCorrection'),
    hint: named('3 Rolled Oats Wholegrain'),
    // `isRecorded` doesn't fit here, as the correction has its own OK between the tap and the
    // question about the doubt.
    async goOn() {
      await opened('vesk-markdown-correction-scanner')
      await scan('4990000123')
      await tap('Correct Markdown')
      await answer('OK')
      await answer('It is recorded')
      await answer('No')
    },
    reads: 'Markdown Corrected',
  },
  {
    job: 'Feedback: Send, Send',
    async send() {
      await open('sendFeedback')
      await tap('I like it')
      await tap('Send')
    },
    screen: 'sendFeedback',
    ...sentAs('1234'),
    hint: named('Feedback'),
    // The feedback is still in the form, so Send is enough to repeat it. Once it is said to be
    // recorded, the app thanks for it without sending another.
    async goOn() {
      await tap('Send')
      await answer('It is recorded')
    },
    reads: 'Thanks for sending your feedback!',
  },
] satisfies Unanswered[]
