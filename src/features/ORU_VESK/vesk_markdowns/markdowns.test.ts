/*
 * Plays the associate on the markdown screens: it scans barcodes, fills in forms, taps buttons and
 * answers dialogs, then checks what was said and what reached the simulated back end. Before each
 * test, a UK store is entered and its scanner opened; tests that need other rules or items open it
 * again with their own. `scan` leads from the scanner to the form, and `sent` reads the bodies of
 * the requests. A special reply must be set up before the tap or scan that causes its request,
 * since it applies to the next one.
 */
import dayjs from 'dayjs'
import { reactive } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { $audio } from '@/core/device/audio'
import { hardwareKey } from '@/core/device/hardware-key'
import { broadcast } from '@/core/events'
import { dateInWords } from '@/core/formats/dates'
import type { PlaceName } from '@/core/screens/place'
import { header, screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import {
  answer,
  backEnd,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  show,
  tap,
  told,
} from '@/tests/test-kit'
import { priceBounds } from './vesk-get-price/price-bounds'
import type { VeskGetPriceController } from './vesk-get-price/vesk-get-price.controller'
import type { VeskMarkdownCorrection } from './vesk-markdown-correction/vesk-markdown-correction.controller'
import type { VeskPrintSetup } from './vesk-printer-setup/vesk-printer-setup.controller'
import type { VeskReprintLastLabel } from './vesk-reprint-last-label/vesk-reprint-last-label.controller'
import type { VeskSingleMarkdown } from './vesk-single-markdown/vesk-single-markdown.controller'
import DayPicker from './widgets/day-picker/day-picker.vue'

const oats = '01234567890'
/**
 * Fruit barcodes end in zeros here, but a scanned one carries its price in the last four digits:
 * 20417350299 is apples at 2.99.
 */
const apples = '20417300000'
const pears = '20401100000'
/**
 * The simulator knows this label as a first markdown of 3 units of oats, from 2.99 to 1.99.
 */
const label = '4990000123'
/**
 * While this address is cached, labels print at once. Without it, the app opens the printer setup
 * first.
 */
const printer = '00-A0-F8-C1-D2-E3'

/** Opens the scanner of a UK store where the oats cost 2.99 and have the given markdown rules. */
async function openScanner(
  markdown: object = {},
  more: object[] = [],
  state: PlaceName = 'vesk-item-scanner',
) {
  // The oats stay first in the list, because a later test changes `store.items[0]`.
  const items = [{ upc: oats, retail: 2.99, wasPrice: 2.99, markdown }, ...more]
  await enterStore({ site: '5722', country: 'UK', items })
  await open(state)
  appCache().add('veskPrinterMacAddress', printer)
}
beforeEach(() => openScanner())

/**
 * Returns the form's controller, so that tests can set inputs directly. It works only while a
 * scanner screen is in front that leads to the markdown form.
 */
async function scan(value = oats) {
  broadcast('scanned', value)
  await opened('vesk-single-markdown')
  const screen = front<typeof VeskSingleMarkdown>('vesk-single-markdown')
  // Fills in a reason only where none is set, so the reason that came from a label is kept, even
  // if it is 0.
  screen.input.itemReason ??= 0
  return screen
}
/**
 * The bodies add up during a test. Matching them against an array also checks their number, so an
 * unexpected second request fails the test.
 */
const sent = (operation: string) => backEnd.sent(operation).map(({ body }) => JSON.parse(body))
/**
 * Only the price varies. The percentage stays 30 even if it doesn't fit the price.
 */
const suggest = (price: number) =>
  backEnd.spoilNext(
    { body: JSON.stringify({ statusCode: 200, price, percentage: 30, reduction: 'PERCENT' }) },
    'suggestPrice',
  )

test('a label fills in the reason of its markdown, and limits the quantity to what it covers', async () => {
  const screen = await scan(label)
  expect(screen.input).toMatchObject({ markdownType: 0, itemLevel: 1, itemReason: 0 })
  // Not awaited, because it finishes only after the dialog is answered on the next line. Awaiting
  // it here would block the test.
  void screen.chooseLevel(0)
  expect(await answer('OK')).toBe('Level Change')
  await vi.waitFor(() => expect(screen.input.itemLevel).toBe(1))
  // The label covers 3 units, so 5 are refused and the form falls back to 3.
  screen.input.quantity = 5
  await tap('Print Label')
  await reads('Quantity is greater than the previous iteration')
  await answer('OK')
  await vi.waitFor(() => expect(screen.input.quantity).toBe(3))
  await tap('Print Label')
  await opened('vesk-item-scanner')
  // The label's sell price is now the original price. The step from 2.99 to 1.99 is a reduction of
  // 33 percent, and the iteration goes from 1 to 2.
  expect(sent('suggestPrice')).toMatchObject([
    { originalPrice: 1.99, iteration: 2, prevMarkdownData: { prevMDPercentage: 33, prevMDQty: 3 } },
  ])
  expect(sent('orchestration')).toMatchObject([{ barcode: label, iteration: 2, totalQuantity: 3 }])
})

// Rows without a price are refused right after the scan. The others are refused once the back end
// has suggested the price in the third column. NaN becomes null in JSON, which stands for a reply
// without a price.
test.each([
  ['Markdown Not Allowed.', { markdownAllowed: 'No' }],
  ['This item does not need a further markdown.', { minimumSellPrice: 2.99 }],
  ['not permitted for markdown at this time of day', { checkWasteDeadLineTiming: false }],
  ['Item not eligible for Pelk', {}, 0],
  ['Item not eligible for Pelk', { minimumSellPrice: 0.5 }, -1],
  ['This item does not need a further markdown.', {}, 2.99],
  ['This item does not need a further markdown.', { minimumSellPrice: 3.5 }, 2],
  ['Item configuration not found.', {}, NaN],
])('%s', async (said, rules, price?: number) => {
  await openScanner(rules)
  await scan()
  // Compared with undefined, because 0 and NaN are prices to test, yet both are falsy.
  if (price !== undefined) {
    suggest(price)
    await tap('Print Label')
  }
  await reads(said)
  await answer('OK')
  await opened('vesk-item-scanner')
  // Whatever the reason for the refusal, no markdown may be recorded.
  expect(sent('orchestration')).toEqual([])
})

/** Acts like an associate who presses the back key at once, and hands the device over. */
const leaveDuring = (operation: string, act: () => unknown) =>
  handOverDuring(operation, async () => {
    // The act comes first, so that the back key is pressed after the request has been started.
    await act()
    hardwareKey.keyPressed('back')
  })

// Leaving the form must not cancel the work: the markdown is still sent, and only once.
test('a markdown is recorded even if its new price is slow and the associate can’t wait', async () => {
  await scan()
  await leaveDuring('suggestPrice', () => tap('Print Label'))
  expect(sent('orchestration')).toHaveLength(1)
})

test('a scanned unit gets its label even if its rules are slow and the associate can’t wait', async () => {
  await openScanner({}, [{ upc: apples, markdown: { replenishedByUnit: true } }])
  const screen = await scan('20417350299')
  screen.input.quantity = 3
  await tap('Proceed')
  await opened('vesk-multiple-scan-item')
  await leaveDuring('getConfigurationSummary', () => broadcast('scanned', '20417350399'))
  // One request is for the unit that opened the form, the other for the unit scanned here. The
  // third unit was never scanned.
  expect(sent('orchestration')).toHaveLength(2)
})

test('each type of markdown asks for its own details', async () => {
  const screen = await scan()
  // Type 1 needs a country, so the button in the footer stays disabled until one is chosen.
  Object.assign(screen.input, { markdownType: 1 })
  await reads('Enter Country of Origin')
  const footer = document.querySelector<HTMLButtonElement>(
    '[data-state="vesk-single-markdown"] footer button',
  )
  expect(footer!.disabled).toBe(true)
  // The countries are not loaded yet. The list loads them when it opens.
  appCache().remove('veskCountryLists')
  await tap('Select Country')
  await tap('Spain')
  await reads('Spain')
  // A pack of 6 can't become a pack of 8, so the new quantity is set back to 6 after the dialog.
  Object.assign(screen.input, { markdownType: 2, originalPackQty: '6', newPackQty: '8' })
  void screen.checkPacks()
  await answer('OK')
  await vi.waitFor(() => expect(screen.input.newPackQty).toBe('6'))
  // The quantities are texts, as typed into the form. Fractions, zero and negative numbers are
  // refused one after the other.
  for (const [newPackQty, said] of [
    ['1.5', /Invalid Quantity\s*Pieces are whole numbers/],
    ['0', 'Invalid Quantity'],
    ['-1', 'Quantity cannot be negative'],
  ] as const) {
    screen.input.newPackQty = newPackQty
    await tap('Print Label')
    await reads(said)
    await answer('OK')
  }
  // The country chosen earlier is still there after the change of type, so the label can be
  // printed without choosing again.
  screen.input.markdownType = 1
  await tap('Print Label')
  await opened('vesk-item-scanner')
  // A single request shows that the refused pack quantities never got as far as asking for a
  // price.
  expect(sent('suggestPrice')).toMatchObject([{ damageEntry: { markdownType: 1 } }])
  expect(sent('orchestration')).toMatchObject([
    { damageEntry: { countryOfOriginCode: 'ES', markdownType: 1 } },
  ])
})

test('a label that was not printed can be printed again, even after another markdown has failed', async () => {
  await scan()
  // A failure that still has a barcode and print text means that the markdown is recorded, but its
  // label isn't printed. The 5 at the end of the first line is the number of copies.
  const made = { status: 'FAIL', barcode: '4990009999', cpcl: '! 0 200 200 230 5\nPRINT\n' }
  const screen = front<typeof VeskSingleMarkdown>('vesk-single-markdown')
  screen.input.quantity = 5
  backEnd.spoilNext({ body: JSON.stringify(made) }, 'orchestration')
  await tap('Print Label')
  expect(await answer('OK')).toBe('Label Printing Failed.')
  await opened('vesk-item-scanner')

  // An error status counts as a plain failure. A reply that breaks off leaves open whether the
  // markdown was recorded, so the message says so.
  for (const [fault, said] of [
    [{ status: 500 }, /^Markdown process Failed At this time$/],
    [{ body: '{"status":' }, /^1 Rolled Oats Wholegrain: this may have been recorded/],
  ] as const) {
    await scan()
    backEnd.spoilNext(fault, 'orchestration')
    await tap('Print Label')
    await opened('vesk-item-scanner')
    expect(told()).toMatch(said)
  }
  // The last markdown may have been recorded, so the app asks before it records another one.
  await scan()
  // The associate first settles the open case, and is then asked about recording one more.
  await tap('Print Label')
  expect(await answer('It is recorded')).toBe('1 Rolled Oats Wholegrain')
  await reads('Recorded already: 1. Record another 1?')
  await answer('No')
  await opened('vesk-item-scanner')
  // These are the unprinted label and the two faults. Answering "No" has sent nothing.
  expect(sent('orchestration')).toHaveLength(3)

  // The second round has no linked printer, so the setup comes in between, and printing goes on
  // from there.
  for (const isLinked of [true, false]) {
    if (!isLinked) appCache().remove('veskPrinterMacAddress')
    const reprint = await open<typeof VeskReprintLastLabel>('vesk-reprint-last-label')
    // The two later failures have not replaced the stored label. Its quantity is still 5 in the
    // second round, although the first printed 2.
    expect(reprint.label).toMatchObject({ upc: 1234567890, quantity: 5 })
    reprint.quantity = 2
    await tap('Print Label')
    if (!isLinked) {
      await opened('vesk-printer-setup')
      broadcast('scanned', printer)
      await tap('Print')
    }
    await opened('vesk-item-scanner')
    expect(told()).toBe('Label Printed')
  }
  // The number of copies in the print text changes from 5 to 2, and the lines now end in a
  // carriage return and a line feed.
  const again = { quantity: 2, printerPort: 6101, rawCPCL: '! 0 200 200 230 2\r\nPRINT\r\n' }
  expect(sent('RemotePrint')).toMatchObject([again, again])
})

// Type 3 keeps a day of its own, which starts as today. The other types share one day, which
// starts five days ahead.
test('what expires today is sold until today, even if a later day was picked for another type', async () => {
  const day = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD')
  const screen = await scan()
  expect(screen.sellBy).toBe(day(5))
  screen.input.markdownType = 3
  expect(screen.sellBy).toBe(day(0))
  await tap('Print Label')
  await opened('vesk-item-scanner')
  expect(sent('suggestPrice')).toMatchObject([{ expiresDays: 0 }])

  const again = await scan()
  // Opens the calendar by tapping the date on the form, picks the day by its name and confirms.
  const pick = async (days: number) => {
    await tap(/^\d+\/\d+\/\d+$/)
    await tap(dateInWords(day(days), { day: 'numeric', month: 'long' }))
    await answer('OK')
    await vi.waitFor(() => expect(again.sellBy).toBe(day(days)))
  }
  await pick(2)
  again.input.markdownType = 3
  expect(again.sellBy).toBe(day(0))
  // Tomorrow is picked for type 3 only, so types 0, 2 and 1 must still show the day picked before,
  // two days ahead.
  await pick(1)
  for (const other of [0, 2, 1]) {
    again.input.markdownType = other
    expect(again.sellBy).toBe(day(2))
  }

  // With these three types switched off, the form still starts five days ahead and not with today.
  await openScanner({ damageEntryEnabled: 'No', splitPackEnabled: 'No', looseItemEnabled: 'No' })
  expect((await scan()).sellBy).toBe(day(5))
})

test('the calendar names its months and starts each on the right weekday', async () => {
  // Only the date is faked. The timers stay real, because the test kit's waiting would otherwise
  // never end.
  vi.useFakeTimers({ now: new Date('2027-01-27T10:00'), toFake: ['Date'] })
  try {
    // The picker writes the chosen day back into this object. The last day is in April, so the
    // calendar has to show four months from January.
    const entry = reactive({ chosen: '2027-04-27', last: '2027-04-27' })
    await show(DayPicker, { entry })
    const months = [...document.querySelectorAll('h3')].map(({ textContent }) => textContent)
    expect(months).toEqual(['January 2027', 'February 2027', 'March 2027', 'April 2027'])
    // February and March 2027 start on a Monday, so no blanks stand before the 1st. April starts on a Thursday.
    const blanks = [...document.querySelectorAll('.calendar .days')].map(
      (days) => days.querySelectorAll('span').length,
    )
    expect(blanks).toEqual([0, 0, 0, 3])
    await tap('3 March')
    expect(entry.chosen).toBe('2027-03-03')
  } finally {
    // Runs even if a check fails, so that later tests don't calculate with a day in 2027.
    vi.useRealTimers()
  }
})

// Each form is reached from its own scanner, which is why the scanner is part of the row.
test.each([
  ['vesk-single-markdown', 'vesk-item-scanner'],
  ['vesk-markdown-correction', 'vesk-markdown-correction-scanner'],
  ['vesk-waste-item-entry', 'vesk-waste-entry-scan'],
] as const)('another scan on the form %s only plays the error sound', async (form, scanner) => {
  const error = vi.spyOn($audio, 'error').mockImplementation(() => {})
  await openScanner({}, [], scanner)
  broadcast('scanned', oats)
  await opened(form)
  broadcast('scanned', apples)
  // Exactly one sound: the first scan, which opened the form, must not have caused any.
  expect(error).toHaveBeenCalledTimes(1)
  error.mockRestore()
})

test('a markdown may have been recorded if the reply has no status', async () => {
  await scan()
  // With neither a status nor an error code, the adapter marks the result as unclear, which leads
  // to this warning instead of a plain failure.
  backEnd.spoilNext({ body: '{}' }, 'orchestration')
  await tap('Print Label')
  await reads(
    '1 Rolled Oats Wholegrain: this may have been recorded. You will be asked before it is sent again.',
  )
})

// Here the reply has a status but no barcode, so it is clear that nothing was recorded. The form
// stays open for another try, whereas an error status leads back to the scanner.
test('a refused markdown shows an error, keeps the form open and leaves no label to print again', async () => {
  await scan()
  backEnd.spoilNext({ body: '{"status":"FAIL"}' }, 'orchestration')
  await tap('Print Label')
  await vi.waitFor(() => expect(told()).toBe('Markdown process Failed At this time'))
  expect(screens.front!.state).toBe('vesk-single-markdown')
  await open('vesk-reprint-last-label')
  await reads('No label found')
})

test.each(['evil.test/?', 'a b', 'Дом', ''])('%j is refused as the name of a printer', async (name) => {
  // The cached printer has to go first, or the check at the end would find it whatever the setup
  // did.
  appCache().remove('veskPrinterMacAddress')
  const setup = await open<typeof VeskPrintSetup>('vesk-printer-setup')
  setup.printer = name
  await setup.printLabel()
  expect([told(), appCache().has('veskPrinterMacAddress')]).toEqual([
    'Printer not attached/Invalid MAC Id',
    false,
  ])
})

test.each([
  [{}, 2, 3, [2, 3]],
  [{ overrideVariance: 10 }, 2, 3, [1.8, 2.2]],
  [{ overrideVariance: 10, minimumSellPrice: 1.9 }, 2, 3, [1.9, 2.2]],
  [{ minimumSellPrice: 2.5 }, 2, 3, [2, 3]],
  [{ overrideVariance: 10 }, 2, 2.1, [1.8, 2.1]],
  [{ overrideVariance: 100 }, 2, 3, [2, 3]],
])('rules %o, suggested price %d, current price %d: allowed are %o', (rules, suggested, current, bounds) => {
  // Compares by position, so `priceBounds` must return the lower bound first.
  expect(Object.values(priceBounds(rules, suggested, current))).toEqual(bounds)
})

test('a price may be changed within its bounds', async () => {
  await openScanner({ priceOverride: 'Yes', overrideVariance: 10 })
  // Entering the suggested price itself is no override, so the second row expects the field to be
  // missing.
  for (const [entered, overridePrice] of [
    ['2.20', 2.2],
    ['2', undefined],
  ] as const) {
    await scan()
    // A price with a rounding error from binary fractions: the form must show it as 2, and the
    // request must contain 2.
    suggest(1.9999999999999998)
    await tap('Get Price')
    await opened('vesk-get-price')
    const screen = front<typeof VeskGetPriceController>('vesk-get-price')
    expect(screen.price).toBe('2')
    // With 2 suggested and 10 percent allowed, 1.75 is too low, and 3.01 is above the current
    // price of 2.99. After these refusals the field is emptied.
    for (const [refused, said] of [
      ['1.75', '1.8 TO 2.2 allowed.'],
      ['3.01', 'It should be less than current price.'],
      ['.', 'It should be a positive number.'],
      ['', 'New price is required.'],
    ] as const) {
      screen.price = refused
      await tap('Print Label')
      await reads(said)
      await answer('OK')
      await vi.waitFor(() => expect(screen.price).toBe(''))
    }
    // This entry is refused too, but it stays in the field as it was typed.
    screen.price = '1.500'
    await tap('Print Label')
    await answer('OK')
    expect(screen.price).toBe('1.500')
    screen.price = entered
    await tap('Print Label')
    await opened('vesk-item-scanner')
    // The sell price remains the suggested one even if the associate changed it. The changed price
    // travels separately as `overridePrice`.
    expect(sent('orchestration').at(-1)).toMatchObject({ sellPrice: 2 })
    expect(sent('orchestration').at(-1).overridePrice).toBe(overridePrice)
  }
})

test('the price of units that are marked down one by one can’t be overridden', async () => {
  const markdown = { replenishedByUnit: true, priceOverride: 'Yes' }
  await openScanner({}, [{ upc: apples, description: 'APPLES', markdown }])
  const screen = await scan('20417350299')
  // Large enough to need confirmation first. The refusal comes only after that, and before a price
  // is requested.
  screen.input.quantity = 500
  await tap('Get Price')
  await reads('Large Quantity')
  await answer('Get Price')
  await reads('Multiple Markdown Error')
  await answer('OK')
  expect(sent('suggestPrice')).toEqual([])
})

test('units with a price in their barcode are marked down one by one', async () => {
  const markdown = { replenishedByUnit: true }
  await openScanner({}, [
    { upc: apples, description: 'APPLES', markdown },
    { upc: pears, description: 'PEARS' },
  ])
  // The form asks for no weight of pears: the price in their barcode is for all of them.
  expect((await scan('20401150299')).isWeightKnown).toBe(true)
  // Back to the scanner, because a scan on the open form would only play the error sound.
  await screens.back()
  const screen = await scan('20417350299')
  expect(screen.isWeightKnown).toBe(false)
  screen.input.quantity = 2.5
  await tap('Proceed')
  await reads(/Invalid Quantity\s*Pieces are whole numbers/)
  await answer('OK')
  screen.input.quantity = 3
  await tap('Proceed')
  // The unit that opened the form counts as the first and gets its label at once, so the next scan
  // is number 2 of 3.
  await opened('vesk-multiple-scan-item')
  await reads('Scan Item 2/3')

  // Another item is refused without sending anything, so the request of the first unit is still
  // the only one below.
  broadcast('scanned', '20401150299')
  await reads("'Pears' scanned. Only scanning 'Apples' allowed.")
  await answer('OK')
  expect(sent('orchestration')).toMatchObject([{ originalPrice: 2.99, sellPrice: 2.09, totalQuantity: 1 }])

  // This is the label that the first unit has just got.
  broadcast('scanned', '4990001001')
  await reads('This item does not need a further markdown.')
  await answer('OK')

  // Units may differ in price: this one costs 3.99 by its last four digits, and is sent with its
  // own price and a quantity of 1.
  broadcast('scanned', '20417350399')
  await reads('Scan Item 3/3')
  expect(sent('orchestration')[1]).toMatchObject({ sellPrice: 2.79, originalPrice: 3.99, totalQuantity: 1 })

  // A refused unit doesn't count, so the screen keeps asking for the third and the same barcode
  // can be scanned again.
  backEnd.spoilNext({ body: '{"status":"FAIL"}' }, 'orchestration')
  broadcast('scanned', '20417350499')
  await vi.waitFor(() => expect(told()).toBe('Markdown process Failed At this time'))
  await reads('Scan Item 3/3')

  // Two units have labels by now. Cancelling the question keeps the screen open, so the last one
  // can still be finished.
  screens.pressBack()
  await reads('applied to 2 items out of 3.')
  expect(await answer('Cancel')).toBe('Exit markdown?')
  broadcast('scanned', '20417350499')
  await opened('vesk-item-scanner')
  expect(told()).toBe('Markdown successful.')
})

test('leaving asks for confirmation while some units still need their labels', async () => {
  const markdown = { replenishedByUnit: true }
  await openScanner({}, [{ upc: apples, description: 'APPLES', markdown }])
  const screen = await scan('20417350299')
  screen.input.quantity = 2
  await tap('Proceed')
  await opened('vesk-multiple-scan-item')
  // These screens can be opened in between, but hide the menu while units are waiting for labels.
  for (const detour of ['vesk-reprint-last-label', 'vesk-printer-setup'] as const) {
    await open(detour)
    expect(header.value.menu).toBe(false)
  }
  // Not awaited, since the navigation waits for the answer. Cancelling it leaves both detours
  // open, and going back two screens returns to the units.
  void $stateLoader.go('landingPage', {}, { startsTask: true })
  expect(await answer('Cancel')).toBe('Exit markdown?')
  await screens.back(2)

  // Holds the reply back until `print` is called, so the state during printing can be checked.
  const print = backEnd.hold('orchestration')
  broadcast('scanned', '20417350399')
  await reads('Printing label 2/2 · £ 3.99')
  // While the last label prints, there is no message yet and the back key is taken.
  expect([told(), hardwareKey.isTaken()]).toEqual([undefined, true])
  print()
  await opened('vesk-item-scanner')
  await open('vesk-printer-setup')
  // With all units done, the same screen shows its menu again.
  expect(header.value.menu).toBe(true)
})

test.each(['vesk-get-price', 'vesk-printer-setup'] as const)(
  'the back key does not lead from %s to the form while the label prints',
  async (state) => {
    // Each case takes its own way to the label: one through the price screen, the other through
    // the setup, which appears because no printer is cached.
    await openScanner({ priceOverride: state === 'vesk-get-price' ? 'Yes' : 'No' })
    if (state === 'vesk-printer-setup') appCache().remove('veskPrinterMacAddress')
    await scan()
    await tap(state === 'vesk-get-price' ? 'Get Price' : 'Print Label')
    await opened(state)
    if (state === 'vesk-printer-setup') broadcast('scanned', printer)
    const print = backEnd.hold('orchestration')
    await tap(state === 'vesk-get-price' ? 'Print Label' : 'Print')
    // The key is checked only after the request has gone out, because that is the time during
    // which it must be blocked.
    await vi.waitFor(() => expect(sent('orchestration')).toHaveLength(1))
    expect(hardwareKey.isTaken()).toBe(true)
    print()
    await opened('vesk-item-scanner')
    expect(told()).toBe('Label Printed')
  },
)

/**
 * Takes the barcode of a label or of an item. With a label, its record fills in the prices.
 */
const openCorrection = async (value: string) => {
  await openScanner({}, [], 'vesk-markdown-correction-scanner')
  broadcast('scanned', value)
  await opened('vesk-markdown-correction')
  return front<typeof VeskMarkdownCorrection>('vesk-markdown-correction')
}

test('a scanned label fills in the correction of its markdown', async () => {
  await openCorrection(label)
  // The label supplies the prices, so a single input is left on the form.
  expect(document.querySelectorAll('[data-state="vesk-markdown-correction"] input')).toHaveLength(1)
  await tap('Correct Markdown')
  expect(await answer('OK')).toBe('Markdown Correction')
  await opened('vesk-markdown-correction-scanner')
  expect(told()).toBe('Markdown Corrected')
  // A correction keeps the label's own iteration of 1, whereas a further markdown would send 2.
  expect(sent('markdownCorrection')).toMatchObject([
    { barcode: label, iteration: 1, originalPrice: 2.99, sellPrice: 1.99, eventCode: 5625, totalQuantity: 3 },
  ])
})

test('a markdown by weight can be corrected though the item has no price, and no description', async () => {
  await openScanner({ variableWeight: true }, [], 'vesk-markdown-correction-scanner')
  // Changed before the scan, because the scan is what loads the item.
  Object.assign(backEnd.store.items[0]!, { retail: 0, description: undefined })
  broadcast('scanned', label)
  await opened('vesk-markdown-correction')
  await tap('Correct Markdown')
  await answer('OK')
  await opened('vesk-markdown-correction-scanner')
  // The 3 of the label are a weight here, so they go into `variableQty` and the total quantity is
  // 1. A missing description is sent as an empty text.
  expect(sent('markdownCorrection')).toMatchObject([{ variableQty: 3, totalQuantity: 1, itemDesc: '' }])
})

test('without a label, the associate enters both prices of a correction', async () => {
  const screen = await openCorrection(oats)
  // More than the item's price of 2.99, so the form puts 2.99 in its place.
  screen.previousPrice = '3.50'
  await reads('= £ 2.99')
  await answer('OK')
  await vi.waitFor(() => expect(screen.previousPrice).toBe('2.99'))
  // The previous price is checked first, then the current one, then that the current one is lower.
  // Equal prices are refused.
  for (const [previousPrice, currentPrice, said] of [
    ['', '', "'Previous Price' is required"],
    ['2.00', '', "'Current Price' is required"],
    ['2.00', '2.00', 'Previous Price cannot be less than or equal'],
  ] as const) {
    Object.assign(screen, { previousPrice, currentPrice })
    await tap('Correct Markdown')
    await reads(said)
    await answer('OK')
  }
  // The previous price of 2.00 is left from the last row, which is why 2 is sent as the original
  // price.
  Object.assign(screen, { currentPrice: '1.20', quantity: 2 })
  await tap('Correct Markdown')
  await answer('OK')
  await opened('vesk-markdown-correction-scanner')
  // Without a label there is no barcode to send, and the iteration is taken as 1.
  expect(sent('markdownCorrection')).toMatchObject([
    { originalPrice: 2, sellPrice: 1.2, totalQuantity: 2, barcode: null, iteration: 1 },
  ])
})
