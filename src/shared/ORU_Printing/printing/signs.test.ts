/*
 * Runs the sign screens against a simulated back end, from the choice of a sign to the print
 * request that reaches it. `signs` opens the screen for one item, and `queue` builds on it to save
 * a sign for later. The queue is part of the associate's printer settings, which is why tests can
 * look for it there after a print, a failure or a change of user.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { user } from '@/core/user'
import {
  answer,
  backEnd,
  enterStore,
  front,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import type { BatchQueueController } from './batch-queue.controller'
import type { PrintSignsController } from './print-signs.controller'
import { $printerSetup } from './printer-setup.service'

const oats = { itemNbr: '123456', upc: '01234567890', description: 'Rolled Oats' }

beforeEach(() => enterStore({ division: '18' }))

async function signs() {
  $printerSetup.showSigns(oats)
  await opened('print-signs')
  const screen = front<typeof PrintSignsController>('print-signs')
  // The sign types arrive after the screen has opened. Tests pick them by index, so they have to
  // wait for the list.
  await vi.waitFor(() => expect(screen.signTypes).not.toEqual([]))
  return screen
}

/**
 * `type` is an index into the sign types on offer. The wait for the landing page lets `queue` be
 * called several times in a row.
 */
async function queue(qty: number, type = 0) {
  const screen = await signs()
  screen.chooseSign(screen.signTypes[type]!)
  screen.qty = qty
  screen.save()
  await opened('landingPage')
}

/**
 * Gives one list for each print request, with the amounts and the printer in the order of the
 * body. Signs with the quantities 7 and 2 on the laser printer give ['7', '2', '0'].
 */
const printed = () =>
  backEnd.sent('printLabel').map(({ body }) => body.match(/(?<=amount>|Printer><ns:id>)[^<]+/g))

test('a sign needs a quantity and a type, and the portable printer must be linked', async () => {
  const screen = await signs()
  screen.qty = ''
  await screen.print()
  expect(told()).toBe('Please enter a quantity greater than zero')
  screen.choosePrinter('portable')
  // The portable printer turns the empty quantity into 1, so the next step sets 2 itself to show
  // that only the type is missing.
  expect(screen.qty).toBe(1)
  screen.choosePrinter('laser')
  screen.qty = '2'
  await screen.print()
  await answer('OK')
  // The portable printer doesn't offer the sign types of the laser printer.
  screen.chooseSign(screen.signTypes[0]!)
  await reads(/Choose a sign type.*Qty/)
  screen.choosePrinter('portable')
  // The scan links the portable printer. The same value must come back as the printer in the
  // requests at the end.
  broadcast('scanned', '00A0F8123456')
  // The quantity field goes away because the chosen type belonged to the laser printer and was
  // dropped.
  await vi.waitFor(() => expect(textInSight()).not.toContain('Qty'))
  expect(document.querySelector('[aria-checked=true]')).toBeNull()
  void screen.print()
  await reads('Choose a label type')
  await answer('OK')
  expect(printed()).toEqual([])

  screen.chooseSign(screen.signTypes[0]!)
  // A spoiled request still counts as sent, so one failure and one success give two equal entries
  // below. The second print also shows that the type and quantity outlast a failure.
  backEnd.spoilNext({ status: 500 })
  await screen.print()
  expect(told()).toBe('An error while trying to print')
  await screen.print()
  await opened('landingPage')
  expect(printed()).toEqual([
    ['2', '00A0F8123456'],
    ['2', '00A0F8123456'],
  ])
})

test('the signs of an item that a link has opened are not those of the item before', async () => {
  // This leaves a screen for the first item in the cache, as 'print-signs' is defined with `cache:
  // 'always'`.
  await signs()
  await open('item-lookup', { upc: '07092010378' })
  $printerSetup.showSigns({ itemNbr: '509200113', upc: '07092010378', description: 'Mac & Cheese' })
  await opened('print-signs')
  const screen = front<typeof PrintSignsController>('print-signs')
  await vi.waitFor(() => expect(screen.signTypes).not.toEqual([]))
  screen.chooseSign(screen.signTypes[0]!)
  await screen.print()
  expect(backEnd.sent('printLabel').map(({ body }) => /Item><ns:number>(\d+)/.exec(body)?.[1])).toEqual([
    '509200113',
  ])
})

test('the quantity of a queued sign is changed in its row', async () => {
  await queue(1)
  const screen = await open<typeof BatchQueueController>('batch-queue')
  await tap('Increase', document.querySelector('.swipe-row')!)
  expect(screen.printQty).toBe(2)
})

test('queued signs are still there when a colleague has used the device in between', async () => {
  await queue(2)
  const { userid } = backEnd.user
  // This has to be a function, because the settings must be looked up again for whoever is signed
  // in at that moment.
  const waiting = () => $printerSetup.getCurrentSettings().printBatchQue.length
  // The settings are kept by country, site and user id. A new id therefore starts with an empty
  // queue, and the old id finds its own again.
  user.updateUser({ userId: 'next' })
  expect(waiting()).toBe(0)
  user.updateUser({ userId: userid })
  expect(waiting()).toBe(1)
})

test('queued signs can be changed, and one invalid quantity stops the whole print', async () => {
  await queue(2)
  await queue(100, 1)
  await queue(3)
  const screen = await open<typeof BatchQueueController>('batch-queue')
  // Signs are grouped by type: the 100 was queued between 2 and 3 but stands in a group of its
  // own.
  expect(screen.groups.map(({ signs }) => signs.map(({ qty }) => qty))).toEqual([[2, 3], [100]])
  const [first, second, third] = screen.signs
  screen.setQuantity(second!, 101)
  await screen.printAll()
  expect(told()).toBe('Invalid quantity to print in some signs\nMaximum: 100')
  screen.remove(second!)
  // A missing quantity stops the print just as 101 does, even though the other sign is valid.
  screen.setQuantity(first!, undefined)
  await screen.printAll()
  screen.setQuantity(first!, 7)
  screen.setQuantity(third!, 2)
  // The total is the sum over the remaining signs, 7 + 2 = 9.
  expect([screen.signs.length, screen.printQty]).toEqual([2, 9])
  backEnd.spoilNext({ status: 500 })
  await screen.printAll()
  expect([told(), screen.signs.length]).toEqual(['An error while trying to print', 2])

  // The app waits for a slow printer.
  const arrive = backEnd.hold('printLabel')
  await tap('Print All')
  await reads('Loading')
  // No button means that the wait can't be cancelled, in line with `canCancel: false` in
  // `printSigns`.
  expect(document.querySelector('.waiting button')).toBeNull()
  arrive()
  await opened('landingPage')
  const sent = ['7', '2', '0']
  // These two requests are the one that failed and the one that went through. The attempts with an
  // invalid quantity sent nothing.
  expect(printed()).toEqual([sent, sent])
  expect($printerSetup.getCurrentSettings().printBatchQue).toEqual([])
})

test('signs that may have been printed stay in the queue, and the associate is told to check the printer', async () => {
  await queue(2)
  await queue(3)
  await open('batch-queue')
  // Unlike a status of 500, a status of 0 leaves open whether the signs were printed. Clearing the
  // queue could lose them, and a plain error could lead to a second print.
  backEnd.spoilNext({ status: 0 }, 'printLabel')
  await tap('Print All')
  await vi.waitFor(() =>
    expect(told()).toBe('Bulk Print: this may have been recorded. Check before you do it again: Printer'),
  )
  expect($printerSetup.getCurrentSettings().printBatchQue).toHaveLength(2)
})

test('if the store has no sign type for an item, nothing can be printed', async () => {
  backEnd.store.labelFormats = []
  // The `signs` helper can't be used here, since it waits for a list of types that isn't empty.
  $printerSetup.showSigns(oats)
  await reads('The store has no sign for this item')
  expect(textInSight()).not.toContain('Choose a sign type')
  // The first footer button is skipped, and the second is the one that prints.
  const [, print] = document.querySelectorAll<HTMLButtonElement>('footer button')
  expect([print!.textContent!.trim(), print!.disabled]).toEqual(['Print', true])
})
