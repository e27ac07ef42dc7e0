/*
 * Drives the backroom tool's start screen by scans, taps and typing, against a simulated back end.
 * Each test begins in a freshly entered store with the screen open, then checks what the associate
 * is told, which screen opens and which requests were sent. The Add Bin form is taken through
 * refusal, correction, a missing reply and label printing.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scanner } from '@/core/device/scanner'
import { broadcast } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { binInHand } from '@/shared/bins/bin-selection'
import { answer, backEnd, edit, enterStore, open, opened, reads, tap, told } from '@/tests/test-kit'

beforeEach(async () => {
  await enterStore()
  await open('backroomToolStart')
})

test('scanning a bin label opens the bin; any other scan opens nothing', async () => {
  broadcast('scanned', '')
  expect(told()).toBe('Please scan or enter a valid bin')
  broadcast('scanned', '01234567890')
  await vi.waitFor(() => expect(told()).toBe('You must scan a bin first'))
  const { barcode, sgln } = backEnd.store.bins[4]!
  broadcast('scanned', barcode)
  await opened('backroomToolMain', { sgln, sensitivityLevel: '3' })
  expect(binInHand()).toMatchObject({ bin: '001/002/001', binBarcode: barcode })
})

test('a typed bin number leads to a list, where scanning the label opens the bin', async () => {
  await tap('Search')
  const field = document.querySelector<HTMLInputElement>('.overlays input')!
  await edit(field, '001/002/001')
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', keyCode: 13, bubbles: true }))
  await opened('binListSearch', { pageTitle: 'CAP/Picks' })
  await reads('001/002/001')
  broadcast('scanned', backEnd.store.bins[4]!.barcode)
  await opened('backroomToolMain', { sgln: backEnd.store.bins[4]!.sgln })
})

/**
 * Fills in the form without saving it, so that a test can first check the form or spoil the
 * request. The parts go into the text fields in order: '1', '7', '1' makes bin 1/7/1 with rack
 * 007.
 */
async function addBin(...place: string[]) {
  await tap('More')
  await tap('Add Bin')
  const fields = document.querySelectorAll<HTMLInputElement>('.dialog input')
  for (const [index, part] of place.entries()) await edit(fields[index]!, part)
  for (const [index, code] of ['100', '3'].entries()) {
    const list = document.querySelectorAll<HTMLSelectElement>('.dialog select')[index]!
    // Vue keeps the bound value of an option in `_value`. Setting `selectedIndex` from code fires
    // no event, so the change event is sent by hand for the form to notice it.
    list.selectedIndex = [...list.options].findIndex((option) => String((option as any)._value) === code)
    list.dispatchEvent(new Event('change'))
  }
}

test('a new bin is created and its label printed; if the bin exists, the form can be corrected', async () => {
  await addBin('1', '000', '1')
  await reads('Please enter a number between 001 - 999')
  const save = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === 'Save')!
  expect(save.disabled).toBe(true)
  // The range 0 to 3 covers the whole of '000', so the rack becomes 1 and saving meets the
  // existing 1/1/1.
  await edit(document.querySelectorAll<HTMLInputElement>('.dialog input')[1]!, '1', 0, 3)
  await answer('Save')
  await vi.waitFor(() => expect(told()).toBe('Bin already exists 1/1/1'))
  // While the form is open, a scan opens nothing.
  scanner.scanReceived(backEnd.store.bins[4]!.barcode, 'LABEL-TYPE-CODE128')
  await edit(document.querySelectorAll<HTMLInputElement>('.dialog input')[1]!, '7', 0, 1)
  await answer('Save')
  await reads('Bin label could not be printed automatically')
  expect(told()).toBe('Successfully created Bin: 1/7/1')
  expect(backEnd.store.bins.at(-1)).toMatchObject({ rack: '007', type: 'Case' })
  // No bin was looked up, which shows that the scan made while the form was open went nowhere.
  expect(backEnd.sent('getBinList')).toEqual([])
  await answer('OK')
  await opened('printer-setup', { labelContext: 'bin', labelId: backEnd.store.bins.at(-1)!.sgln })
})

test('trying again after a create request without a reply says that the bin exists', async () => {
  await addBin('8', '8', '8')
  backEnd.spoilNext('unanswered', 'ALCreateBin')
  await answer('Save')
  await vi.waitFor(() => expect(backEnd.sent('ALCreateBin')).toHaveLength(1))
  // Ends the wait for a reply that will not come. The request itself did arrive, hence the refusal
  // of the second try.
  cancelPendingServiceCalls(true)
  await vi.waitFor(() => expect(told()).toMatch('8/8/8: this may have been recorded'))
  await answer('Save')
  await vi.waitFor(() => expect(told()).toBe('Bin already exists 8/8/8'))
})

test('with a linked printer, the label of a new bin is printed', async () => {
  $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
  await addBin('7', '7', '7')
  // Timers are faked only after the form is filled in. `vi.waitFor` moves fake timers on by
  // itself, and the 3000 ms below pass without a real wait.
  vi.useFakeTimers()
  await answer('Save')
  await vi.waitFor(() => expect(told()).toMatch(/7\/7\/7 A label .* was sent to printer/))
  await vi.advanceTimersByTimeAsync(3000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(backEnd.sent('PrintBinLabel')).toHaveLength(1))
})
