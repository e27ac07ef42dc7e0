/*
 * Runs the department, task list and missed item screens of inventory day against a simulated back
 * end. Before each test the store is entered with audit A2 in progress; tests then change the
 * store's inventory or queue replies with `say` and `spoilNext` before the step that requests
 * them. Many checks follow the lock of an item: it is taken when the item opens and has to be
 * given back when the associate leaves. Helpers open the screens in the order of real use, so that
 * going back leads somewhere.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { appCache } from '@/core/app-cache'
import { scanner } from '@/core/device/scanner'
import { waits } from '@/core/overlays/layers'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import {
  answer,
  backEnd,
  enterStore,
  front,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
  type,
} from '@/tests/test-kit'
import { restartApp } from '@/shell/app-update'
import { countTask } from '../../../common/count-task'
import type { AnnualAuditLocationController } from '../annual-audit-location.controller'
import type { AnnualAuditNotCountedController } from '../annual-audit-not-counted.controller'

const say = (body: object, operation?: string) => backEnd.spoilNext({ body: JSON.stringify(body) }, operation)
const scan = (scanned: string) => scanner.scanReceived(scanned, 'LABEL-TYPE-CODE128')
/**
 * Screens with `none` in their style attribute are skipped, so the index counts only fields on
 * screens that are showing.
 */
const field = (place = 0) =>
  document.querySelectorAll<HTMLInputElement>('.screen:not([style*="none"]) input')[place]!
/**
 * Gives the lock requests in the order they were sent, as pairs of status and GTIN. 'true' takes
 * an item and 'false' gives it back; the latter carries no GTIN, so its second value is undefined.
 */
const locks = () =>
  backEnd.requests
    .filter(({ url }) => url.includes('/task/lock'))
    .map(({ url, body }) => [/lockStatus=(\w+)/.exec(url)![1], JSON.parse(body).gtin])

beforeEach(async () => {
  await enterStore({ audits: [{ id: 'A2', status: 'INPROGRESS' }] })
  appCache().add('invAuditId', 'A2')
})
// Runs even after a failed test. Otherwise the fake timers of one test would stay in place for the
// following ones.
afterEach(() => vi.useRealTimers())

test.each([
  ['', 'Invalid Qty'],
  ['x', 'Invalid Qty'],
  ['0', 'Invalid Department'],
  ['7.5', 'Invalid Department'],
  ['100', 'Invalid Department'],
  ['99', 'Invalid Department'],
])('typing the department "%s" shows: %s', async (typed, message) => {
  await open('annualAuditDepartment', { view: 'recount' })
  // The departments must be loaded before a number is typed, so that the answer depends on the
  // number alone.
  await reads('12 Stationery')
  await type(field(), typed)
  await tap('GO')
  await vi.waitFor(() => expect(told()).toBe(message))
  expect(field().value).toBe('')
})

test('a department is found by its number in the inventory, or by its own number if it has no other', async () => {
  // Department 5 is known to the inventory as 12, so typing 012 opens 12, with the leading zero
  // ignored. Department 16 has no inventory number and is found by its own.
  const departments = [
    { deptId: 16, invEventDeptId: null },
    { deptId: 5, invEventDeptId: 12, locationCount: 120 },
  ]
  say({ departmentssummary: departments }, 'departments')
  await open('annualAuditDepartment', { view: 'recount' })
  await reads(/5 Frozen\s*120\s*16 Drinks/)
  for (const [typed, dept] of [
    ['012', '12'],
    ['16', '16'],
  ] as const) {
    await type(field(), typed)
    await tap('GO')
    await opened('annualAuditLocation', { dept, view: 'recount' })
    await screens.back()
    await opened('annualAuditDepartment')
  }
  await type(field(), '34')
  await tap('GO')
  await reads('There are no Recounts for Department: 34 Cleaning')
})

test('a department without work is not called invalid while the department names can’t be loaded', async () => {
  // The first fault meets the opening screen, the second leaves the search for 34 without an
  // answer, and the third meets the search for 7. Without names the message can show only the
  // number.
  for (const fault of [{ status: 500 }, 'silence', { status: 500 }] as const)
    backEnd.spoilNext(fault, 'getDepartmentsForStore')
  await open('annualAuditDepartment', { view: 'recount' })
  await reads('Departments')
  await type(field(), '34')
  await tap('GO')
  await vi.waitFor(() => expect(backEnd.sent('getDepartmentsForStore')).toHaveLength(2))
  // Ends the request that got no answer. The wait above makes sure that it has really been sent,
  // or there would be nothing to cancel.
  cancelPendingServiceCalls(true)
  await type(field(), '7')
  await tap('GO')
  await reads('There are no Recounts for Department: 7')
  // The first search was cancelled, so it must not show a message.
  expect(textInSight()).not.toContain('Department: 34')
})

test('without any tasks, a text says so; if they can’t be loaded, OK leads back', async () => {
  // With every tag's recount completed, no department has work left, so the list is empty without
  // any failure.
  for (const tag of backEnd.store.inventory.tags) tag.recount = 'COMPLETED'
  await open('annualAuditDepartment', { view: 'recount' })
  await reads('No Recounts exist at this time')
  await screens.back()
  backEnd.spoilNext({ status: 500 }, 'departments')
  await open('annualAuditDepartment', { view: 'itemsMissedToCount' })
  await reads('An error occured while getting list of items not counted')
  await answer('OK')
  await opened('landingPage')
})

const openTags = async () => {
  // The department screen is opened first, so that it lies beneath the list of tags.
  await open('annualAuditDepartment', { view: 'recount' })
  return open<typeof AnnualAuditLocationController>('annualAuditLocation', { view: 'recount', dept: '12' })
}

test('the recount of a precount is identified by its label, and has no zone', async () => {
  const precount = { taskName: 'KRECOUNT ', location: '900', fixtureType: 2, locationName: 'A2-5 ' }
  // The names and the label end in a blank, which must not keep them from being recognized. The
  // second precount has no label at all, and tag 7 must be listed before location 900.
  const task = [{ ...precount, barcodeId: 'IAF12345 ' }, precount, { location: 7, taskName: 'RECOUNT' }]
  say({ task }, '/RECOUNT/12')
  await openTags()
  await reads(/Tag\s*7\s*Zone Aisle 12\s*Endcap Precount\s*Aisle Location A2-5\s*DNI ID ...2345/)
  await reads('DNI ID NOT FOUND')
  scan('IAF99999')
  expect(told()).toBe('No Recounts found for DNI ID: IAF99999')
  scan('00012340046')
  expect(told()).toBe('No Recounts found for Tag: 00012340046')
  // Queues the same list again for the request that follows the scan, as the first reply has been
  // used up.
  say({ task }, '/RECOUNT/12')
  scan('IAF12345')
  await opened('annualAuditScanItem', { view: 'recount' })
  expect(countTask.get()).toMatchObject({ isKRecount: true, location: '900', fixtureType: 'ENDCAP' })
})

test('tags can be recounted even if their zones can’t be loaded', async () => {
  // Fails only the request for zones. The tags must still be listed and open as usual, with a
  // brief message about the zones.
  backEnd.spoilNext({ status: 500 }, 'tags/ANNUAL')
  await openTags()
  await reads(/Tag\s*7/)
  expect(told()).toBe('Unable to get zones')
  await tap('Tag  7Zone 2')
  await opened('annualAuditScanItem')
})

test('only one associate can recount a tag', async () => {
  await openTags()
  await reads(/Tag\s*45/)
  // The lock is set after the list has loaded, so the tag still looks free. Only the attempt to
  // take it reveals the colleague, whose name then appears in the row.
  backEnd.store.inventory.locks['RECOUNT 45 1'] = 'tnguyen'
  scan('00012340045')
  await vi.waitFor(() => expect(told()).toBe('This task is currently locked by the user: tnguyen'))
  await reads(/Zone Checkout 3\s*tnguyen/)
  expect(screens.front?.state).toBe('annualAuditLocation')
})

/** Opens the only item of the department that nobody counted. */
async function openMissed() {
  // Both lists are opened on the way to the item, since leaving it leads to the list of items and
  // submitting the last one leads to the departments. The controller is returned only after all
  // waits have ended.
  await open('annualAuditDepartment', { view: 'itemsMissedToCount' })
  await open('annualAuditLocation', { view: 'itemsMissedToCount', dept: '92' })
  await reads(/Black Beans\s*UPC 70920113371/)
  await tap('Black BeansUPC 70920113371')
  await opened('annualAuditNotCounted')
  await reads('Total Count')
  await vi.waitFor(() => expect(waits).toHaveLength(0))
  return front<typeof AnnualAuditNotCountedController>('annualAuditNotCounted')
}

test('a missed item takes only a whole number as its count, with or without a tag', async () => {
  const item = await openMissed()
  // The first value is for submitting without a tag, the second for submitting with one. At most
  // one of them is true in each state checked here.
  const buttons = () => [item.canSubmitWithoutTag, item.canSubmit]
  const enter = async (place: number, typed: string) => {
    await type(field(place), typed)
  }
  for (const none of ['.', '.5', '12.5']) {
    await enter(0, none)
    expect(buttons()).toEqual([false, false])
  }
  // A trailing point is tolerated while typing and removed when the field loses focus, so '12.'
  // becomes '12'. A fraction such as '12.5' blocks both buttons.
  await enter(0, '12.')
  field().dispatchEvent(new Event('blur'))
  await nextTick()
  expect([field().value, ...buttons()]).toEqual(['12', true, false])
  await tap('More', document.querySelector('[data-state=annualAuditNotCounted]')!)
  await tap('Add Cases')
  await vi.waitFor(() => expect(document.querySelector('#bulk-add-cases')).not.toBeNull())
  // Two cases raise the count from 12 to 60, so the 48 units are added to what was typed and don't
  // replace it.
  await type(document.querySelector('#bulk-add-cases')!, '2')
  await answer('ADD')
  await vi.waitFor(() => expect(field().value).toBe('60'))
  // Tag 0012 switches from one button to the other. '0' and '00001' don't count as tags, so the
  // item can still be submitted without one.
  for (const [tag, ...expected] of [
    ['0012', false, true],
    ['0', true, false],
    ['00001', true, false],
  ] as const) {
    await enter(1, tag)
    expect(buttons()).toEqual(expected)
  }
  await enter(0, '10000')
  await reads('Invalid Qty')
  expect(buttons()).toEqual([false, false])
  // Zero is a valid count, unlike 10000, which is refused with a message.
  await enter(0, '0')
  expect(buttons()).toEqual([true, false])
})

test('a restart of the app asks before it drops the count of a missed item', async () => {
  await openMissed()
  await type(field(), '12')
  const restart = vi.fn()
  // The promise is kept and not awaited yet, because it settles only after the question has been
  // answered.
  const restarting = restartApp(restart)
  await answer('Stay On This Page')
  await restarting
  expect([screens.front?.state, field().value, restart.mock.calls]).toEqual([
    'annualAuditNotCounted',
    '12',
    [],
  ])
})

test('going on to other work from the cross-references gives the item back', async () => {
  const item = await openMissed()
  await item.showCrossReferences()
  await opened('items-in-xref')
  // Leaves from the screen above the item, not from the item itself. The lock must be given back
  // all the same.
  await screens.go('landingPage', {}, { startsTask: true })
  await vi.waitFor(() => expect(locks().map(([status]) => status)).toEqual(['true', 'false']))
})

test('a wrong tag shows a message and the entries stay; leaving asks about them, and gives the item back', async () => {
  const item = await openMissed()
  await type(field(), '4')
  await type(field(1), '999')
  await tap('Submit')
  await reads('Invalid tag number. Please verify the tag number and resubmit')
  await answer('OK')
  // Not awaited, because the navigation is held up by the question that the next line answers.
  void $stateLoader.go('main-sales-floor-tool', {}, { startsTask: true })
  expect(await answer('Stay On This Page')).toBe('Leave This Page?')
  expect([field().value, field(1).value]).toEqual(['4', '999'])
  screens.pressBack()
  await answer('Leave')
  await opened('annualAuditLocation')
  expect(locks()).toEqual([
    ['true', 70920113371],
    ['false', undefined],
  ])
  expect(backEnd.store.inventory.locks).toEqual({})
  // The controller still has its valid entries after the screen has closed, so leaving doesn't
  // clear them.
  expect(item.canSubmit).toBe(true)
})

test('an item can be submitted without a tag, and after the last one the list closes', async () => {
  await openMissed()
  await type(field(), '4')
  await tap('NO TAG')
  await vi.waitFor(() => expect(told()).toBe('Corrected counts submitted successfully'))
  await opened('annualAuditDepartment')
  const [counted] = backEnd.sent('itemtask').map(({ body }) => JSON.parse(body).itemTask[0])
  expect(counted).toMatchObject({ inventoryCount: 4, financialCount: 4, location: null })
  // The one lock request is the one that took the item. After a successful submission no request
  // to give it back is sent.
  expect(locks()).toHaveLength(1)
})

test('the catalog is asked for the names and places of 75 missed items at once', async () => {
  // 160 items make groups of 75, 75 and 10. The UPCs are separated by commas in the address, so
  // the number of parts gives the size of a request.
  const itemTask = Array.from({ length: 160 }, (_, i) => ({ gtin: 7012345 + i, departmentId: '92' }))
  say({ itemTask }, '/92/MISSEDITEM')
  await open('annualAuditLocation', { view: 'itemsMissedToCount', dept: '92' })
  const asked = (path: string) =>
    backEnd.requests.filter(({ url }) => url.includes(path)).map(({ url }) => url.split(',').length)
  for (const path of ['basicinfo-read', 'prod-loc-read'])
    await vi.waitFor(() => expect(asked(path)).toEqual([75, 75, 10]))
})

test('an unknown item can still be counted', async () => {
  await open('annualAuditDepartment', { view: 'itemsMissedToCount' })
  // The back end may send a single task as an object instead of a list. Without a description, the
  // row is known by its UPC alone.
  const unknown = { itemTask: { gtin: 7012345, departmentId: '92' } }
  say(unknown, '/92/MISSEDITEM')
  await open('annualAuditLocation', { view: 'itemsMissedToCount', dept: '92' })
  await reads('UPC 7012345')
  say(unknown, '/92/MISSEDITEM')
  await tap('UPC 7012345')
  await reads('70-TYPE')
  await type(field(), '4')
  expect(front<typeof AnnualAuditNotCountedController>('annualAuditNotCounted').canSubmitWithoutTag).toBe(
    true,
  )
})

test('the precounts of a department are listed for an audit', async () => {
  await open('annualAuditCountAudit', { dept: '16', deptDesc: '16 Drinks' })
  await reads(/Total\s*1\s*Aisle A10-2\s*Fixture Type ENDCAP\s*Dept 16 Drinks/)
  await tap('Aisle A10-2Fixture Type ENDCAPDept 16 Drinks')
  await opened('annualAuditScanItem', { view: 'audit' })
  expect(countTask.get()).toMatchObject({ taskType: 'AUDIT', deptDesc: '16 Drinks' })
})

test('leaving just before the “Still There?” question keeps it from showing', async () => {
  // With `shouldAdvanceTime` the fake clock also moves along with real time, so waits based on
  // timers still end.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  await openMissed()
  // After 20 minutes the question hasn't come yet. The 130 seconds that follow would bring it if
  // leaving the item had not stopped the timer.
  await vi.advanceTimersByTimeAsync(1_200_000)
  await screens.back()
  await opened('annualAuditLocation')
  await vi.advanceTimersByTimeAsync(130_000)
  expect(document.querySelector('.dialog')).toBeNull()
  await tap('Black BeansUPC 70920113371')
  await opened('annualAuditNotCounted')
  // A fresh visit starts the time anew: the question shows after a little more than 20 minutes,
  // and if nobody answers for two more, the item closes by itself.
  await vi.advanceTimersByTimeAsync(1_201_000)
  await reads('Still There?')
  await vi.advanceTimersByTimeAsync(121_000)
  await opened('annualAuditLocation')
  // Each of the two visits took the item and gave it back, the second one without any action by
  // the associate.
  expect(locks().map(([status]) => status)).toEqual(['true', 'false', 'true', 'false'])
})
