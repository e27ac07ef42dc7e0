/*
 * Opens the setup screen in the running app and works it through its controller, its input field,
 * its buttons and simulated scans. The checks cover what the screen offers, when it can be
 * completed, which settings it leaves behind and which requests reach the simulated back end.
 * `setUp` is the usual way in. Tests in which no label types arrive call `$printerSetup.show`
 * themselves.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { broadcast } from '@/core/events'
import { screens } from '@/core/screens/screens'
import { backEnd, edit, enterStore, front, opened, reads, tap, told } from '@/tests/test-kit'
import type { PrinterSetupController } from './printer-setup.controller'
import { $printerSetup } from './printer-setup.service'
import type { LabelContext } from './setting-up/show-setup'

const oats = { itemNbr: '123456', upc: '01234567890', description: 'Rolled Oats' }
const printer = '00A0F8123456'
const another = '00A0F8654321'
const labels = { items: { code: 's', description: 'ITEM LABEL' } }

beforeEach(() => enterStore())

type Request = Parameters<typeof $printerSetup.show>[0]

/**
 * Opens the setup and returns its controller once label types are offered, since for items they
 * come from the back end. It fails if the list stays empty.
 */
async function setUp(request: Request) {
  $printerSetup.show(request)
  await opened('printer-setup')
  const screen = front<typeof PrinterSetupController>('printer-setup')
  await vi.waitFor(() => expect(screen.labelTypes).not.toEqual([]))
  return screen
}

const ofOats: Request = { context: 'item', id: oats.itemNbr, itemInfo: oats }
const printed = () => backEnd.sent('printLabel')

test('the label of an item goes to the printer that was typed, and the next visit offers the same settings', async () => {
  const screen = await setUp(ofOats)
  const field = document.querySelector<HTMLInputElement>('[data-state="printer-setup"] input')!
  // Blanks alone don't count as a printer. Blanks around an ID are dropped, as the request below
  // shows.
  await edit(field, ' ')
  expect(screen.canSettle).toBe(false)
  await edit(field, ` ${printer} `)
  screen.labelType = 's'
  // Two taps in a row. The first call sets `isSettled` before its first await, so the second
  // returns at once and one label is sent.
  void screen.settle()
  await screen.settle()
  await vi.waitFor(() => expect(told()).toBe('Label(s) sent to printer'))
  expect(printed()).toHaveLength(1)
  expect(printed()[0]!.body).toMatch(RegExp(`>123456<.*>s<.*amount>1<.*>${printer}<`))

  const next = await setUp(ofOats)
  expect(next).toMatchObject({ labelType: 's', printer })
  // The second visit for the same item reuses the label types that the first one has read.
  expect(backEnd.sent('getLabelFormats')).toHaveLength(1)
})

test('until the associate confirms, labels go to the former printer', async () => {
  $printerSetup.setCurrentSettings({ printer, labels, autoPrint: true })
  const screen = await setUp({ ...ofOats, autoPrint: true })
  // The scan changes the screen's own copy of the printer, not the settings. It is also remembered
  // by `offerPrinter`, so the next visit begins with it.
  broadcast('scanned', another)
  screen.cancel()
  await opened('landingPage')
  // Auto print stays on, because leaving switches it off in the context 'setup' alone.
  expect($printerSetup.getCurrentSettings()).toMatchObject({ printer, labels, autoPrint: true })
  expect((await setUp(ofOats)).printer).toBe(another)
})

test('the associate chooses among the item’s places, but not among those of another item', async () => {
  const places = ['0092-0001-0001', '0092-0001-0002', '0092-0002-0001']
  const offered = places.map((formatted) => ({ formatted }))
  $printerSetup.offerPlaces(oats.itemNbr, offered)
  expect((await setUp({ context: 'item', id: '7' })).places.offered).toEqual([])
  await screens.back()

  const screen = await setUp(ofOats)
  broadcast('scanned', printer)
  // A printer is linked and a label type is preselected, but with three places offered and none
  // ticked the setup can't be completed.
  expect([screen.places.offered, screen.canSettle]).toEqual([places, false])
  screen.places.all = true
  // Dropping one of three ticked places leaves two, so "all" turns off and two labels are printed.
  // The second is for 0092-0002-0001.
  screen.places.ticked = screen.places.ticked.slice(1)
  expect([screen.places.all, screen.canSettle]).toEqual([false, true])
  await screen.settle()
  await vi.waitFor(() => expect(printed()).toHaveLength(2))
  expect(printed()[1]!.body).toMatch(/amount>1<.*>0092<.*>0002<.*>0001</)
})

test('a shelf label makes the app look up the item’s places if no screen has done so', async () => {
  const [oatsInStore] = backEnd.store.items
  const [place] = oatsInStore!.salesFloor
  const next = { ...place!, modular: { ...place!.modular!, position: '9' } }
  // An item often keeps its place when the next modular comes.
  const planned = { ...place!, modular: { ...place!.modular!, planId: '7' } }
  // Three entries but two different places: `planned` differs from the first in its plan, not in
  // its position, and is merged with it.
  Object.assign(oatsInStore!, { salesFloor: [place, next, planned] })
  // The places of the former item may arrive late.
  $printerSetup.offerPlaces('7', [])
  const screen = await setUp(ofOats)
  broadcast('scanned', printer)
  // Type 's' isn't a shelf label, so it can be printed without a place. Type '1' is one, and
  // choosing it starts the lookup.
  screen.labelType = 's'
  expect(screen.canSettle).toBe(true)
  screen.labelType = '1'
  await vi.waitFor(() => expect(screen.places.offered).toEqual(['0092-0001-0001', '0092-0001-0009']))
  expect(screen.canSettle).toBe(false)
})

describe('other kinds of labels', () => {
  // Each row gives the context, the ID, the first label type offered and the operation that prints
  // it. The IDs are functions because the store is entered in `beforeEach`, after this table has
  // been built.
  test.each<[LabelContext, () => string | undefined, string, string]>([
    ['pallet', () => backEnd.store.pallets[0]!.id, 'Pallet Label', 'printLabelsForPallet'],
    ['al', () => backEnd.store.sections[0]!.sgln, 'Bin Label', 'printLabelsForLocation'],
    ['section', () => undefined, 'Aisle Location Label', 'printLabelsForLocation'],
    ['bin', () => backEnd.store.bins[0]!.sgln, 'BIN', 'PrintBinLabel'],
    ['supplierInventory', () => oats.itemNbr, 'INVENTORY', 'printLabel'],
  ])('%s', async (context, idOf, label, operation) => {
    // The context 'section' gets no ID and takes its section from the app cache.
    const { zone, aisle, section } = backEnd.store.sections[0]!
    appCache().add('section', { zoneName: zone, aisleName: aisle, sectionName: section })
    $printerSetup.setCurrentSettings({ printer, labels })
    const screen = await setUp({ context, id: idOf() } as Request)
    expect(screen.labelTypes[0]!.description).toBe(label)
    await screen.settle()
    await vi.waitFor(() => expect(told()).toBe('Label(s) sent to printer'))
    expect(backEnd.sent(operation)).toHaveLength(1)
    // The label type for items stays as it was.
    expect($printerSetup.getCurrentSettings()).toMatchObject({ labels })
  })

  test.each([
    ['oosFinalize', 'Done'],
    ['oosOutsNotScanned', 'Print'],
  ] as const)(
    'section work takes the label that was chosen, and prints it itself: %s',
    async (context, button) => {
      $printerSetup.setCurrentSettings({ printer })
      // These places belong to the whole section, so there is none to choose.
      $printerSetup.offerPlaces(undefined, [{ formatted: '0092-0001-0001' }, { formatted: '0092-0001-0002' }])
      const screen = await setUp({ context, id: oats.itemNbr })
      expect(screen.canSettle).toBe(true)
      // `settle` passes the choice on through the cache and sends no print request itself,
      // whichever button the context shows.
      screen.labelType = 'P'
      await tap(button)
      await vi.waitFor(() => expect(screens.front?.state).not.toBe('printer-setup'))
      expect(appCache().get('labelSelected')).toEqual({ code: 'P', description: 'OUT OF STOCK' })
      expect(printed()).toEqual([])
    },
  )
})

test('auto print is on after its setup, and off if the associate leaves without completing it', async () => {
  // The abandoned setup comes first, as its check needs that nothing has been told yet.
  for (const [isDone, message] of [
    [false, undefined],
    [true, 'Automatic label printing enabled'],
  ]) {
    // Opening with `autoPrint` switches the setting on at once. When the screen is destroyed
    // without being settled, it is switched off again.
    const screen = await setUp({ context: 'setup', autoPrint: true })
    broadcast('scanned', printer)
    await (isDone ? screen.settle() : screens.back())
    await vi.waitFor(() => expect($printerSetup.isAutoPrintOn()).toBe(isDone))
    expect(told()).toBe(message)
  }
})

test('a club offers only the label types of its portable printers', async () => {
  await enterStore({ division: '18' })
  const codes = (await setUp(ofOats)).labelTypes.map(({ code }) => code)
  const portable = backEnd.store.labelFormats.filter((format) => format.printer === '1')
  expect(codes).toEqual(portable.map(({ code }) => code))
})

test('if the store has no label type for an item, nothing can be printed', async () => {
  backEnd.store.labelFormats = []
  // Not through `setUp`, which would wait in vain for label types.
  $printerSetup.show(ofOats)
  await reads('The store has no label for this')
  // With a printer linked, the missing label type is all that keeps the setup from being
  // completed.
  broadcast('scanned', printer)
  expect(front<typeof PrinterSetupController>('printer-setup').canSettle).toBe(false)
})

test('the app waits for a slow printer, and doesn’t call a label failed that may have been printed', async () => {
  const arrive = backEnd.hold('printLabel')
  $printerSetup.setCurrentSettings({ printer })
  // `settle` resolves when the setup has closed and doesn't wait for the print, so the loading
  // overlay can be checked while the answer is held back.
  await (await setUp(ofOats)).settle()
  await reads('Loading')
  // The overlay offers no button to cancel, since the label may already be on its way to the
  // printer.
  expect(document.querySelector('.waiting button')).toBeNull()
  arrive()
  await vi.waitFor(() => expect(told()).toBe('Label(s) sent to printer'))

  // Status 0 stands for a request without an answer. The result is unclear, so the associate gets
  // a warning that names the label and its place.
  backEnd.spoilNext({ status: 0 }, 'printLabel')
  await (await setUp(ofOats)).settle()
  await vi.waitFor(() => expect(told()).toMatch(/123456 0092-0001-0001: this may have been recorded/))
})

test('if the label types can’t be read, the setup closes', async () => {
  // No operation is named, so this hits the next request, which reads the label types.
  backEnd.spoilNext({ status: 500 })
  $printerSetup.show(ofOats)
  await vi.waitFor(() => expect(told()).toBe('Unable to get label formats for itemNbr: '))
  await opened('landingPage')
})
