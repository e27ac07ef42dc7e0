/*
 * Runs the start screen of the annual inventory against a simulated back end and checks where a
 * scanned label, a missing inventory and the task menu lead. Most tests call `start` first, which
 * signs in with an audit in the given phase and waits until the screen has settled. They then
 * queue answers with `say`, in the order in which the screen will ask, feed in a label with
 * `scan`, and wait for a message or for the next screen. An answer must be queued after the screen
 * has settled and before the scan, or another request could take it.
 */
import { expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { scanner } from '@/core/device/scanner'
import { waits } from '@/core/overlays/layers'
import { screens } from '@/core/screens/screens'
import { answer, backEnd, enterStore, open, opened, reads, told } from '@/tests/test-kit'
import { countTask } from '../../common/count-task'
import { taskMenu } from './task-menu/menu'

const TAG = '00512340072'
const PRECOUNT = 'IAF0001'
const noRecounts = (label: string) => `No Recounts found for label: ${label}`

/** Opens the start screen in this phase of the inventory. */
async function start(status: string, changes: object = {}) {
  await enterStore({ audits: [{ id: 'A2', status }], ...changes })
  await open('startAnnualAudit')
  // The screen looks up the locations without waiting for them, so this waits until the result is
  // in the cache. A lookup still under way could otherwise take the answer that a test queues
  // next.
  await vi.waitFor(() => expect(appCache().has('SFBRSGLN')).toBe(true))
  await vi.waitFor(() => expect(waits).toHaveLength(0))
  // Forgets the requests of the opening, so that a test can claim that a scan sent none.
  backEnd.requests.length = 0
}

const scan = (label: string) => scanner.scanReceived(label, '')
/**
 * `JSON.stringify(undefined)` gives undefined, not a string, so a call without a body sends an
 * empty one.
 */
const say = (body?: object, status = 200) => backEnd.spoilNext({ status, body: JSON.stringify(body) ?? '' })
const saysThat = (message: unknown) => vi.waitFor(() => expect(told()).toEqual(message))

// Code 206 speaks of precounts even while the inventory is in progress, whereas an answer with no
// code at all follows the phase: recounts for INPROGRESS, precounts for INITIAL. Code 107 is sent
// as a string, so the lookup must not rely on codes being numbers.
test.each([
  ['INPROGRESS', TAG, { code: 101 }, noRecounts(TAG)],
  ['INPROGRESS', TAG, { code: 102 }, 'Tag has not been counted.'],
  ['INPROGRESS', TAG, { code: '107' }, 'Tag has been deleted.'],
  ['INPROGRESS', TAG, { code: 200 }, expect.stringContaining('has triggered for this tag')],
  ['INPROGRESS', PRECOUNT, { code: 200 }, expect.stringContaining('has triggered for this label')],
  ['INPROGRESS', TAG, { code: 202, tasks: { type: 'RECOUNT', status: 'INITIAL' } }, noRecounts(TAG)],
  ['INPROGRESS', TAG, { code: 105 }, noRecounts(TAG)],
  ['INPROGRESS', TAG, { code: 206 }, `No Precounts found for label: ${TAG}`],
  ['INPROGRESS', PRECOUNT, { code: 206 }, `No Precounts found for label: ${PRECOUNT}`],
  ['INPROGRESS', PRECOUNT, { qnty: [{}] }, noRecounts(PRECOUNT)],
  ['INITIAL', PRECOUNT, {}, `No Precounts found for label: ${PRECOUNT}`],
  ['INITIAL', PRECOUNT, { code: 204 }, expect.stringContaining('This Precount has been Deleted')],
])('%s, %s answered with %j', async (phase, label, countTask, message) => {
  await start(phase)
  say({ countTask })
  scan(label)
  await saysThat(message)
})

// The same refusal, 412 with code 001, means "no recounts" in one phase and "no precounts" in the
// other. An empty answer with status 200 counts as nothing found, not as a failure.
test.each([
  ['INPROGRESS', 0, {}, 'An error occurred while getting item details'],
  ['INPROGRESS', 200, undefined, noRecounts(PRECOUNT)],
  ['INPROGRESS', 412, { error: { code: '001' } }, noRecounts(PRECOUNT)],
  ['INITIAL', 412, { error: { code: '001' } }, `No Precounts found for label: ${PRECOUNT}`],
  ['INITIAL', 500, {}, 'Unable to get precount data for this DNI label'],
])('%s, a label refused with %i %j', async (phase, status, body, message) => {
  await start(phase)
  say(body, status)
  scan(PRECOUNT)
  await saysThat(message)
})

// The second label has 12 digits, one more than `TAG`, so a tag's number with an extra digit must
// be refused too.
test.each([
  ['INITIAL', '5072'],
  ['INPROGRESS', '005123400721'],
  ['INPROGRESS', 'shelf'],
])('%s, %s is not a valid label, and no request is sent', async (phase, label) => {
  await start(phase)
  scan(label)
  await saysThat('Invalid Barcode')
  expect(backEnd.requests).toEqual([])
})

test('if the details of a tag are refused or fail to load, a message says why, and the next scan works', async () => {
  await start('INPROGRESS')
  for (const [status, body, said] of [
    [412, { error: { code: '005' } }, /^Recount or Recount Discrepancy is currently in progress/],
    [0, {}, /^An error occurred while getting tag details/],
  ] as const) {
    // Each pass needs three answers in this order: the label's state, the zone of the tag, and the
    // details, which fail. The screen is not opened again between passes, so the scan after the
    // loop shows that a failure leaves nothing blocked.
    say({ countTask: { code: 103 } })
    say({ tagzones: [{ tagId: 5072, zoneName: 'Aisle 92' }] })
    say(body, status)
    scan(TAG)
    await vi.waitFor(() => expect(document.querySelector('.dialog .said')?.textContent).toMatch(said))
    await answer('OK')
  }
  scan(TAG)
  await opened('annualAuditEditDetails')
})

test('a precount’s label shows the task that was released last, in whatever format the task is sent', async () => {
  await start('INPROGRESS')
  const [released] = backEnd.store.inventory.precounts
  const { barcodeId, items: _, ...task } = { ...released!, fixtureType: 'ENDCAP', type: 'RELEASE' }
  // The COUNT is no candidate, and of the two RELEASE tasks the later one in the list wins. That
  // one comes with blanks around its location, a number as its fixture type and blanks after its
  // barcode, yet must be shown as ENDCAP with the trimmed barcode.
  const tasks = [
    { type: 'COUNT', location: '1', barcodeId: 'IAF0007' },
    { type: 'RELEASE', location: '2', barcodeId: 'IAF0008', fixtureType: null },
    { ...task, location: ` ${task.location} `, fixtureType: 2, barcodeId: `${barcodeId}  `, comment: null },
  ]
  say({ countTask: { code: 206, tasks } })
  scan('IAF0009')
  const shown = expect.objectContaining({ barcodeId, fixtureType: 'ENDCAP' })
  await opened('annualAuditEditDetails', { details: expect.objectContaining({ task: shown }) })
})

test('before inventory day, a precount’s label shows its counts, which can be corrected', async () => {
  await start('INITIAL')
  scan(PRECOUNT)
  await opened('annualAuditPrepStatus', { label: expect.objectContaining({ barcode: PRECOUNT }) })
  await reads(/92 Dry Goods.*DNI ID: ...0001/)
})

test('scanning a tag with an open recount locks and opens the recount, unless a colleague has it', async () => {
  await start('INPROGRESS')
  const { locks } = backEnd.store.inventory
  // The simulated store keys a lock by task type, location and sequence number: here the first
  // recount of tag 45, whose label ends in 0045.
  locks['RECOUNT 45 1'] = 'tnguyen'
  scan('00012340045')
  await saysThat('This task is currently locked by the user: tnguyen')
  expect(screens.front?.state).toBe('startAnnualAudit')
  delete locks['RECOUNT 45 1']
  scan('00012340045')
  await opened('annualAuditScanItem', { view: 'recount' })
  // The refused attempt must leave no lock behind, and the successful one exactly one.
  expect(Object.keys(locks)).toEqual(['RECOUNT 45 1'])
  expect(countTask.get()).toMatchObject({ deptDesc: '12 Stationery', zone: 'Checkout 3', location: '45' })
  await reads('Ballpoint Pens')
})

test('without a current inventory, OK leads back', async () => {
  await enterStore({ audits: [{ id: 'A1', status: 'COMPLETED' }] })
  const from = screens.front?.state
  await open('startAnnualAudit')
  await answer('OK')
  await vi.waitFor(() => expect(screens.front?.state).toBe(from))
})

test('the menu shows the number of open precounts and audits', async () => {
  await enterStore({ audits: [{ id: 'A2', status: 'INITIAL' }] })
  const counts = { name: 'BIN', count: 3 }
  const precountDetails = { precountSummary: { totalCount: 3, counts }, auditSummary: { totalCount: 0 } }
  // The second argument ties this answer to the summary request. Without it, the lookup of the
  // audit, which comes first, could use it up.
  backEnd.spoilNext({ body: JSON.stringify({ precountDetails }) }, 'precountSummary')
  await open('startAnnualAudit')
  // Three precounts are open, so a 3 follows the first entry. The audits total 0, so "Reporting"
  // must come right after "Precount Audit", with no number between.
  await reads(/Precount ?3 ?Precount Audit ?Reporting/)
})

test('the tasks of the menu depend on the phase of the inventory and on the associate', async () => {
  const menu = async (status: string, changes: object = {}) => {
    await start(status, changes)
    // Gives one string for each group of the menu, so both the grouping and the order of the
    // entries are compared.
    return taskMenu().map(({ entries }) => entries.map(({ name }) => name).join())
  }
  const associate = { features: [] }
  const manager = { features: ['@UA-INV-AUD-MGR'] }
  const headOffice = { user: { domain: 'HOMEOFFICE' } }
  const otherFlag = { features: ['@UA-BYOD-INV-AUD-MGR'] }
  // A flag with a similar name must not unlock the manager's tasks: its holder sees the same menu
  // as an associate without flags.
  for (const changes of [associate, otherFlag])
    expect(await menu('INITIAL', changes)).toEqual(['countTxt', 'invPrep,reprintLabelTxt'])
  expect(await menu('INITIAL', manager)).toEqual([
    'assignCountTxt,countTxt,auditpreCountTxt',
    'invPrep,reprintLabelTxt',
  ])
  expect(await menu('INPROGRESS', manager)).toEqual([
    'recount,itemsMissedToCount',
    'inventoryStatusTxt,reprintLabelTxt',
  ])
  expect(await menu('INPROGRESS', headOffice)).toEqual([
    'recount,itemsMissedToCount,recountDiscrepancy',
    'counterSummaryTxt,inventoryStatusTxt,reprintLabelTxt',
  ])
})
