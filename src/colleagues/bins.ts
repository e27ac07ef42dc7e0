/*
 * Plays three runs in which a colleague picks oats from the bin that the associate has open. The
 * bin starts with 24 oats, 5 of them to pick. The colleague's change goes straight into the store,
 * after the screen was read and before the associate's step is sent.
 */
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { OATS, enter, heldOats, scan } from '../test-steps'
import type { Colleagues } from './colleagues'

const bin = (place = 0) => backEnd.store.bins[place]!

/** The sales floor needs five of the oats in the first bin, and one of what lies beside them. */
async function openPicks() {
  bin().items[0] = { upc: OATS, quantity: 24, pickQuantity: 5 }
  bin().items[1]!.pickQuantity = 1
  await open('pickingDepts')
  await scan('B001001001')
  await opened('pickingMainKorvo')
  await reads('Rolled Oats')
}

/**
 * Returns the step rather than doing it, since the numbers may change only after the screen was
 * prepared. Stock and open picks fall together: 3 picked leaves 21 and 2.
 */
const colleaguePicks = (quantity: number) => () => {
  bin().items[0]!.quantity -= quantity
  bin().items[0]!.pickQuantity -= quantity
}

export default [
  {
    job: 'Picks of a bin: a colleague picks 3 of 5, the associate is offered 2',
    prepare: openPicks,
    colleague: colleaguePicks(3),
    send: () => scan(OATS),
    reads: 'Rolled Oats Wholegrain: Picks 2',
    // The 2 still open are picked: 24 - 3 - 2 = 19.
    async goOn() {
      await answer('OK')
      await scan(OATS)
      await answer('Pick')
    },
    has: heldOats,
    is: [19, undefined, undefined],
  },
  {
    job: 'Picks of a bin: a colleague has picked all while the associate was asked how many',
    async prepare() {
      await openPicks()
      await scan(OATS)
      await enter('5', '.dialog')
    },
    colleague: colleaguePicks(5),
    send: () => answer('Pick'),
    reads: 'Rolled Oats Wholegrain: Picks 0',
    goOn: () => answer('OK'),
    // 24 - 5 = 19, so the associate's 5 aren't taken off again. The one entry left on the screen
    // is the neighbour, whose pick is still open.
    has: () => [heldOats()[0], document.querySelectorAll('.bin-item').length],
    is: [19, 1],
  },
  {
    job: 'Picks of a bin: "Not in Bin" is tapped after a colleague has picked the item',
    async prepare() {
      await openPicks()
      await tap('More', document.querySelector('.bin-item')!)
    },
    colleague: colleaguePicks(5),
    send: () => tap('Not in Bin'),
    reads: 'Rolled Oats Wholegrain: Picks 0',
    has: heldOats,
    is: [19, undefined, undefined],
  },
] satisfies Colleagues[]
