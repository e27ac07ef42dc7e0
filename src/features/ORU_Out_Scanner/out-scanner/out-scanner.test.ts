/*
 * Tests the scanner screens and the digit wheel against a simulated back end. Scans are broadcast
 * as events and taps go to the rendered page, while the results are read from the visible text,
 * the toasts and the requests that were sent. Each test enters a fresh store first.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { backEnd, enterStore, open, opened, reads, show, tap, textInSight, told } from '@/tests/test-kit'
import DigitWheel from './digit-wheel.vue'
import type { OutScannerReportController } from './out-scanner-report.controller'

const OATS = '01234567890'
const UNKNOWN = '09999999999'

beforeEach(() => enterStore())

/**
 * Requests that tried to record a missing item. Events and other calls are left out.
 */
const records = () => backEnd.sent('createItemNOSRecord')

test('only items that the store has recorded are counted, and unknown ones show their number', async () => {
  await open('outScannerMain')
  await reads('Scan Items')
  broadcast('scanned', UNKNOWN)
  await reads(`0Item not found ${UNKNOWN}`)
  // Kept to compare identity: the second unknown barcode must bring a new element, not just new
  // text in the old one.
  const pulse = document.querySelector('.failed')
  broadcast('scanned', '08888888888')
  await reads('0Item not found 08888888888')
  expect(document.querySelector('.failed')).not.toBe(pulse)
  broadcast('scanned', OATS)
  await reads('1Items Scanned')
  // Here the request itself fails, unlike an unknown item, so a toast appears and the count stays
  // at 1.
  backEnd.spoilNext({ status: 500 }, 'createItemNOSRecord')
  broadcast('scanned', UNKNOWN)
  await vi.waitFor(() => expect(told()).toBe('An error occurred while looking up the item'))
  expect(textInSight()).toContain('1Items Scanned')
})

test('an item is recorded once, whichever of its barcodes is scanned or typed', async () => {
  await open('outScannerMain')
  broadcast('scanned', '40000123456')
  await reads('1Items Scanned')
  // Another barcode of the item that was just counted, so it must not be counted again.
  broadcast('scanned', OATS)
  // A typed barcode has no leading zeros.
  for (const typed of ['123456', String(Number(OATS))]) {
    // Answers one search only, so each turn of the loop sets its own typed number. The second one
    // is 1234567890, OATS without its zero.
    vi.spyOn($kvSearchBar, 'showSearchBar').mockResolvedValueOnce(typed)
    await tap('Search')
  }
  broadcast('scanned', UNKNOWN)
  await reads('1Item not found')
  // One request for the item under all its barcodes and one for the unknown number.
  expect(records()).toHaveLength(2)
})

test('a day without a report shows a message, which disappears when the next report is printed', async () => {
  await open('outScannerReport')
  await tap('Print')
  const message = 'No reports available'
  await vi.waitFor(() => expect(toasts.at(-1)).toMatchObject({ kind: 'info', message }))
  // The second print gets no answer that could bring a message of its own, so an empty told()
  // shows that printing removed the old one.
  backEnd.spoilNext('silence', 'PrintItemNotOnShelfReport')
  await tap('Print')
  expect(told()).toBeUndefined()
})

test('the report covers the chosen day and department, and the choice is remembered', async () => {
  await open('outScannerMain')
  await tap('Print Report')
  await opened('outScannerReport')
  await reads('Invalid department')
  const wheels = document.querySelectorAll('.wheel')
  // The first wheel holds the tens and the second the units: these offsets settle on 9 and 2,
  // hence department 92.
  for (const [place, top] of [313, 90].entries()) {
    wheels[place]!.scrollTop = top
    wheels[place]!.dispatchEvent(new Event('scroll'))
  }
  await reads('92 Dry Goods')
  await tap('Print')
  await vi.waitFor(() => expect(told()).toBe('Report printed successfully'))
  // Leaving the screen is what saves the choice, so the report has to be left before it is opened
  // again.
  await screens.back()
  await reads('Scan Items')

  const report = await open<typeof OutScannerReportController>('outScannerReport')
  expect(report).toMatchObject({ tens: 9, units: 2, type: 'department' })
  await reads('92 Dry Goods')
  // The department is chosen at first, so the unchecked radio button is the one for the whole
  // store.
  document.querySelector<HTMLInputElement>('[type=radio]:not(:checked)')!.click()
  await reads(/Department ?Store/)
  expect(textInSight()).not.toContain('Choose Department')
  await tap('Print')
  await vi.waitFor(() => expect(backEnd.sent('PrintItemNotOnShelfReport')).toHaveLength(2))
  // The requests are in the order of printing. The one for the store carries department 0,
  // although 92 was shown before.
  const [ofDepartment, ofStore] = backEnd.sent('PrintItemNotOnShelfReport').map(({ body }) => body)
  expect(ofDepartment).toMatch(/<deptNbr>92<.*allDepts>FALSE</)
  expect(ofStore).toMatch(/<deptNbr>0<.*allDepts>TRUE</)
})

test('the wheel moves the digit to the middle only after the finger has left it', async () => {
  // The wheel settles by timer, so the test runs the timers itself instead of waiting.
  vi.useFakeTimers()
  await show(DigitWheel, { label: 'Tens', modelValue: 0 })
  const wheel = document.querySelector('.wheel')!
  const feel = (event: string) => wheel.dispatchEvent(new Event(event))
  feel('touchstart')
  wheel.scrollTop = 10
  feel('scroll')
  vi.runAllTimers()
  // All timers have run, yet the wheel stays at 10 because the finger still rests on it.
  expect(wheel.scrollTop).toBe(10)
  feel('touchend')
  vi.runAllTimers()
  // An offset of 10 is nearest to the first digit, so the wheel returns to 0 after the touch ends.
  expect(wheel.scrollTop).toBe(0)
  vi.useRealTimers()
})
