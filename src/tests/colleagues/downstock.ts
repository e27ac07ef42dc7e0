/*
 * Holds two scenarios in which a colleague closes shelf findings while an associate has the same
 * list open. Both spread `stockShelf`, which walks from the aisle to its items, clicks their state
 * buttons and then puts the rest on the cart. The outcome is read from the back end's store, not
 * from the screen.
 */
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import type { Colleagues } from './colleagues'

const inAisle = () => backEnd.store.shelfFindings.filter(({ topstock }) => topstock.aisle === 92)

const stockShelf = {
  async prepare() {
    await open('downstockMain')
    await tap(/^92 Dry Goods/)
    await tap(/A92-1/)
    await opened('downstockPartOne')
    await reads('Rolled Oats')
    for (const item of document.querySelectorAll('.state > button')) (item as HTMLElement).click()
  },
  send: () => tap('ALL ON CART'),
  reads: /A colleague has worked here, too\s*Already off the list:/,
  // The Set folds equal statuses into one entry, so two findings or twenty give the same result.
  // Index 0 is falsy and yields 'first'.
  has: () => [...new Set(inAisle().map(({ status }, place) => `${place ? 'others' : 'first'} ${status}`))],
} satisfies Partial<Colleagues>

export default [
  {
    ...stockShelf,
    job: 'Downstock: items that a colleague has stocked aren’t rejected',
    colleague: () =>
      inAisle()
        .slice(1)
        .forEach((finding) => (finding.status = 'CLOSED')),
    is: ['first REJECTED', 'others CLOSED'],
  },
  {
    ...stockShelf,
    job: 'Downstock: a colleague has stocked everything, and the service sends an empty reply',
    colleague() {
      for (const finding of backEnd.store.shelfFindings) finding.status = 'CLOSED'
      // This only spoils the coming reply; the loop above has to close the findings itself.
      backEnd.spoilNext({ body: '' }, 'department/92')
    },
    async goOn() {
      await answer('OK')
      await opened('downstockMain')
    },
    is: ['first CLOSED', 'others CLOSED'],
  },
] satisfies Colleagues[]
