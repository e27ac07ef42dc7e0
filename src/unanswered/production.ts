/*
 * Records 4 dinner rolls, loses the reply and taps PRODUCE ORDER again, which must bring up a
 * question and not a second request.
 */
import { backEnd, open, opened, tap } from '../test-kit'
import { enter } from '../test-steps'
import type { Unanswered } from './unanswered'

const rolls = () =>
  backEnd.store.freshAreas
    .flatMap(({ sellUpcList }) => sellUpcList)
    .find(({ fpsSellProductDesc }) => fpsSellProductDesc.startsWith('Dinner Rolls'))!.shiftList

export default [
  {
    job: 'Fresh production: PRODUCE ORDER, PRODUCE ORDER',
    async send() {
      await open('fresh-production-department-selection')
      await tap('Bakery')
      await tap(/Dinner Rolls/)
      await opened('fresh-production-item-production')
      await enter('4')
      await tap('PRODUCE ORDER')
    },
    screen: 'fresh-production-item-production',
    operation: 'order/',
    goOn: () => tap('PRODUCE ORDER'),
    reads: 'Recorded already: 4. Record another 4?',
    // The highest shift is read, so the row need not know which shift took the 4.
    has: () => Math.max(...rolls().map(({ todayActualProductionQty }) => todayActualProductionQty)),
    is: 4,
  },
] satisfies Unanswered[]
