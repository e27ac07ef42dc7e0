/*
 * Checks when item labels go to the printer, judged by the requests that reach the simulated back
 * end. The tests choose a printer setting, look an item up or broadcast a scan, and then count or
 * read the requests by operation name. Requests go out some time after the event that causes them,
 * so most counts are awaited with vi.waitFor.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { screens } from '@/core/screens/screens'
import { user } from '@/core/user'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { answer, backEnd, enterStore, open, opened, reads, told } from '@/tests/test-kit'
import type { ItemInfoController } from './item-info.controller'

const printer = '00A0F8123456'
const oats = '01234567890'
/** A case of it fits on the shelf. */
const rice = '07092010515'

beforeEach(() => enterStore())

const choose = (code: string, autoPrint = false) =>
  $printerSetup.setCurrentSettings({ printer, labels: { items: { code, description: 'LABEL' } }, autoPrint })

async function lookUp(upc: string) {
  const screen = await open<typeof ItemInfoController>('item-lookup', { upc })
  // oruItemInfo is read with a non-null assertion below, so the screen must have finished loading
  // first.
  await vi.waitFor(() => expect(screen.isLoaded).toBe(true))
  return screen.item.oruItemInfo!
}

test('auto print prints a label for each scanned item, and asks first if a case fits on the shelf', async () => {
  choose('s', true)
  await lookUp(oats)
  await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(1))
  await lookUp(rice)
  expect(await answer('Yes')).toBe('Auto Print')
  await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(2))
})

test('refreshing the item on the screen prints no further label', async () => {
  choose('s', true)
  const { itemNbr } = await lookUp(oats)
  await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(1))
  // Loading the item requests its history again. The look-up made the first request, so the two
  // refreshes bring the count to 2 and 3. Without this wait, the check for a single label could
  // pass merely because a second one had not been sent yet.
  const isShownAgain = (times: number) =>
    vi.waitFor(() => expect(backEnd.sent('getPIHistory')).toHaveLength(times))
  broadcast('itemChanged', itemNbr)
  await isShownAgain(2)
  broadcast('storePriceChangeActivated', oats)
  await isShownAgain(3)
  expect(backEnd.sent('printLabel')).toHaveLength(1)
  broadcast('scanned', oats)
  await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(2))
})

test.each([
  ['leaves', () => screens.back()],
  ['hands over the device', () => user.updateUser({ userId: 'next', siteId: 1234 })],
])('auto print skips no item if the associate scans the next one or %s at once', async (_, leave) => {
  choose('s', true)
  // Neither item learns whether its backroom stock fits on the shelf, so no label can come from
  // that answer. The scan of the second item has to print the first label, and leaving has to
  // print the second.
  for (let item = 0; item < 2; item++) backEnd.spoilNext('silence', 'oruMightPick')
  await open('main-sales-floor-tool')
  await open('item-lookup', { upc: oats })
  await vi.waitFor(() => expect(backEnd.sent('oruMightPick')).toHaveLength(1))
  broadcast('scanned', rice)
  await vi.waitFor(() => expect(backEnd.sent('oruMightPick')).toHaveLength(2))
  await leave()
  await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(2))
  const labelled = backEnd.sent('printLabel').map(({ body }) => /number>(\d+)/.exec(body)![1])
  const looked = backEnd.sent('oruMightPick').map(({ body }) => /itemNbr>(\d+)/.exec(body)![1])
  expect(labelled).toEqual(looked)
})

test('each weighed package gets a label for its own weight, and packages of other items are refused', async () => {
  choose('i')
  const item = await lookUp(oats)
  void $printerSetup.printItem(item.itemNbr, { itemInfo: item })
  await opened('vml-item-reprint', { itemNbr: item.itemNbr })

  // In turn: another item number at the end, a letter in front, no weight, and nothing at all.
  const refused = ['0245261231000654321', 'x245261231000123456', '261231123456', '']
  for (const scanned of refused) {
    broadcast('scanned', scanned)
    expect(told()).toBe('Item Scanned did not match Item being Reprinted')
  }
  // These end in the item number 123456. The weight is in hundredths: 0245 gives 2.45, 1000 gives
  // 10 and 0050 gives 0.5.
  for (const scanned of ['0245261231000123456', '10002612310123456', '990050261231123456']) {
    broadcast('scanned', scanned)
    await vi.waitFor(() => expect(told()).toBe('Label(s) sent to printer'))
  }
  const weights = () =>
    backEnd.sent('printVMLItem').map(({ body }) => /priceChangeQty>([^<]*)/.exec(body)![1])
  await vi.waitFor(() => expect(weights()).toEqual(['2.45', '10', '0.5']))

  const arrive = backEnd.hold('printVMLItem')
  broadcast('scanned', '0245261231000123456')
  await reads('Loading')
  expect(document.querySelector('.waiting button')).toBeNull()
  arrive()
  await vi.waitFor(() => expect(document.querySelector('.waiting')).toBeNull())
  expect(weights()).toHaveLength(4)
})
