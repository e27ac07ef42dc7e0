/*
 * Drives section work from the outside: the tests open screens, broadcast scanned labels, tap
 * buttons, and check what is shown and which requests reached the simulated back end.
 * `backEnd.spoilNext` makes a coming request fail, be refused or stay unanswered. Much happens in
 * the background, so the tests wait with `opened`, `reads` or `vi.waitFor` before they count
 * requests. A bin that must be capped diverts the start of a section, which is why several tests
 * empty `capReasons` first.
 */
import dayjs from 'dayjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scanner } from '@/core/device/scanner'
import { fromDevice } from '@/core/app-cache'
import { bus } from '@/core/bus'
import { broadcast } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import type { PrintResultMessage } from '@/shared/ORU_Printing/printing/printing-labels/outcome'
import { $kvFilter } from '@/shared/departments/chosen-departments'
import {
  answer,
  backEnd,
  edit,
  enterStore,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import { readEvent } from '../../../../simulator/back-end/event-stream'
import { soapReply } from '../../../../simulator/back-end/soap'
import { placeModular } from '../../../../simulator/store/modulars'
import type { SectionWorkCatgController } from './section-work-catg.controller'
import type { SectionWorkMainController } from './section-work-main.controller'

/** The labels of the first two sections of dry goods. */
const [FIRST, SECOND] = ['40001', '40002']

beforeEach(() => enterStore())
// One test fakes the date. Restoring it here works even if that test fails halfway.
afterEach(() => void vi.useRealTimers())

async function openDepartments() {
  const screen = await open<typeof SectionWorkMainController>('sectionWorkDepts')
  // Waits for the end of both lookups rather than for their answers, because one of them may be
  // meant to fail.
  await vi.waitFor(() => expect([screen.sections, screen.gets].some(({ isAsking }) => isAsking)).toBe(false))
  return screen
}

/** Opens the list with the sections of dry goods. */
async function openSections() {
  await openDepartments()
  const screen = await open<typeof SectionWorkCatgController>('sectionWorkCatg', { deptNbrs: '92' })
  await vi.waitFor(() => expect(screen.sections.answer).toBeDefined())
  return screen
}

/**
 * The back end does answer here, but with an error inside the reply. That differs from `{ status:
 * 500 }`, where the request itself fails.
 */
const refusal = (code: number) =>
  soapReply({ beginSectionAuditResponse: { error: { success: 'false', code, description: '' } } })

test('departments have sections to audit, items to get, or both', async () => {
  const { store } = backEnd
  // Put first in the store but expected last, which shows that the list is sorted by department
  // number.
  store.departments.unshift({ number: '95', description: 'LATE' })
  store.gets = ['4', '92', '92', '95'].map((department) => ({
    auditId: 1,
    department,
    itemNbr: '1',
    taskType: 'F',
  }))
  const listed = async () =>
    (await openDepartments()).depts.map(({ desc, counts }) => [desc, ...counts].join(' '))
  // The two counts are sections and gets: dry goods has four sections and two gets. Department 95
  // is listed for its get alone.
  expect(await listed()).toEqual([
    '1 Dairy 3 0',
    '4 Meat And Fish 0 1',
    '5 Frozen 2 0',
    '92 Dry Goods 4 2',
    '95 Late 0 1',
  ])

  $kvFilter.setSelection(['4', '92'])
  backEnd.spoilNext({ status: 500 }, `huntDepartments?auditDate=${dayjs().format('MM/DD/YYYY')}`)
  await screens.go('landingPage')
  // Without the gets, department 4 has nothing left to show and disappears although it is
  // selected. Dry goods stays for its sections.
  expect(await listed()).toEqual(['92 Dry Goods 4 0'])
  expect(told()).toBe('An error occurred while looking up the Get List information')
})

test('work in a section begins when its own label is scanned', async () => {
  const { store } = backEnd
  // Gives the first section a second modular, so that a shared plan can be tested.
  placeModular(store, store.modulars[1]!, store.sections[0]!)
  const { choose, sections } = await openSections()
  const [section] = sections.answer!
  expect(section!.modulars.map(({ modCatSec }) => modCatSec)).toEqual(['0092-0092-0001', '0092-0092-0002'])
  void choose(section!)
  await opened('sectionWorkScanAL')
  broadcast('scanned', SECOND)
  await vi.waitFor(() => expect(told()).toBe('Invalid Aisle Location'))
  expect(screens.front?.state).toBe('sectionWorkScanAL')
  // Leading zeros don't matter: 0040001 is the label 40001.
  broadcast('scanned', `00${FIRST}`)
  await opened('sectionWorkCheckMod')
  // One request proves that the wrong label didn't begin an audit.
  expect(backEnd.sent('beginSectionAudit')).toHaveLength(1)

  // Both modulars belong to the same plan, so it is loaded once.
  await tap('Label Missing?')
  await reads('0092-0002-0001')
  expect(backEnd.sent('getProductsInLocation')).toHaveLength(1)
  await screens.back()
  await tap('Back')
  await reads('Step 1 of 4')
  await tap('Back')
  await reads('Select or Scan Section')
})

test('a modular without a location gets the section whose label is scanned', async () => {
  const { choose, sections } = await openSections()
  void choose(sections.answer!.at(-1)!)
  await reads('No Location')
  // The modular is assigned before the audit begins, so this failure leaves it assigned. The
  // second scan must only begin the audit.
  backEnd.spoilNext({ status: 500 }, 'beginSectionAudit')
  broadcast('scanned', FIRST)
  expect(await answer('OK')).toBe('Error')
  broadcast('scanned', FIRST)
  await opened('sectionWorkCheckMod')
  const [assignment, ...more] = backEnd.sent('ALAssignModularToSection')
  expect(assignment!.body).toContain('492100001')
  expect(more).toEqual([])
  await tap('Back')
  await reads(/A92-1.*Step 1 of 4/)
})

test('a modular that was just assigned is not assigned again if the section’s name fails to load', async () => {
  const { choose, sections } = await openSections()
  void choose(sections.answer!.at(-1)!)
  await opened('sectionWorkScanAL')
  // The assignment has succeeded by the time this request fails.
  backEnd.spoilNext({ status: 500 }, 'ALValidateZoneAisleSectionByID')
  broadcast('scanned', FIRST)
  await answer('OK')
  // Any section's label would do for a modular without a location. This one is refused because the
  // modular now belongs to the first section.
  broadcast('scanned', SECOND)
  await vi.waitFor(() => expect(told()).toBe('Invalid Aisle Location'))
  await reads(/A92-1.*Step 1 of 4/)
  broadcast('scanned', FIRST)
  await opened('sectionWorkCheckMod')
  expect(backEnd.sent('ALAssignModularToSection')).toHaveLength(1)
})

test('a step opens for the scanned section, whatever screens lie behind it', async () => {
  for (const bin of backEnd.store.bins) bin.capReasons = []
  // The first section comes up again after the second, so a step left over from an earlier scan
  // would show the wrong place.
  for (const [label, place] of [
    [FIRST, 'A92-1'],
    [SECOND, 'A92-2'],
    [FIRST, 'A92-1'],
  ] as const) {
    await openDepartments()
    broadcast('scanned', label)
    await reads(new RegExp(`${place}.*Step 2 of 4`))
  }
})

test('missing labels of a modular can be printed after its items were loaded at the second attempt', async () => {
  for (const bin of backEnd.store.bins) bin.capReasons = []
  await openDepartments()
  // Only the first attempt fails. The dialog behind the label button offers another, which must
  // fill the list for printing.
  backEnd.spoilNext({ status: 500 }, 'getProductsInLocation')
  broadcast('scanned', FIRST)
  await reads('An error occurred while getting the list of items in the modular')
  await tap('Label Missing?')
  await answer('Try Again')
  await opened('print-mod-label')
  await reads('0092-0001-0001')
})

test('the departments show while an older report is still being sent', async () => {
  for (const bin of backEnd.store.bins) bin.capReasons = []
  const { country, site } = backEnd.user
  // A report left on the device, which is sent when the departments open.
  fromDevice.set(`sectionAudits/${country}/${site}`, [{ OutDetails: [] }])
  // The request stays unanswered, so the report is still under way while the screen is checked.
  backEnd.spoilNext('silence', 'sectionwork')
  await open('sectionWorkDepts')
  await reads('Dry Goods')
  expect(document.querySelector('.waiting')).toBeNull()
  expect(backEnd.sent('sectionwork')).toHaveLength(1)
})

test('a location’s label is printed by its names, and the modular still has no location', async () => {
  const { choose, sections } = await openSections()
  void choose(sections.answer!.at(-1)!)
  await opened('sectionWorkScanAL')
  await tap('Label Missing?')
  await reads('0092-0921-0001')
  const enter = async (...names: string[]) => {
    // Fills the fields from the first one on and leaves the rest alone, so a single name corrects
    // just the zone.
    const fields = document.querySelectorAll<HTMLInputElement>('.dialog input')
    for (const [place, name] of names.entries()) await edit(fields[place]!, name, 0, 9)
  }
  await enter('x', '12', '1')
  await answer('PRINT LABEL')
  await reads('Scan a printer to link it')
  // A section’s label is no printer.
  scanner.scanReceived(FIRST, 'LABEL-TYPE-CODE128')
  expect($printerSetup.getCurrentSettings().printer).toBe('')
  scanner.scanReceived('00A0F8123456', 'LABEL-TYPE-CODE128')
  await reads('Invalid Zone')
  await enter('a')
  await answer('PRINT LABEL')
  await vi.waitFor(() => expect(backEnd.sent('printLabelsForLocation')).toHaveLength(1))
  // The zone typed as a small letter is sent as a capital, and 12 and 1 are still there from the
  // first entry.
  expect(backEnd.sent('printLabelsForLocation')[0]!.body).toMatch(/A<.*12<.*1<.*00A0F8123456/)
  await reads('No Location')
})

test.each([
  ['427', refusal(427), 'New Modular', 'Monday, January 11'],
  ['428', refusal(428), 'New Modular', 'A new modular has dropped for this section.'],
  ['another code', refusal(500), 'Error', 'Unable to create Section Work Audit'],
])('an audit that is refused with %s does not begin', async (_, reply, title, reason) => {
  // Only `Date` is faked, so timeouts keep running. 4 January 2027 is a Monday, and the message
  // for code 427 names the Monday after it.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 4, 12) })
  await openDepartments()
  backEnd.spoilNext(reply, 'beginSectionAudit')
  broadcast('scanned', FIRST)
  await reads(reason)
  expect(await answer('OK')).toBe(title)
  expect(screens.front?.state).toBe('sectionWorkDepts')
})

test('bins with items for a department or a section must be capped first', async () => {
  const [bin] = backEnd.store.bins
  for (const other of backEnd.store.bins) other.capReasons = []
  // This is the only bin left with a reason, so it alone causes the detours below.
  bin!.capReasons = [4]
  const { depts, choose } = await openDepartments()
  void choose(depts.find(({ nbr }) => nbr === '92')!)
  await opened('backroomToolSwBins', { deptNbr: '92', backState: 'sectionWork' })
  await reads('001/001/001')
  await tap('Back')
  await opened('sectionWorkDepts')
  broadcast('scanned', FIRST)
  // The label 40001 stands for A92-1, which arrives here split into zone, aisle and section. A
  // chosen department is passed by its number instead.
  await opened('backroomToolSwBins', { zone: 'A', aisle: '92', section: '1' })
  await reads('001/001/001')
  await tap('Back')

  // Not every reason holds up the work: with 9 in place of 4, the same scan goes straight to the
  // section.
  bin!.capReasons = [9]
  await opened('sectionWorkDepts')
  broadcast('scanned', FIRST)
  await opened('sectionWorkCheckMod')
  await tap('Back')
  await opened('sectionWorkDepts')
})

test.each([
  'sectionWorkScanAL',
  'sectionWorkCheckMod',
  'sectionWorkTopStock',
  'sectionWorkStockShelf',
  'sectionWorkItemsNotfit',
  'sectionWorkReturnOverstock',
  'sectionWorkScanOuts',
  'sectionWorkOutsNotScanned',
] as const)('a link to %s, which needs a section, leads to the departments', async (step) => {
  // The parameters are empty, as with a link, so there is no `work` to go on with.
  await $stateLoader.go(step, {}, { startsTask: true })
  expect(screens.front!.state).toBe('sectionWorkDepts')
  await reads('Dry Goods')
})

test('no message shows if the associate cancels the start of a section', async () => {
  await openDepartments()
  backEnd.spoilNext('silence', 'beginSectionAudit')
  broadcast('scanned', FIRST)
  // There is nothing to cancel until the request has been sent.
  await vi.waitFor(() => expect(backEnd.sent('beginSectionAudit')).toHaveLength(1))
  cancelPendingServiceCalls(true)
  // Once the overlay is gone the cancelled start is over, and only then does the absence of a
  // message prove anything.
  await vi.waitFor(() => expect(document.querySelector('.overlays .shade')).toBeNull())
  expect(textInSight()).not.toContain('Unable')
})

test('an event names the section that was started, even if its modular has no plan', async () => {
  // Department 7, category 12 and section 3 must become 0007-0012-0003 in the event, and the
  // lacking plan a 0.
  const modlrCatg = { modlrCatgNbr: '12', modlrCatgName: 'TEA', modlrSection: { modlrSecNbr: '3' } }
  const modlrDept = { modlrDeptNbr: '7', modlrDeptName: 'GROCERY', modlrCatg }
  const sectionAudit = { auditStartTime: '1', salesFloorLocations: { modlrDept } }
  backEnd.spoilNext(
    soapReply({ beginSectionAuditResponse: { sectionAuditList: { sectionAudit } } }),
    'beginSectionAudit',
  )
  await openDepartments()
  broadcast('scanned', FIRST)
  await opened('sectionWorkCheckMod')
  // Reads the requests afresh on each call, because events keep arriving while the test waits.
  const heard = () => backEnd.sent('kv.oru.sectionwork.data').map((request) => readEvent(request).event)
  const actions = () => heard().map(({ data }) => data[0].actionPerformed.action)
  await vi.waitFor(() => expect(actions()).toContain('SECTION_WORK_STARTED'))
  const started = heard()[actions().indexOf('SECTION_WORK_STARTED')]
  expect(started).toMatchObject({
    contextData: { screenState: 'sectionWorkDepts', componentVersion: '2.2.4' },
    data: [
      {
        aisleLocation: 'A92-1',
        modulars: [{ modCatSec: '0007-0012-0003', modPlanId: 0 }],
        modDeptNumbers: [7],
        isImpromptuAudit: true,
      },
    ],
  })

  // Opens and leaves the label screen twice. If a listener were added on each visit, the one print
  // below would be logged twice.
  for (const _ of ['first', 'second']) {
    await tap('Label Missing?')
    await opened('print-mod-label')
    await screens.back()
  }
  // A failed print is logged as `PRINT_LABEL` too.
  bus.broadcast('PRINT_FAILED', { item: { itemNbr: '123' } } as PrintResultMessage)
  await vi.waitFor(() => expect(actions()).toContain('PRINT_LABEL'))
  const prints = () => actions().filter((action) => action === 'PRINT_LABEL')
  expect(prints()).toHaveLength(1)

  const departments = await openDepartments()
  // The section has been left by now, so this print must not be logged as part of its work.
  bus.broadcast('PRINT_LABEL_CLICKED', { item: { upc: '1', itemNbr: '123' } })
  departments.filter()
  await opened('deptsFilter')
  await tap('Set Filter')
  await opened('sectionWorkDepts')
  // The filter of another list has changed.
  bus.broadcast('SET_FILTER', { filteredDepts: ['1'] })
  broadcast('scanned', FIRST)
  // An event that is not sent can't be waited for. This scan's last event marks the point by which
  // an unwanted one would have arrived.
  await vi.waitFor(() => expect(actions().slice(-1)).toEqual(['LOG_GET_PRODUCTS_IN_LOCATION']))
  expect(prints()).toHaveLength(1)
  expect(actions().filter((action) => action === 'SET_FILTER')).toHaveLength(1)
})

test('no events are sent if the store doesn’t take part', async () => {
  await enterStore({ features: ['@UA-CLOUD-EVENTS'] })
  await openDepartments()
  broadcast('scanned', FIRST)
  await opened('sectionWorkCheckMod')
  // By now the step is fully shown, so its events would have been sent.
  await reads('Step 2 of 4')
  expect(backEnd.sent('kv.oru.sectionwork.data')).toEqual([])
})

test('the back keys lead to the sales-floor tool, wherever section work was opened', async () => {
  await openDepartments()
  // Opened like this, the header offers no way back, so the device's key is used. The second time
  // the screen is opened from the tool, and Back can be tapped.
  expect(document.querySelector('header [aria-label=Back]')).toBeNull()
  screens.pressBack()
  await opened('main-sales-floor-tool')
  expect(screens.behind?.state).toBe('landingPage')
  await openDepartments()
  await tap('Back')
  await opened('main-sales-floor-tool')
  // The landing page lies directly behind, so the tool wasn't stacked on top of itself.
  expect(screens.behind?.state).toBe('landingPage')
})
