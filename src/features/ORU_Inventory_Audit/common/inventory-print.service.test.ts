/*
 * Drives the print menu as an associate would: it taps entries, scans or declines a printer, and
 * compares the messages and the requests that reach the simulated back end. The link to a printer
 * lives in the app cache, so the steps within a test build on each other and their order matters.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { scanner } from '@/core/device/scanner'
import { answer, backEnd, enterStore, open, told } from '@/tests/test-kit'
import { $invAuditPrint } from './inventory-print.service'

const label = {
  printLabelType: 'COUNT',
  fixtureType: 'Endcap',
  location: 'A2-5',
  barcode: 'IAF0001',
  scanSequence: 1,
} as const

const printed = () => backEnd.sent('printrequests').map(({ body }) => JSON.parse(body).printRequest)

/** Taps an entry of the print menu. */
async function choose(name: string) {
  $invAuditPrint.showContext()
  // The menu's buttons may not be there at once, so a failed search throws and is repeated until
  // the entry appears.
  const entry = await vi.waitFor(
    () =>
      [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === name) ??
      expect.fail(name),
  )
  entry.click()
}

const isAsked = () =>
  vi.waitFor(() => expect(document.querySelector('.dialog')?.textContent).toContain('Scan a printer'))
const saysThat = (message: string) => vi.waitFor(() => expect(told()).toBe(message))

beforeEach(async () => {
  await enterStore({ audits: [{ id: 'A2', status: 'INPROGRESS' }] })
  await open('annualAuditEditDetails', { details: { view: 'inventoryStatus', task: {}, items: [] } })
  appCache().add('invAuditId', 'A2')
})

test('the first label asks for a printer, which stays linked until it is offline', async () => {
  await choose('Print T-Tag')
  await isAsked()
  // The label of a section, an item, an import or a precount is no printer.
  for (const label of ['40012', '01234567890', 'IAF0001']) scanner.scanReceived(label, '')
  scanner.scanReceived('5007123004187', 'LABEL-TYPE-EAN13')
  // None of the four scans before this may have linked a printer, while the dialog stays open for
  // the next one.
  expect(appCache().has('printer')).toBe(false)
  scanner.scanReceived('AABBCC112233', '')
  await saysThat('Label printed successfully')
  backEnd.spoilNext({ body: '{"printed":true}' })
  await choose('Print Generic DNI Label')
  await vi.waitFor(() =>
    expect(printed()).toMatchObject([
      { printLabelType: 'T_TAG', printerName: 'AABBCC112233' },
      { printLabelType: 'DNI', printerName: 'AABBCC112233' },
    ]),
  )

  // The description has to contain NOT_CONNECTED: that is what unlinks the printer and makes the
  // next label ask again.
  backEnd.spoilNext({ status: 500, body: '{"error":{"description":"printer NOT_CONNECTED"}}' })
  await choose('Print T-Tag')
  await saysThat('Printer not in network. Unable to print label.')
  await choose('Print T-Tag')
  await isAsked()
  await answer('CANCEL')
  await saysThat('Link printer to print label')
  // Two labels were printed and one was refused. The declined one never became a request.
  expect(printed()).toHaveLength(3)
})

test('declining keeps the printer that another feature has linked', async () => {
  appCache().add('printer', '001122334455')
  // A cached printer alone doesn't count as confirmed, so the dialog still appears. After the
  // cancel, the old printer is taken as confirmed and the label goes out.
  await choose('Print Multi-SKU Label')
  await isAsked()
  await answer('CANCEL')
  await vi.waitFor(() => expect(printed()).toMatchObject([{ printerName: '001122334455' }]))
})

test('the last label of a precount can be printed again unchanged', async () => {
  await choose('Reprint Last')
  await isAsked()
  scanner.scanReceived('AABBCC112233', '')
  // The printer is asked for before the last label is looked up, so this message comes only after
  // the scan.
  await saysThat('No Task to Reprint Found')
  await $invAuditPrint.printPrecountLabel({ ...label, items: { upcList: [1, 2], labels: 1 } })
  expect(told()).toBe('Label printed successfully')
  await choose('Reprint Last')
  await saysThat('Reprint Sent')
  const [first, second] = printed()
  expect(first).toMatchObject({
    itemPrcntdFlag: true,
    upcList: [1, 2],
    printDNILabelCount: 1,
    fixtureType: 'ENDCAP',
    scanSequence: '1',
    userId: backEnd.user.userid,
  })
  // The timestamp is blanked on both sides because the two requests are made at different moments.
  expect({ ...second, timestamp: '' }).toEqual({ ...first, timestamp: '' })
})
