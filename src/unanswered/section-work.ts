/*
 * Closes a section and gives a modular its place. The first two rows share their whole course and
 * differ only in the request whose reply is lost, the closing itself or its report; either way one
 * report request and one get must remain.
 */
import { expect, vi } from 'vitest'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { placesOf } from '../../simulator/store/modulars'
import { backEnd, open, opened, reads, tap, told } from '../test-kit'
import { OATS, scan } from '../test-steps'
import type { Unanswered } from './unanswered'

/** With oats to get. */
async function closeSection() {
  await open('sectionWorkDepts')
  await scan('40001')
  await reads('Check Modular Integrity')
  await tap('DONE')
  await tap('TOPSTOCK HAS NO ITEMS')
  await reads('NO OUTS TO SCAN')
  await scan(OATS)
  await reads('Picks were created')
  await tap('FINALIZE THIS SECTION')
}

const section = {
  before() {
    $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
    localStorage.clear()
    // Emptied so that the one get counted at the end comes from this closing.
    backEnd.store.gets = []
    for (const bin of backEnd.store.bins) bin.capReasons = []
  },
  send: closeSection,
  screen: 'sectionWorkScanOuts',
  isAwaited: true,
  reads: /Dry Goods\s*\d+\s*1/,
  // The report requests come first, then the gets. A report sent again would make the first number
  // 2.
  has: () => [backEnd.sent('sectionwork').length, backEnd.store.gets.length],
  is: [1, 1],
} satisfies Partial<Unanswered>

export default [
  { job: 'Section Work: a section is closed', operation: 'finalizeSectionAudit', ...section },
  { job: 'Section Work: its report', operation: 'sectionwork', ...section },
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
    // The second label must be turned down with this message and must not go out as another
    // assignment.
    async goOn() {
      await scan('40002')
      await vi.waitFor(() => expect(told()).toBe('Invalid Aisle Location'))
    },
    reads: /A92-1.*Step 1 of 4/,
    // Lists the places of the plan, so a second label, or the same one twice, would show.
    has: () =>
      backEnd.store.modulars
        .filter(({ planId }) => planId === '4921')
        .flatMap((modular) => placesOf(backEnd.store, modular).map(({ id }) => id)),
    is: ['40001'],
  },
] satisfies Unanswered[]
