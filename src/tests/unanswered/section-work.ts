/*
 * Walks through Section Work, from the scan of a section over its top stock and outs to the items
 * to get, and loses the reply to one request on the way. The helpers build on each other:
 * `startTopStock` leads to the top stock, and `scanOut` goes on from there to one scanned out.
 * `section` and `get` bundle a start state with what several cases share. The start state must be
 * set before the screens open.
 */
import { expect, vi } from 'vitest'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { placesOf } from '../../../simulator/store/modulars'
import { answer, backEnd, open, opened, reads, tap, told } from '../test-kit'
import { OATS, itemNamed, oats, putOats, scan } from '../test-steps'
import type { Unanswered } from './unanswered'

function before() {
  $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
  // No items to get remain from the sample data, so one found at the end was added by the section
  // under test.
  backEnd.store.gets = []
  for (const bin of backEnd.store.bins) bin.capReasons = []
}

/**
 * Stops where the button for an empty top stock is shown but doesn't tap it, so that a case can
 * scan an item there instead.
 */
async function startTopStock() {
  await open('sectionWorkDepts')
  await scan('40001')
  await reads('Check Modular Integrity')
  await tap('DONE')
  await reads('TOPSTOCK HAS NO ITEMS')
}

/** Works a section up to the scan of the oats, which are missing on their shelf. */
async function scanOut() {
  await startTopStock()
  await tap('TOPSTOCK HAS NO ITEMS')
  await reads('NO OUTS TO SCAN')
  await scan(OATS)
  // Waits until the out is counted, because the report is expected to contain exactly one.
  await reads(/1\s*Items Scanned/)
}

const section = {
  before,
  async send() {
    await scanOut()
    await tap('FINALIZE THIS SECTION')
  },
  screen: 'sectionWorkScanOuts',
  isAwaited: true,
  reads: /Dry Goods\s*\d+\s*1/,
  // One report was sent and one item to get was created from it. A report sent twice would give 2
  // as the first number.
  has: () => [backEnd.sent('sectionwork').length, backEnd.store.gets.length],
  is: [1, 1],
} satisfies Partial<Unanswered>

/** Opens the list of items to get. Only the first bin holds the oats. */
async function openGets() {
  await open('sectionWorkDepts')
  await open('sectionWorkCatg', { deptNbrs: '92' })
  await tap(/^GET/)
  await reads('001/001/001')
}

const get = {
  before() {
    // Calls the function at the top of the module. A method written this way isn't in scope under
    // its own name, so this is no recursion.
    before()
    putOats(4, 0)
    // The single item to get points to the oats, which `putOats` has just placed in a bin.
    backEnd.store.gets = [{ auditId: 1, department: '92', itemNbr: oats().itemNbr, taskType: 'BR' }]
  },
  screen: 'sectionWorkCatg',
} satisfies Partial<Unanswered>

const rice = () => itemNamed('Basmati Rice')

/**
 * Tries again until the waiting sign has left the page, and fails if it stays too long.
 */
const hasStopped = () => vi.waitFor(() => expect(document.querySelector('.waiting')).toBeNull())

export default [
  { job: 'Section Work: a section is closed', operation: 'finalizeSectionAudit', ...section },
  { job: 'Section Work: its report', operation: 'sectionwork', ...section },
  {
    job: 'Section Work: its report, with an item of another department',
    operation: 'sectionwork',
    ...section,
    // Adds to the shared preparation: another accounting department and a reversed order of the
    // places on the floor. The report must then list the out under Frozen, not Dry Goods.
    before() {
      before()
      oats().acctDeptNbr = '5'
      oats().salesFloor.reverse()
    },
    reads: /Frozen\s*\d+\s*1/,
    /** The device keeps no report that still has to be sent. */
    has: () => [backEnd.store.gets.length, localStorage.getItem('ORU_Mobile.sectionAudits/US/1234')],
    is: [1, '[]'],
  },
  {
    job: 'Section Work: its top stock',
    before,
    async send() {
      await startTopStock()
      await scan(rice().upc)
      // The scan must be confirmed before the top stock is closed, or the rice might not be part
      // of the assignment.
      await vi.waitFor(() => expect(told()).toBe('Item scanned'))
      await tap('ALL TOPSTOCK SCANNED')
    },
    screen: 'sectionWorkTopStock',
    operation: 'ALAssignUPCToSection',
    isAwaited: true,
    hint: 'A92-1: this may have been recorded. It does no harm to do it again.',
    goOn: () => answer('Continue').then(() => {}),
    reads: 'Step 4 of 4',
    has: () => rice().salesFloor.some(({ relationshipType }) => relationshipType === '7'),
    is: true,
  },
  {
    job: 'Section Work: the label of an out',
    before() {
      before()
      // With nothing in the back room, the oats are a true out. The label is requested by the scan
      // itself, so `scanOut` serves as `send`.
      Object.assign(oats(), { backroomQty: 0, isOnFeature: true })
    },
    send: scanOut,
    screen: 'sectionWorkScanOuts',
    operation: 'printLabel',
    isAwaited: true,
    reads: 'Out of Stock Label 123456: this may have been recorded. Check before you do it again: Printer',
    has: () => backEnd.sent('printLabel').length,
    is: 1,
  },
  {
    job: 'Section Work: an item to get is picked, and its bin is empty',
    ...get,
    async send() {
      await openGets()
      await tap('001/001/001')
      await answer('PICK')
    },
    operation: 'workUserPick',
    async goOn() {
      // A scan during the wait could get lost, so the screen must be ready first.
      await hasStopped()
      await scan(OATS)
    },
    reads: /On Your Cart.*Item Scanned/,
    // Gives 0 both when the item has left the bin and when it is still listed with none. The bin
    // held 4.
    has: () => backEnd.store.bins[0]!.items.find(({ upc }) => upc === OATS)?.quantity ?? 0,
    is: 0,
  },
  {
    job: "Section Work: Can't Find?",
    ...get,
    async send() {
      await openGets()
      await tap("CAN'T FIND?")
    },
    operation: 'hunt',
    hint: 'Rolled Oats Wholegrain: this may have been recorded. It does no harm to do it again.',
    reads: 'Select or Scan Section',
    // Compares the whole list, as the item was the only one to get.
    has: () => backEnd.store.gets,
    is: [],
  },
  {
    job: 'Section Work: a modular gets a place, another label is scanned',
    async send() {
      await open('sectionWorkDepts')
      await open('sectionWorkCatg', { deptNbrs: '92' })
      await tap(/No Location/)
      await opened('sectionWorkScanAL')
      await scan('40001')
    },
    screen: 'sectionWorkScanAL',
    operation: 'ALAssignModularToSection',
    async goOn() {
      // Label 40002 is turned down, and the modular must keep the place from the first scan
      // although its reply was lost.
      await scan('40002')
      await vi.waitFor(() => expect(told()).toBe('Invalid Aisle Location'))
    },
    reads: /A92-1.*Step 1 of 4/,
    // Collects the places of each modular with this plan, so a second place would show up next to
    // 40001.
    has: () =>
      backEnd.store.modulars
        .filter(({ planId }) => planId === '4921')
        .flatMap((modular) => placesOf(backEnd.store, modular).map(({ id }) => id)),
    is: ['40001'],
  },
] satisfies Unanswered[]
