/*
 * Moves, counts, picks and stocks goods in bins while the store records the change and its reply
 * is lost. Afterwards goOn repeats or alters the step, and the lost operation must not go out
 * again. Most rows compare the oats in three bins, which shows the bin that changed as well as
 * those that must stay as they were.
 */
import { expect, vi } from 'vitest'
import { screens } from '@/core/screens/screens'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { OATS, enter, heldOats, itemNamed, oats, putOats, scan, startBinning } from '../test-steps'
import type { Unanswered } from './unanswered'

async function moveToFirstBin() {
  await startBinning()
  await tap('Move Item')
  await opened('moveItemBinList')
  await scan('B001001001')
}

export default [
  {
    job: 'Binning: Move Item, back, Finalize',
    // The first bin starts with 4 and ends with 16, so the move brings 12.
    before: () => putOats(4, 0),
    send: moveToFirstBin,
    screen: 'moveItemBinList',
    operation: 'binItem',
    // Finalizing after the move must lead to the question about the 16, and the OK must not send
    // binItem again.
    async goOn() {
      await screens.back()
      await tap('Finalize')
      await reads('Bin 001/001/001 holds 16 of this item already')
      await answer('OK')
    },
    reads: 'Scan/Enter Bin #',
    has: heldOats,
    is: [16, undefined, undefined],
  },
  {
    job: 'Binning: Move Item, another bin is scanned',
    // The second bin starts with 4 too and must keep them, so the later scan of its label may not
    // move anything there.
    before: () => putOats(4, 0, 1),
    send: moveToFirstBin,
    screen: 'moveItemBinList',
    operation: 'binItem',
    goOn: () => scan('B001001002'),
    reads: 'Bin 001/001/001 holds 16 of this item already',
    has: heldOats,
    is: [16, 4, undefined],
  },
  {
    job: 'Binning: Finalize, a smaller count, Finalize',
    before() {
      putOats(4, 0)
      oats().shelfCapacityQty = 0
    },
    async send() {
      await startBinning()
      await enter('36', '.quantity')
      await tap('Finalize')
    },
    screen: 'binningMain',
    operation: 'binItem',
    // A count of 24 does not replace the 36 recorded already: the app points to CAP, and the bin
    // stays at 36.
    async goOn() {
      await enter('24', '.quantity')
      await tap('Finalize')
    },
    reads: 'Bin 001/001/003 holds 36 of this item already. CAP the bin to correct that.',
    has: heldOats,
    is: [4, undefined, 36],
  },
  {
    job: 'Bin audit: Pick Item, Finalize',
    // The third bin starts with 24, and the 6 picked leave 18.
    before: () => putOats(24, 2),
    async send() {
      await open('auditingDepts')
      await scan('B001001003')
      await opened('auditingMain')
      await scan(OATS)
      await enter('24', '.quantity')
      await tap('Pick Item')
      await enter('6', '.dialog')
      await answer('Pick')
    },
    screen: 'auditingMain',
    operation: 'workUserPick',
    // Nobody knows what is left, so it is to be counted anew.
    goOn: () => tap('Finalize'),
    reads: 'Please enter a quantity greater than zero',
    has: heldOats,
    is: [undefined, undefined, 18],
  },
  {
    job: 'Fresh truck: Stock, the case is scanned again',
    // The shelf has room for 5 of a case of 12, so the first case leaves 7 over.
    before() {
      $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
      Object.assign(itemNamed('Butter Salted'), {
        casePackQty: 12,
        onHandQty: itemNamed('Butter Salted').shelfCapacityQty - 5,
      })
    },
    async send() {
      await open('backroomToolStart')
      await scan(itemNamed('Butter Salted').upc)
      await answer('OK')
    },
    screen: 'backroomFreshMain',
    operation: 'stockNewFreight',
    async goOn() {
      await reads('Total Count (ea)7Finish')
      // The same case: its rest is listed already. The next one is another.
      for (const scans of [3, 4]) {
        await scan(itemNamed('Butter Salted').upc)
        // The count includes the requests sent before this loop. Waiting for each one keeps the
        // two scans apart.
        await vi.waitFor(() => expect(backEnd.sent('processNewFreight')).toHaveLength(scans))
      }
    },
    reads: 'Total Count (ea)19Finish',
    // Zero means exactly full: the 5 that fitted were added once, and the later scans added
    // nothing.
    has: () => itemNamed('Butter Salted').onHandQty - itemNamed('Butter Salted').shelfCapacityQty,
    is: 0,
  },
] satisfies Unanswered[]
