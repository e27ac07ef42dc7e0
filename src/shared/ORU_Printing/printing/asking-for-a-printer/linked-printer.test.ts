/*
 * Sends scans to the screens that link a printer and checks two results for each: the address in
 * `screen.printer` and the number of error sounds. A label that is refused must sound once and
 * leave the printer as it was, while a screen that wants no printer must do neither.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { $audio } from '@/core/device/audio'
import { scanner } from '@/core/device/scanner'
import { waits } from '@/core/overlays/layers'
import type { PlaceName } from '@/core/screens/place'
import type { Params } from '@/core/screens/screen'
import { backEnd, enterStore, open } from '@/tests/test-kit'
import { samples } from '../../../../../simulator/store/samples'
import type { PrintSignsController } from '../print-signs.controller'

const printer = '00A0F8123456'
const error = vi.spyOn($audio, 'error')

beforeEach(() => error.mockClear())

/** Opens a screen that links a printer, and waits until it takes scans. */
async function link(state: PlaceName, params: Params = {}) {
  const screen = await open<() => { printer: string }>(state, params)
  // Scans are sent only when nothing is waiting any more, because the screen has to be ready to
  // take them.
  await vi.waitFor(() => expect(waits).toEqual([]))
  return screen
}

test('only a printer’s label links a printer, and no other label in a store does', async () => {
  await enterStore({ audits: [{ id: 'A2', status: 'INPROGRESS' }] })
  const screen = await link('printer-setup', { labelContext: 'setup' })
  const linking = samples(backEnd.store).filter(({ value, type }) => {
    // Emptied before each scan, so that a printer left from the sample before does not count as
    // linked by this one.
    screen.printer = ''
    scanner.scanReceived(value, type)
    return screen.printer
  })
  expect(linking.map(({ name }) => name)).toEqual(['Printer', 'Printer'])
  // Each sample except the two printers must give exactly one error sound.
  expect(error).toHaveBeenCalledTimes(samples(backEnd.store).length - 2)

  // The address of a printer may have no letters.
  for (const address of ['001570123456', '00-a0-f8-c1-d2-e3']) {
    // Twelve digits alone could also be an item's number. The type CODE128 is neither UPC nor EAN,
    // so the address is accepted.
    scanner.scanReceived(address, 'LABEL-TYPE-CODE128')
    expect(screen.printer).toBe(address)
  }
})

test.each<[PlaceName, Params?]>([
  ['aisleLocPrint', { printOptions: { locID: '1', indicatorOptions: {} } }],
  ['price-changes-printer-setup'],
  ['vesk-printer-setup'],
])('%s links a scanned printer, but not the barcode of an imported item', async (state, params) => {
  await enterStore()
  const screen = await link(state, params)
  scanner.scanReceived(printer, 'LABEL-TYPE-CODE128')
  // Without its check digit this is 500712300418, twelve digits in the form of a MAC address. It
  // must still be refused, and the printer from the scan before must stay.
  scanner.scanReceived('5007123004187', 'LABEL-TYPE-EAN13')
  expect([screen.printer, error.mock.calls.length]).toEqual([printer, 1])
})

test('signs take a portable printer, but no scan while the laser printer is chosen', async () => {
  await enterStore({ division: '18' })
  const item = { itemNbr: '123456', upc: '01234567890', description: 'Oats' }
  const screen = await open<typeof PrintSignsController>('print-signs', { item })
  await vi.waitFor(() => expect(screen.signTypes).not.toEqual([]))
  const scan = () => {
    for (const label of [printer, 'B001001001']) scanner.scanReceived(label, 'LABEL-TYPE-CODE128')
    return [screen.printer, error.mock.calls.length]
  }
  // The laser printer is chosen at first, so even the label that is no printer makes no sound.
  expect(scan()).toEqual(['', 0])
  screen.choosePrinter('portable')
  // Now the first label is linked, and B001001001, which is too short for an address, gives the
  // one error.
  expect(scan()).toEqual([printer, 1])
})
