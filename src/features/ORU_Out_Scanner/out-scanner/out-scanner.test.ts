import { beforeEach, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { screens } from '@/core/screens/screens'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { backEnd, enterStore, open, opened, reads, tap, textInSight, told } from '@/test-kit'
import type { OutScannerReportController } from './out-scanner-report.controller'

const OATS = '01234567890'
const UNKNOWN = '09999999999'

beforeEach(() => enterStore())

const records = () => backEnd.sent('createItemNOSRecord')

test('only what the store recorded counts, and once; what it refused is sent again', async () => {
  await open('outScannerMain')
  await reads('Scan Items')
  broadcast('scanned', UNKNOWN)
  await reads('0Item not found')
  broadcast('scanned', OATS)
  await reads('1Items Scanned')
  broadcast('scanned', UNKNOWN)
  await reads('1Item not found')
  expect(records()).toHaveLength(3)

  // Typed, it has no leading zeros.
  vi.spyOn($kvSearchBar, 'showSearchBar').mockResolvedValueOnce(String(Number(OATS)))
  await tap('Search')
  await reads('1Items Scanned')
  expect(records()).toHaveLength(3)
})

test('who has left hears of what the store did not record', async () => {
  await open('outScannerMain')
  let goOn = () => {}
  backEnd.spoilNext(new Promise<void>((resolve) => (goOn = resolve)), 'createItemNOSRecord')
  broadcast('scanned', UNKNOWN)
  await vi.waitFor(() => expect(records()).toHaveLength(1))
  await screens.back()
  goOn()
  await vi.waitFor(() => expect(told()).toBe(`Item not found – ${UNKNOWN}`))
})

test('a day without a report is told as such, until the next one is asked for', async () => {
  await open('outScannerReport')
  await tap('Print')
  await vi.waitFor(() => expect(told()).toBe('No reports available'))
  backEnd.spoilNext('silence', 'PrintItemNotOnShelfReport')
  await tap('Print')
  expect(told()).toBeUndefined()
})

test('the report is that of the day and the department in sight, and the choice stays', async () => {
  await open('outScannerMain')
  await tap('Print Report')
  await opened('outScannerReport')
  await reads('Invalid department')
  const wheels = document.querySelectorAll('.wheel')
  for (const [place, top] of [313, 90].entries()) {
    wheels[place]!.scrollTop = top
    wheels[place]!.dispatchEvent(new Event('scroll'))
  }
  await reads('92 Dry Goods')
  await tap('Print')
  await vi.waitFor(() => expect(told()).toBe('Report printed successfully'))
  await screens.back()
  await reads('Scan Items')

  const report = await open<typeof OutScannerReportController>('outScannerReport')
  expect(report).toMatchObject({ tens: 9, units: 2, type: 'department' })
  await reads('92 Dry Goods')
  await tap('Store')
  expect(textInSight()).not.toContain('Choose Department')
  await tap('Print')
  await vi.waitFor(() => expect(backEnd.sent('PrintItemNotOnShelfReport')).toHaveLength(2))
  const [ofDepartment, ofStore] = backEnd.sent('PrintItemNotOnShelfReport').map(({ body }) => body)
  expect(ofDepartment).toMatch(/<deptNbr>92<.*allDepts>FALSE</)
  expect(ofStore).toMatch(/<deptNbr>0<.*allDepts>TRUE</)
})
