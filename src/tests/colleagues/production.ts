/*
 * Holds scenarios in which a colleague records production while an associate is about to send a
 * quantity. Quantities sent are added to those in the store, so sending blindly would count the
 * same goods twice. The notice shows what was produced already, and the associate can then send
 * just the difference.
 */
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { enter } from '../test-steps'
import type { Colleagues } from './colleagues'

const rolls = () =>
  backEnd.store.freshAreas
    .flatMap(({ sellUpcList }) => sellUpcList)
    .find(({ fpsSellProductDesc }) => fpsSellProductDesc.startsWith('Dinner Rolls'))!.shiftList
const bagels = () => backEnd.store.breakoutProducts[0]!

export default [
  {
    job: 'Fresh production: a colleague has produced 4, PRODUCE ORDER',
    async prepare() {
      await open('fresh-production-department-selection')
      await tap('Bakery')
      await tap(/Dinner Rolls/)
      await opened('fresh-production-item-production')
      await enter('4')
    },
    // Sets every shift, so the test does not depend on which one the screen shows.
    colleague: () => rolls().forEach((shift) => (shift.todayActualProductionQty = 4)),
    send: () => tap('PRODUCE ORDER'),
    reads: /Dinner Rolls.*: Produced 4/,
    async goOn() {
      await answer('OK')
      await enter('2')
      await tap('PRODUCE ORDER')
    },
    // The highest shift reveals the sum: 4 from the colleague plus the corrected 2 gives 6, not 8.
    has: () => Math.max(...rolls().map(({ todayActualProductionQty }) => todayActualProductionQty)),
    is: 6,
  },
  {
    job: 'Bakery breakout: a colleague has produced 2, PRODUCE ORDERS',
    async prepare() {
      await open('fresh-production-item-list-production')
      await reads('Enter Qty')
      await enter('2')
    },
    colleague: () => (bagels().todayBreakoutActualQty = 2),
    send: () => tap('PRODUCE ORDERS'),
    reads: 'Bagels: Produced 2',
    // Still 2: the associate's own 2 was held back, as adding it would have given 4.
    has: () => bagels().todayBreakoutActualQty,
    is: 2,
  },
] satisfies Colleagues[]
