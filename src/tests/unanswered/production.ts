/*
 * Orders dinner rolls and breaks out bagels, loses the reply, and repeats the order. The repeat
 * must first tell how much is recorded already, so the quantity in the store doesn't grow. `order`
 * and `breakout` hold the shared steps, and the cases add what happens next and the expected end.
 */
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { enter } from '../test-steps'
import type { Unanswered } from './unanswered'

/**
 * Returns the list held by the store and not a copy, so a colleague's change to it takes effect.
 */
const rolls = () =>
  backEnd.store.freshAreas
    .flatMap(({ sellUpcList }) => sellUpcList)
    .find(({ fpsSellProductDesc }) => fpsSellProductDesc.startsWith('Dinner Rolls'))!.shiftList
const bagels = () => backEnd.store.breakoutProducts[0]!

const order = {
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
  hint: /4 Dinner Rolls.*Check before you do it again: Fresh Production/,
  // The highest quantity of the shifts, so the case needn't know which shift got the order.
  has: () => Math.max(...rolls().map(({ todayActualProductionQty }) => todayActualProductionQty)),
} as const

const breakout = {
  async send() {
    await open('fresh-production-item-list-production')
    await reads('Enter Qty')
    await enter('2')
    await tap('PRODUCE ORDERS')
  },
  screen: 'fresh-production-item-list-production',
  operation: '/6/2',
  hint: /2 Bagels.*Check before you do it again: Fresh Production/,
  has: () => bagels().todayBreakoutActualQty,
} as const

export default [
  {
    job: 'Fresh production: PRODUCE ORDER, PRODUCE ORDER',
    ...order,
    // The question is left open, so the quantity stays at 4 and not 8.
    goOn: () => tap('PRODUCE ORDER'),
    reads: 'Recorded already: 4. Record another 4?',
    is: 4,
  },
  {
    job: 'Fresh production: PRODUCE ORDER, a colleague orders 3, too, PRODUCE ORDER',
    ...order,
    // Adds 3 to each shift, so the one with the 4 rolls reaches 7.
    colleague: () => rolls().forEach((shift) => (shift.todayActualProductionQty += 3)),
    async goOn() {
      await tap('PRODUCE ORDER')
      // The question gives three figures: 0 before the order, 4 expected after it, 7 found. The
      // answer leaves the 7, and the next question names just the associate's own 4.
      await reads('it was 0 and should be 4 with your change, but it is 7 now')
      await answer('It is recorded')
    },
    reads: 'Recorded already: 4. Record another 4?',
    is: 7,
  },
  {
    job: 'Bakery breakout: PRODUCE ORDERS, PRODUCE ORDERS',
    ...breakout,
    goOn: () => tap('PRODUCE ORDERS'),
    reads: 'Recorded already: 2. Record another 2?',
    is: 2,
  },
] satisfies Unanswered[]
