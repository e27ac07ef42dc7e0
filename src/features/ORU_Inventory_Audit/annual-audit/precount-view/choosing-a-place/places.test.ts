/*
 * Tests the screens on which an associate picks the place of a precount or an audit: the fixture
 * types, the list of locations, and the scan or search of a section. Before each test an associate
 * signs in to a store whose audit is in its initial phase. Tests then change the simulated store
 * directly, spoil or hold single answers, and act by tapping or scanning. Results are read from
 * the screen in front, from the shared `countTask` and from the log of requests. Several tests
 * leave a screen or change the associate while a request is under way, to show that no lock or
 * audit is left behind.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { scanner } from '@/core/device/scanner'
import { waits } from '@/core/overlays/layers'
import { hardwareKey } from '@/core/device/hardware-key'
import { $kvServiceManager } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import {
  addScreen,
  answer,
  backEnd,
  enterStore,
  open,
  opened,
  reads,
  handOverDuring,
  tap,
  told,
  type,
} from '@/tests/test-kit'
import { newPrecount } from '../../../../../../simulator/store/inventory'
import { countTask } from '../../../common/count-task'

/**
 * Finds requests by a part of their URL, so the part must be specific enough not to match other
 * services.
 */
const asked = (part: string) => backEnd.requests.filter(({ url }) => url.includes(part))
const settled = () => vi.waitFor(() => expect(waits).toHaveLength(0))

async function openSettled(...place: Parameters<typeof open>) {
  await open(...place)
  await settled()
}

/** Gives each of these bins a completed precount, so that it can be audited. */
function precountBins(bins = backEnd.store.bins) {
  // Replaces the store's precounts instead of adding to them. The returned objects are the very
  // ones in the store, so a test can still change them afterwards.
  const precounts = bins.map(({ sgln: location }, place) => ({
    ...newPrecount(place),
    fixtureType: 'BIN',
    locationType: 'BR' as const,
    departmentId: '0',
    location,
    status: 'COMPLETED' as const,
  }))
  backEnd.store.inventory.precounts = precounts
  return precounts
}

beforeEach(async () => {
  await enterStore({ audits: [{ id: 'A2', status: 'INITIAL' }] })
  // These tests open the inner screens directly, without the start screen, where the current audit
  // is looked up. Its id is therefore put into the cache by hand.
  appCache().add('invAuditId', 'A2')
})

test('each fixture type shows its number of open tasks; unbinned stock needs the backroom’s location number', async () => {
  await openSettled('annualAuditFixtures', { view: 'count' })
  await reads(/Endcap\s*3/)
  // Makes the first lookup of the location number fail. The second tap must ask again, which shows
  // that the failure was not kept.
  backEnd.spoilNext({ status: 500 })
  await tap('Backroom Unbinned')
  await reads('Unable to get location data')
  await answer('OK')
  await tap('Backroom Unbinned')
  await opened('annualAuditScanItem')
  expect(countTask.get()).toMatchObject({ location: expect.stringMatching(/\.2$/), departmentId: '0' })
  await screens.back()
  await opened('annualAuditFixtures')
  // Unbinned stock is opened and left without a lock being requested or given back.
  expect(asked('/task/lock')).toHaveLength(0)
})

test('unbinned stock is identified by its label', async () => {
  for (const precount of precountBins()) precount.fixtureType = 'UNBINNED'
  await openSettled('annualAuditAisleLoc', { view: 'audit', fixtureType: 'UNBINNED' })
  await reads(/IAF0001\s*Locator ID\s*IAF0002/)
})

test('precounts can be done even if there is nothing to audit', async () => {
  // The summary has null for the audits, and `counts` is a single object rather than a list. The
  // number of precounts must still appear.
  const precountSummary = { totalCount: 2, counts: { name: 'ENDCAP', count: 2 } }
  backEnd.spoilNext({ body: JSON.stringify({ precountDetails: { precountSummary, auditSummary: null } }) })
  await openSettled('annualAuditFixtures', { view: 'count' })
  await reads(/Endcap\s*2/)
})

test('a task that a colleague has taken stays theirs, and the list shows their name', async () => {
  const { location, locationName } = backEnd.store.inventory.precounts.at(-1)!
  await openSettled('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' })
  // The lock is set after the list was loaded, so the row on the screen looks free. The tap is
  // refused, the list is read anew, and the colleague's name comes from that new row.
  backEnd.store.inventory.locks[`COUNT ${location} 1`] = 'tnguyen'
  await tap(`${locationName}92 Dry Goods`)
  await vi.waitFor(() => expect(told()).toBe('This task is currently locked by the user: tnguyen'))
  await reads(/92 Dry Goods\s*tnguyen/)
})

test('a late answer leads nowhere after the associate has left, and their task is given back', async () => {
  const { locationName } = backEnd.store.inventory.precounts.at(-1)!
  const from = screens.front!.state
  // The order matters: the answer is held, the action sends its request, and the associate leaves
  // only once the request is in the log. Leaving sooner could mean that no request was ever sent,
  // and the late answer would not be tested.
  const leaveDuring = async (service: string, act: () => unknown) => {
    const arrive = backEnd.hold(service)
    await act()
    await vi.waitFor(() => expect(asked(service)).toHaveLength(1))
    await screens.back()
    arrive()
    await settled()
  }
  await openSettled('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' })
  await leaveDuring('/task/lock', () => tap(`${locationName}92 Dry Goods`))
  // The lock was granted after the associate had left, so `takeListed` has to put the task back,
  // with one request.
  await vi.waitFor(() => expect(asked('lockStatus=false')).toHaveLength(1))
  await openSettled('annualPrecountScanAisle', { view: 'count', fixtureType: 'ENDCAP' })
  await leaveDuring('/locations', () => scanner.scanReceived('40001', ''))
  // The late location must neither open a screen nor set a task.
  expect([screens.front!.state, countTask.get()]).toEqual([from, undefined])
})

test('a task that is being taken when the next associate signs in is given back', async () => {
  const { locationName } = backEnd.store.inventory.precounts.at(-1)!
  await openSettled('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' })
  // The next associate signs in while the request for the lock is under way. One release must
  // follow, and the store must hold no lock at the end.
  await handOverDuring('lockStatus=true&itemsNotCountedTask=false', () => tap(`${locationName}92 Dry Goods`))
  expect([asked('lockStatus=false').length, backEnd.store.inventory.locks]).toEqual([1, {}])
})

test('if the locations can’t be loaded, OK leads back', async () => {
  const from = screens.front!.state
  backEnd.spoilNext({ status: 500 })
  await open('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' })
  await reads('Unable to get locations')
  await answer('OK')
  await opened(from)
})

test('a section is precounted once', async () => {
  const { sections } = backEnd.store
  const taken = sections.find(({ sgln }) => sgln === backEnd.store.inventory.precounts.at(-1)!.location)!
  // The location number arrives as a string or as a number.
  sections.push({ ...taken, id: '40999', sgln: '614141' })
  // The task names its location as the number 614141 while the section has it as a string, and it
  // comes as a single object instead of a list. The section must still be recognised as taken.
  const task = { type: 'COUNT', location: 614141, fixtureType: 'ENDCAP' }
  const body = JSON.stringify({ inventoryPrepStatusDetail: { precountTaskList: { task } } })
  await openSettled('annualPrecountScanAisle', { view: 'count', fixtureType: 'ENDCAP' })
  backEnd.spoilNext({ body }, '/precount/ENDCAP')
  scanner.scanReceived('40999', '')
  await reads('There is an existing precount assigned in this location')
  await answer('OK')

  await openSettled('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' })
  await tap('Add New Precount')
  await opened('annualPrecountScanAisle')
  // Now the store's own precount occupies the section. As the scan screen was opened from the
  // list, OK must lead back there.
  scanner.scanReceived(taken.id, '')
  await reads('There is an existing precount assigned in this location')
  await answer('OK')
  await opened('annualAuditAisleLoc')
  await settled()
  await tap('Add New Precount')
  await opened('annualPrecountScanAisle')
  // A previous task must not leave anything in the new one.
  countTask.set({ fixtureType: 'TOPSTOCK', taskType: 'AUDIT', departmentId: '13', seqNbr: 1, lock: {} })
  scanner.scanReceived(sections[0]!.id, '')
  await opened('annualAuditScanItem')
  // The comparison covers the whole task, so the department, sequence number or lock of the
  // previous one would make it fail.
  expect(countTask.get()).toEqual({
    fixtureType: 'ENDCAP',
    taskType: 'COUNT',
    locationType: 'SF',
    location: sections[0]!.sgln,
    locationName: expect.any(String),
    locationDisplayStatus: 'alAndModSection',
    isNew: true,
    seen: [],
  })
})

test('places are looked up only with the store’s own location number, which is loaded if it is missing', async () => {
  await openSettled('annualPrecountScanAisle', { fixtureType: 'Endcap' })
  // The store's location number is not loaded yet, so the first scan has to fetch it. When that
  // fails, no place may be looked up. The second scan gets further and finds that the aisle is
  // unknown.
  backEnd.spoilNext({ status: 500 })
  scanner.scanReceived('40001', '')
  await reads('An error occurred while getting location details')
  expect(asked('/nodes/')).toHaveLength(0)
  await answer('OK')
  scanner.scanReceived('99', '')
  await reads('Invalid Aisle Location')
})

test('a precount is assigned to a whole section or to single items, with a note for each place', async () => {
  await openSettled('annualPrecountScanAisle', { fixtureType: 'Endcap' })
  const [section, other] = backEnd.store.sections
  // Looks for the button at each call, because the dialog appears anew for every section.
  const ok = () =>
    [...document.querySelectorAll<HTMLButtonElement>('.dialog button')].find(
      (one) => one.textContent === 'OK',
    )!
  const note = () => document.querySelector<HTMLTextAreaElement>('.dialog textarea')!
  scanner.scanReceived(section!.id, '')
  await reads('What do you want Precounted?')
  // OK stays disabled until a choice is made. The second input stands for single items, which
  // arrives as `Individual`.
  expect(ok().disabled).toBe(true)
  document.querySelectorAll<HTMLInputElement>('.dialog input')[1]!.click()
  note().value = 'The lower shelf only'
  // Setting a value by script fires no event, so the dialog would not notice the note without
  // this.
  note().dispatchEvent(new Event('input'))
  await answer('OK')
  const place = { location: section!.sgln, itemChoice: 'Individual', comments: 'The lower shelf only' }
  await opened('annualPrecountScanItem', { place: expect.objectContaining(place) })

  await screens.back()
  await opened('annualPrecountScanAisle')
  // The name of a location can be typed in lower case.
  await tap('Search')
  const field = await vi.waitFor(
    () => document.querySelector<HTMLInputElement>('#searchTextBox') ?? expect.fail(),
  )
  await type(field, `${other!.zone}${other!.aisle}-${other!.section}`.toLowerCase())
  field.form!.dispatchEvent(new Event('submit'))
  await reads('What do you want Precounted?')
  // The note of the first section must not show up for the second. OK is then answered without
  // choosing again, so the earlier choice has to be still in place.
  expect(note().value).toBe('')
  await answer('OK')
  await opened('annualPrecountScanItem', {
    place: expect.objectContaining({ location: other!.sgln, comments: '' }),
  })
})

test('an action alley is assigned as a whole', async () => {
  await openSettled('annualPrecountScanAisle', { fixtureType: 'ActionAlley' })
  scanner.scanReceived(backEnd.store.sections[0]!.id, '')
  // OK works at once here, with no choice to make, and the place is passed on as an entire
  // section.
  await answer('OK')
  await opened('annualPrecountScanItem', { place: expect.objectContaining({ itemChoice: 'EntireSection' }) })
})

test('bins show their names, and either of their labels opens them, once a printer is linked', async () => {
  addScreen('backroomToolMain', { params: ['binName', 'view'] })
  const [bin] = backEnd.store.bins
  // Makes 21 bins with different location numbers. The first keeps its own number, because `0 ||
  // ''` adds nothing, and the others get 1 to 20 appended.
  const precounts = precountBins(
    Array.from({ length: 21 }, (_, place) => ({ ...bin!, sgln: `${bin!.sgln}${place || ''}` })),
  )
  await openSettled('annualAuditAisleLoc', { view: 'audit', fixtureType: 'BIN' })
  await reads('001/001/001')
  // Counts the locations in each request. At most 10 fit into one, so 21 bins need requests of 10,
  // 10 and 1.
  expect(asked('/nodes/').map(({ url }) => url.split('sgln=').length - 1)).toEqual([10, 10, 1])
  scanner.scanReceived('IAF4711', '')
  await reads('Invalid barcode or this location')
  await answer('OK')
  scanner.scanReceived(precounts[0]!.barcodeId, '')
  expect(await answer('CANCEL')).toBe('Scan a printer to link it')
  // Answers the lookup of this one bin with an empty object. That lookup comes after the printer
  // is linked, so the error appears only then. The printer stays linked, and the next scan opens
  // the bin without asking for one.
  backEnd.spoilNext({ body: '{}' }, precounts[0]!.location)
  scanner.scanReceived(precounts[0]!.barcodeId, '')
  await reads('Scan a printer to link it')
  scanner.scanReceived('AABBCC112233', '')
  await reads('An error occurred while getting location details')
  await answer('OK')
  scanner.scanReceived(precounts[0]!.barcodeId, '')
  await opened('backroomToolMain', { binName: '001/001/001', view: 'AUDIT' })
})

/**
 * Sets up what an associate leaves behind after auditing a bin: the task without its items, and
 * the cached entry of the finished bin. Opening the list of bins then starts the comparison.
 */
function auditBin() {
  const { items: _items, ...task } = precountBins()[0]!
  countTask.set({ ...task, taskType: 'AUDIT' })
  appCache().add('binFinalizeObject', { mode: 'AUDIT', barCode: 'IAF1' })
  return task
}

test('the comparison of an audited bin can’t be cancelled, because its audit would be lost', async () => {
  auditBin()
  // Leaves the comparison without an answer, so that it is still under way when the test tries to
  // cancel it.
  backEnd.spoilNext('silence')
  await open('annualAuditAisleLoc', { view: 'audit', fixtureType: 'BIN' })
  await vi.waitFor(() => expect(asked('/mismatch/')).toHaveLength(1))
  expect(waits[0]!.props).not.toHaveProperty('onCancel')
  hardwareKey.keyPressed('back')
  // The back key must have no effect, but this call does cancel the request. `mismatchOf` then
  // compares again instead of resetting the audit, hence two comparisons and no reset.
  $kvServiceManager.cancelAllRequests()
  await reads('001/001/001')
  expect([asked('/mismatch/'), asked('/taskreset/')].map(({ length }) => length)).toEqual([2, 0])
})

test('an audited bin that differs from its precount can be audited again when the next associate signs in', async () => {
  auditBin()
  // The precount says 2 and the audit 1, so the two differ and the audit must not stand.
  const item = { upc: '01234567890', quantity: 2, audited: 1 }
  backEnd.store.inventory.precounts[0]!.items = [item]
  await handOverDuring('?fixtureType=BIN&seqNbr=1', () =>
    open('annualAuditAisleLoc', { view: 'audit', fixtureType: 'BIN' }),
  )
  // `item` is the object in the store, so the reset shows on it directly: the audited quantity is
  // gone.
  expect(item.audited).toBeUndefined()
})

// The last column is the number of resets. An empty comparison has no mismatches, so the audit
// stands. A failed one shows a popup, and the audit is taken back once.
test.each([
  ['agrees with its precount', { body: '{}' }, 'There are no count mismatches for this task', 0],
  ['cannot be compared', { status: 500 }, 'Audit task reset successfully', 1],
])('an audited bin that %s goes back to the list', async (_, comparison, message, resets) => {
  const task = auditBin()
  backEnd.spoilNext(comparison)
  await open('annualAuditAisleLoc', { view: 'audit', fixtureType: 'BIN' })
  // The reset waits until the popup about the failure is answered. Without OK, its message would
  // never come.
  if (resets) await answer('OK')
  await vi.waitFor(() => expect(told()).toBe(message))
  await reads('001/001/001')
  // With an empty list expected, a single reset would fail the test. Otherwise the reset must name
  // the bin's location and sequence number 1.
  expect(asked('/taskreset/').map(({ body }) => JSON.parse(body).task)).toMatchObject(
    resets ? [{ location: task.location, seqNbr: 1 }] : [],
  )
})
