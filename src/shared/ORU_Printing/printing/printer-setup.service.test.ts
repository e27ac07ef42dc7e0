/*
 * Calls the functions of `$printerSetup` directly, without the setup screen, and checks which
 * requests reach the simulated back end and what the associate is told. Each test enters the store
 * anew. Since labels are sent and answered in the background, many checks wait with `vi.waitFor`
 * instead of reading the result at once.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { bus } from '@/core/bus'
import { on } from '@/core/events'
import { layers } from '@/core/overlays/layers'
import { toasts } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import { user } from '@/core/user'
import { backEnd, enterStore } from '@/tests/test-kit'
import { $printerSetup } from './printer-setup.service'
import { offeredPlaces } from './printing-labels/labels'

const oats = { itemNbr: '123456', upc: '01234567890', description: 'Rolled Oats' }
const printer = '00A0F8123456'

beforeEach(() => enterStore())

const choose = (code: string, description = 'LABEL') =>
  $printerSetup.setCurrentSettings({ printer, labels: { items: { code, description } } })

/** The quantity and the place of each label that reached the printers. */
const printed = () =>
  backEnd.requests
    .filter(({ url }) => url.endsWith('/printLabel'))
    .map(({ body }) =>
      [...body.matchAll(/<ns:(?:amount|number|id|sequenceNumber)>([^<]*)/g)].map(([, value]) => value),
    )

test('a shelf label is printed for each place of the item, and another item doesn’t get these places', async () => {
  const [item] = backEnd.store.items
  const [place] = item!.salesFloor
  // Three copies of one place that differ in position. Equal places would be merged by
  // `offerPlaces`, and one label would be left.
  item!.salesFloor = ['1', '2', '3'].map((position) => ({
    ...place!,
    modular: { ...place!.modular!, position },
  }))
  const heard: unknown[] = []
  const end = on('labelPrinted', (itemNbr) => heard.push(itemNbr))
  bus.on('PRINT_SUCCESS', ({ modular }) => heard.push(modular?.modularPosition))

  choose('1')
  await $printerSetup.printItem(oats.itemNbr)
  await vi.waitFor(() => expect(heard).toHaveLength(6))
  // Item number, amount, the three parts of the place, then the printer twice. The position is
  // padded, so '1' is sent as '0001'.
  const sent = ['0001', '0002', '0003'].map((at) => [oats.itemNbr, '1', '0092', '0001', at, printer, printer])
  expect(printed()).toEqual(sent)
  // Three labels with two messages each make six. `announced` tells the bus before it broadcasts
  // the event, hence the place comes before the item number.
  expect(heard).toEqual(['0001', oats.itemNbr, '0002', oats.itemNbr, '0003', oats.itemNbr])
  expect(offeredPlaces(oats.itemNbr)).toHaveLength(3)
  expect(offeredPlaces('7')).toBeUndefined()
  expect(toasts.at(-1)!.message).toBe('Label(s) sent to printer')

  // One of the three labels fails. The message starts with the label's name because several were
  // sent together, and no success is told unless all were printed.
  backEnd.spoilNext({ status: 500 }, 'printLabel')
  await $printerSetup.printItem(oats.itemNbr)
  const refusal = 'LABEL 123456 0092-0001-0001: An error occurred while printing the label'
  expect(toasts.at(-1)!.message).toBe(refusal)
  end()
  bus.clear()
})

test('a label goes to the printer that was linked when it was requested; without a printer, nothing is sent', async () => {
  await $printerSetup.printItem(oats.itemNbr)
  expect(backEnd.requests).toEqual([])
  choose('1')
  const print = $printerSetup.printItem(oats.itemNbr)
  // Changed while the print is still under way. The request must carry the printer that was linked
  // before.
  $printerSetup.getCurrentSettings().printer = 'another'
  // The associate looks up the next item while the places of this one are still being read.
  $kvServiceManager.cancelReads()
  await print
  await vi.waitFor(() => expect(printed()).toEqual([expect.arrayContaining(['0092', printer])]))
})

test('a label that needs its places first is sent before the next associate can sign in', async () => {
  choose('1')
  const goOn = backEnd.hold('GetProductLocations')
  void $printerSetup.printItem(oats.itemNbr)
  const { userid } = backEnd.user
  // Not awaited, because the change of user is expected to wait for the label, and the label waits
  // for `goOn()` below.
  void user.updateUser({ userId: 'next' })
  goOn()
  await vi.waitFor(() => expect(user.getUser().userid).toBe('next'))
  await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(1))
  expect(backEnd.sent('printLabel')[0]!.body).toContain(`userID>${userid}<`)
})

test('some labels ask for a quantity, which doesn’t apply to the next label', async () => {
  choose('m', 'USE BY')
  void $printerSetup.printItem(oats.itemNbr, { itemInfo: oats })
  const { title, contents, buttons } = layers.at(-1)!.props as any
  expect(title).toBe('Print: USE BY')
  // The reactive object that `multiLabelPrinting` shares with its form. Writing to it stands for
  // typing.
  const { entered } = contents[0].props
  // The second button is "PRINT". Its action throws on an invalid quantity, and the popup must
  // stay open for the next attempt.
  const print = () => buttons[1].onTap(new Event('click', { cancelable: true }))
  for (const refused of ['', '0']) {
    entered.quantity = refused
    print()
    expect(toasts.at(-1)!.message).toBe('Invalid Quantity')
  }
  // The quantity is still '0' from the loop, so the print is refused again, this time with the
  // reason for the refused entry.
  entered.refusedEntry = '1.5'
  print()
  expect(toasts.at(-1)!.message).toBe('Invalid Quantity: 1.5\nPieces are whole numbers')
  Object.assign(entered, { quantity: '5', refusedEntry: undefined })
  print()
  // Without `itemInfo` no popup asks for the quantity, so one label is printed although 5 were
  // wanted before.
  await $printerSetup.printItem(oats.itemNbr)
  await vi.waitFor(() => expect(printed().map(([, amount]) => amount)).toEqual(['5', '1']))
  expect(layers).toEqual([])
})

test.each([
  ['a place', () => $printerSetup.printAL(backEnd.store.sections[0]!.sgln, 1)],
  ['a pallet', () => $printerSetup.printPallet(backEnd.store.pallets[0]!.id)],
  [
    'the section under work',
    () => {
      const { zone, aisle, section } = backEnd.store.sections[0]!
      appCache().add('section', { zoneName: zone, aisleName: aisle, sectionName: section })
      return $printerSetup.printALSection()
    },
  ],
])('the label of %s is printed only if a valid printer is linked', async (_, print) => {
  expect(await print()).toBe(false)
  // The refused print must not leave a printer entry in the cache.
  expect(appCache().has('printer')).toBe(false)
  choose('al')
  expect(await print()).toBe(true)
  expect(toasts.at(-1)!.message).toBe('Label(s) sent to printer')
  // A UPC of 11 digits serves as a printer ID that isn't valid.
  $printerSetup.setCurrentSettings({ printer: oats.upc })
  expect(await print()).toBe(false)
  expect(toasts.at(-1)!.message).toBe('Printer not attached/Invalid MAC Id')
})

test('printer and label type are forgotten when the store changes', () => {
  choose('1')
  user.updateUser({ siteId: '7' })
  const { printer, labels } = $printerSetup.getCurrentSettings()
  expect([printer, labels]).toEqual(['', {}])
})
