/*
 * Drives the waste entry screens against a simulated back end: a barcode goes in by scan or by the
 * search bar, the form is filled through its controller or its fields, and the messages shown are
 * compared with the requests sent. Each test starts at the scanner, where a recorded entry also
 * leads back to. Faults must be set before the step that sends the request.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { toasts } from '@/core/overlays/toastr'
import { LoggingServices } from '@/back-end/operations/logging'
import { broadcast } from '@/core/events'
import { header, screens } from '@/core/screens/screens'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import {
  answer,
  backEnd,
  edit,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import { VeskServices } from '../services/vesk.services'
import type { VeskMarkdownZero } from './vesk-markdown-zero/vesk-markdown-zero.controller'
import type { VeskWasteItemEntry } from './vesk-waste-entry-item/vesk-waste-entry-item.controller'

/**
 * Eleven digits, without the check digit: with it, the barcode is 012345678905, which the tests
 * type.
 */
const oats = '01234567890'
/**
 * The last digits hold no price here; 20417350399 is the same item with 3.99 in its last four.
 */
const apples = '20417300000'

async function openScanner(store: object = {}) {
  await enterStore({ site: '5722', country: 'UK', ...store })
  await open('vesk-waste-entry-scan')
}
// The arrow function matters: passed directly, `openScanner` would get Vitest's test context as
// its `store`.
beforeEach(() => openScanner())

async function scan(value: string) {
  broadcast('scanned', value)
  await opened('vesk-waste-item-entry')
  return front<typeof VeskWasteItemEntry>('vesk-waste-item-entry')
}
/**
 * Goes through the header's search action, because typed numbers are treated differently from
 * scanned ones: only they are tried again without the last digit.
 */
async function type(value: string) {
  const search = header.value.actions!.find(({ icon }) => icon === 'search')!
  search.onTap(new Event('click'))
  const { searchBar } = $kvSearchBar.getSearchBarInfo()
  searchBar!.change(value)
  searchBar!.submit()
}
/**
 * One kind of lookup carries the number in a `gtin` element. A body without one is parsed as JSON,
 * so the list keeps requests of both kinds in the order they were sent.
 */
const lookedUp = () =>
  backEnd.sent('GetProductOffering').map(({ body }) => /gtin>(\d+)</.exec(body)?.[1] ?? JSON.parse(body))
const entries = () => backEnd.sent('wasteEntry').map(({ body }) => JSON.parse(body))
const chooseReason = (name: string) =>
  [...document.querySelectorAll('label')]
    .find((label) => label.textContent === name)!
    .querySelector('input')!
    .click()

test('a typed barcode may end in its check digit, a scanned one never does', async () => {
  await type('012345678905')
  await opened('vesk-waste-item-entry')
  // The number is first looked up as typed, without its leading zero. As that finds nothing, the
  // last digit 5 is dropped and 1234567890 is tried, which is `oats`.
  expect(lookedUp()).toEqual(['12345678905', '1234567890'])
  await screens.back()
  broadcast('scanned', '99999000015')
  await vi.waitFor(() => expect(told()).toBe('Item not found'))
  expect(lookedUp().slice(2)).toEqual(['99999000015'])
  await scan(oats)
})

// The first number is answered with 400 and the shorter one with 200. Both records keep
// 12345678905 as `upc`, while `requestData` shows what was really looked up.
test('the usage log records each request and its reply', async () => {
  const log = vi.spyOn(LoggingServices, 'LogEvent')
  await type('012345678905')
  await opened('vesk-waste-item-entry')
  const told = { appSection: 'VESK_MOBILE', version: '2.2.4', upc: '12345678905' }
  expect(log.mock.calls.map(([fields]) => fields)).toMatchObject([
    { ...told, requestData: { upc: 12345678905 }, responseStatus: '400' },
    { ...told, requestData: { upc: 1234567890 }, responseStatus: 200, responseMessage: 'Success' },
    { appPortion: 'VeskGetConfigurationSummary', itemNumber: 123456, iteration: 1, responseStatus: 200 },
  ])
})

// A single lookup is expected in each case. 1234569 does not end in a valid check digit: 123456
// would take 5, as 3 × (6 + 4 + 2) + (5 + 3 + 1) = 45 needs 5 more to reach a multiple of ten.
test.each([
  ['is not on file', '1234569', undefined, 'Item not found'],
  ['can’t be looked up', '012345678905', { status: 500 }, 'An error occurred while looking up the item'],
  ['is cancelled', '012345678905', 'silence', undefined],
] as const)('a typed number that %s finds no other item', async (_, typed, fault, message) => {
  if (fault) backEnd.spoilNext(fault, 'GetProductOffering')
  await type(typed)
  if (fault === 'silence') await tap('Cancel')
  // Both are polled together: in the cancelled case no message is expected, so the message alone
  // would match while the wait is still shown.
  await vi.waitFor(() => expect([told(), textInSight().includes('Cancel')]).toEqual([message, false]))
  expect(lookedUp()).toHaveLength(1)
})

test('after the associate has left, a lookup shows no message and sends no further request', async () => {
  const arrive = backEnd.hold('GetProductOffering')
  await type('012345678905')
  await vi.waitFor(() => expect(lookedUp()).toHaveLength(1))
  await screens.back()
  // The reply comes after the screen was left. On an open screen it would lead to a second lookup,
  // of 1234567890.
  arrive()
  // When the next lookup is done, an unwanted one without the check digit would have been sent, too.
  await open('vesk-waste-entry-scan')
  await scan(apples)
  expect([lookedUp(), told()]).toEqual([['12345678905', '20417300000'], undefined])
})

// 12e4, -5 and 1.5 are numbers to JavaScript, so the rule is digits only. The refusal is
// immediate: the message is expected without waiting.
test.each(['', '12a', '12e4', '-5', '1.5'])('%j is refused as a barcode', async (value) => {
  broadcast('scanned', value)
  expect(told()).toBe('Item not found')
  expect(backEnd.requests).toEqual([])
})

test.each([{}, { originalUPC: undefined }])('a label without a barcode finds no item: %j', async (label) => {
  backEnd.spoilNext({ body: JSON.stringify(label) }, '4990000123')
  broadcast('scanned', '4990000123')
  await vi.waitFor(() => expect(told()).toBe('Item not found'))
  // The iteration of the label must not be sent for the next item.
  await scan(oats)
  expect(JSON.parse(backEnd.sent('getConfigurationSummary')[0]!.body).iteration).toBe(1)
})

// Each popup leaves its own quantity behind: a missing one becomes 1 again, while 0 and a declined
// 25 empty the field.
test('a waste entry needs a reason and a valid quantity', async () => {
  const screen = await scan(oats)
  await tap('Create Entry')
  await reads('Enter Reason')
  chooseReason('Damaged')
  for (const [entered, said, then] of [
    [undefined, 'Quantity is required.', 1],
    [0, 'Invalid Quantity', undefined],
    [25, 'Large Quantity', undefined],
  ] as const) {
    screen.quantity = entered
    await tap('Create Entry')
    await reads(said)
    await answer(said === 'Large Quantity' ? 'Cancel' : 'OK')
    await vi.waitFor(() => expect(screen.quantity).toBe(then))
  }
  const field = document.querySelector<HTMLInputElement>('.quantity input')!
  await edit(field, '2.5')
  await tap('Create Entry')
  expect([told(), field.value]).toEqual(['Invalid Quantity: 2.5\nPieces are whole numbers', '2.5'])
  expect(entries()).toEqual([])
  screen.quantity = 25
  await tap('Create Entry')
  await answer('OK')
  await opened('vesk-waste-entry-scan')
  expect(told()).toBe('Waste Entry Created')
  expect(entries()).toMatchObject([{ damageCode: 4, itemQty: 25 }])
})

test('a refused entry stays in the form and can be sent again', async () => {
  const screen = await scan(oats)
  screen.reason = 4
  screen.quantity = 3
  // One failure is an HTTP error, the other a reply whose body reports 400. Both must count as
  // refused.
  for (const fault of [{ status: 500 }, { body: '{"status":400}' }]) {
    backEnd.spoilNext(fault, 'wasteEntry')
    await tap('Create Entry')
    await reads('Waste Entry Failed to Create')
    expect(await answer('OK')).toBe('Waste Entry Error')
    expect([screen.reason, screen.quantity, told()]).toEqual([4, 3, undefined])
  }
  backEnd.spoilNext({ body: '"SUCCESS"' }, 'wasteEntry')
  await tap('Create Entry')
  await opened('vesk-waste-entry-scan')
  expect(entries()).toHaveLength(3)
})

test('if an entry may have been recorded, the next one for that item asks before it is sent', async () => {
  ;(await scan(oats)).reason = 4
  backEnd.spoilNext('unheard', 'wasteEntry')
  await tap('Create Entry')
  await vi.waitFor(() => expect(told()).toMatch('1 Rolled Oats Wholegrain: this may have been recorded'))
  await screens.back()
  Object.assign(await scan(oats), { reason: 4, quantity: 2 })
  await tap('Create Entry')
  // The question names the earlier entry, with its quantity of 1, not the 2 about to be sent.
  expect(await answer('Record it again')).toBe('1 Rolled Oats Wholegrain')
  await opened('vesk-waste-entry-scan')
  expect(entries().map(({ itemQty }) => itemQty)).toEqual([1, 2])
})

const byEach = { variableWeight: false, uom: 'EA' }
// With quantity 1.5, the price in the barcode gives 3.99 × 1.5 = 5.985, rounded to 5.99, if the
// price is fixed; by each it stays 3.99. A weight of 1.5 counts as one piece in `totalQuantity`.
// The empty object in the last row matches whatever was sent, so that row checks `isFixed` and
// that one entry exists.
test.each<[string, string, object, boolean, object]>([
  ['by weight', apples, {}, false, { originalPrice: 2.21, itemQty: 1.5, variableQty: 1.5, totalQuantity: 1 }],
  ['with its price', '20417350399', {}, true, { originalPrice: 5.99, originalUPC: 20417300399 }],
  ['with its price, by each', '20417350399', byEach, false, { originalPrice: 3.99, totalQuantity: 1.5 }],
  ['with its price, by unit', '20417350399', { ...byEach, replenishedByUnit: true }, true, {}],
])('a waste entry for an item sold %s', async (_, barcode, markdown, isFixed, sent) => {
  await openScanner({ items: [{ upc: apples, markdown }] })
  const screen = await scan(barcode)
  expect(screen.isFixed).toBe(isFixed)
  Object.assign(screen, { reason: 4, quantity: 1.5 })
  await tap('Create Entry')
  await opened('vesk-waste-entry-scan')
  expect(entries()).toMatchObject([sent])
})

test.each(['{}', '{"itemTypeClassification":"Toys"}'])(
  'with the rules %s, an item can be written off without a reason',
  async (body) => {
    backEnd.spoilNext({ body }, 'getConfigurationSummary')
    await scan(oats)
    await tap('Create Entry')
    await opened('vesk-waste-entry-scan')
    expect(entries()).toMatchObject([{ damageCode: null }])
  },
)

test('an item that is not on file is written off by hand, and nothing is sent', async () => {
  const service = vi.spyOn(VeskServices, 'markdownToZeroService')
  const openForm = async () => {
    await tap('More')
    await tap('Markdown to 0 Not on File')
    await opened('vesk-markdown-zero')
    return front<typeof VeskMarkdownZero>('vesk-markdown-zero')
  }
  const input = { itemDesc: 'Jam', price: '2.5', department: '92', reason: 0 }
  const before = backEnd.requests.length
  const form = await openForm()
  await reads('£')
  Object.assign(form.input, { ...input, price: '' })
  await tap('Create Entry')
  await reads(/Enter Item Description.*Enter Price.*Enter Department.*Enter Reason/)
  // Just one field is marked: the price was emptied, while a reason of 0 counts as chosen.
  expect(document.querySelectorAll('.missing')).toHaveLength(1)
  form.input.price = '1.500'
  await reads('1500.50')
  for (const [statusCode, said] of [
    [500, 'Markdown To Zero Error'],
    [200, undefined],
  ] as const) {
    service.mockResolvedValueOnce({ statusCode, statusDetail: '' })
    // The first round fills the form that is already open. It ends at the scanner even after the
    // error, so the second has to open a new one.
    Object.assign(said ? form.input : (await openForm()).input, input)
    await tap('Create Entry')
    await reads(/Confirm.*This entry does not reach the store's books/)
    await answer('OK')
    if (said) expect(await answer('OK')).toBe(said)
    await opened('vesk-waste-entry-scan')
  }
  expect(told()).toBe("Waste Entry Created\nThis entry does not reach the store's books.")
  expect(toasts.at(-1)!.kind).toBe('warning')
  expect(backEnd.requests).toHaveLength(before)
  expect(textInSight()).toContain('Scan Item')
})

test('an entry is recorded before another associate takes over the device', async () => {
  await scan(oats)
  chooseReason('Damaged')
  await handOverDuring('wasteEntry', () => tap('Create Entry'))
  expect(entries()).toHaveLength(1)
})
