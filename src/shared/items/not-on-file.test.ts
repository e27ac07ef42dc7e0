/*
 * Runs the flow for a UPC that is not on file against a simulated back end, from the waiting popup
 * to the closing event. Fake timers step through the pauses between popups, and the listeners
 * record the events in one shared list, so the tests can check what happened and in which order.
 * After each test, the remaining timers run out, and the flow must have left no dialog open and
 * the scanner working.
 */
import { nextTick } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { network } from '@/back-end/transport/network'
import { appScope } from '@/core/app-scope'
import { hardwareKey } from '@/core/device/hardware-key'
import { scanner } from '@/core/device/scanner'
import { on } from '@/core/events'
import { $kvToastr, toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { user } from '@/core/user'
import { addScreen, backEnd, enterStore, tap } from '@/tests/test-kit'
import { nofServices } from './not-on-file'

const events: string[] = []
/**
 * Going to the form for a local item is only recorded. The tests change screens through `screens`,
 * which stays real.
 */
const go = vi.spyOn($stateLoader, 'go').mockResolvedValue(true)

beforeAll(() => {
  on('nofPop', () => events.push('nofPop'))
  on('rerunSearch', (upc) => events.push(`rerunSearch ${upc}`))
  on('scanned', (value) => events.push(`scanned ${value}`))
  addScreen('about')
  addScreen('settings')
})

beforeEach(async () => {
  await enterStore()
  vi.useFakeTimers()
  // The listeners are registered once for all tests and keep pushing to this same array, so it is
  // emptied in place.
  events.length = 0
  go.mockClear()
})

afterEach(async () => {
  await vi.runAllTimersAsync()
  $kvToastr.remove()
  await nextTick()
  expect(dialog()).toBe('')
  events.length = 0
  // A scanner that is still suspended would swallow this scan, so its arrival proves that the flow
  // has resumed it.
  scanner.scanReceived('7', 'a shelf label')
  expect(events).toEqual(['scanned 7'])
  vi.useRealTimers()
})

const dialog = () => document.querySelector('.dialog > section')?.textContent?.trim() ?? ''
const after = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)

/**
 * Advancing by 0 milliseconds runs the timers that are due at once and lets pending promises
 * settle.
 */
async function choose(label: string) {
  await tap(label)
  await after(0)
}

test.each([
  ['09999900002', 'UPC 09999900002 added', ['nofPop', 'rerunSearch 09999900002']],
  ['09999900003', 'UPC is currently being processed', ['nofPop']],
  ['09999900099', 'Server not Responding', ['nofPop']],
])('UPC %s shows "%s"', async (upc, toast, expected) => {
  // A code without an entry among the known outcomes leads to the error message.
  backEnd.store.headOffice.push({ upc: '09999900099', code: '999', hint: '' })
  nofServices.loadNofHOItem(upc)
  await nextTick()
  expect(dialog()).toBe('Retrieving data from the Home Office')
  await after(1)
  expect(toasts.map(({ message }) => message)).toEqual([toast])
  expect(events).toEqual(expected)
})

test('a barcode that is too long for an item is not looked up, and can’t become a local item', async () => {
  await nofServices.loadNofHOItem('0245261231000123456')
  expect(toasts.at(-1)!.message).toBe('Please scan or enter a valid UPC')
  expect(backEnd.requests).toEqual([])
})

test('unknown at the head office: scans are ignored until the question, and a local item can be created', async () => {
  nofServices.loadNofHOItem('09999900001')
  // The question comes 700 milliseconds after the answer. At 699 the dialog is still empty, and a
  // scan made now must be lost instead of starting a second flow.
  await after(699)
  expect(dialog()).toBe('')
  scanner.scanReceived('8', '')
  await after(2)
  expect(dialog()).toContain('UPC 09999900001 is not on file at Home Office.')
  expect(events).toEqual([])
  await choose('CREATE')
  expect(go).toHaveBeenCalledWith('create-local-70-type', { UPC: '09999900001' })
  expect(events).toEqual(['nofPop'])
})

test('no reply in time, or a failed lookup: the associate can try again', async () => {
  nofServices.loadNofHOItem('09999900004')
  await after(600)
  scanner.scanReceived('8', '')
  await after(101)
  expect(dialog()).toContain('Would you like to try adding UPC 09999900004 again?')
  // The second lookup fails outright, which takes the path for failures instead of the one for
  // answer codes.
  backEnd.spoilNext({ status: 500 })
  await choose('TRY AGAIN')
  // Two pauses of 100 milliseconds pass here: one before the lookup restarts and one between its
  // failure and the next question.
  await after(201)
  expect(backEnd.requests).toHaveLength(2)
  expect(events).toEqual([])
  await choose('CANCEL')
  expect(events).toEqual(['nofPop'])
})

// Both cases arrive as failures. The blocked department has to be acknowledged before "nofPop",
// while the disabled lookup sends it at once.
test('a blocked department shows a notice, which ends the flow; a disabled lookup ends it silently', async () => {
  nofServices.loadNofHOItem('09999900005')
  await after(101)
  expect(dialog()).toMatch(/^70-Type item cannot be created/)
  expect(events).toEqual([])
  await choose('OK')
  expect(events).toEqual(['nofPop'])

  nofServices.loadNofHOItem('09999900006')
  await after(2000)
  expect(events).toEqual(['nofPop', 'nofPop'])
})

test.each([
  ['CANCEL', () => choose('CANCEL')],
  ['the back key', () => hardwareKey.keyPressed('back')],
])('if the associate cancels with %s, the flow ends without a message', async (_, giveUp) => {
  // The reply never comes, so the flow can end only through the cancellation. "nofPop" must still
  // come just once.
  backEnd.spoilNext('silence')
  nofServices.loadNofHOItem('09999900002')
  await nextTick()
  await giveUp()
  await after(2000)
  expect(events).toEqual(['nofPop'])
  expect(toasts).toEqual([])
})

test.each([
  ['09999900001', []],
  ['09999900002', ['UPC 09999900002 added']],
])('UPC %s, while another screen is open: the result is shown, but no question', async (upc, told) => {
  const { send } = network
  // The delay of 1000 milliseconds keeps the reply away until the associate has left the screen at
  // 999. "rerunSearch" is then omitted even for the UPC that was added.
  network.send = async (...request) => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    return send(...request)
  }
  await screens.go('about')
  nofServices.loadNofHOItem(upc)
  await after(999)
  await screens.go('settings')
  await after(2000)
  expect(dialog()).toBe('')
  expect(toasts.map(({ message }) => message)).toEqual(told)
  expect(events).toEqual(['nofPop'])
})

test('the next associate gets no message about it', async () => {
  void nofServices.addNofHOItem('09999900002')
  await user.updateUser({ userId: 'next', siteId: 1234 })
  await after(2000)
  // The request did go out, but its result belongs to the former associate and is not shown.
  expect([backEnd.requests.length, toasts]).toEqual([1, []])
})

// The flow returns before it opens a popup or sends anything, so not even "nofPop" is expected.
test('a club doesn’t look up such items', async () => {
  appScope.isKorvoOrTallis = 'Tallis'
  nofServices.loadNofHOItem('09999900002')
  await after(1000)
  expect([...backEnd.requests, ...events]).toEqual([])
})
