/*
 * Rejects the findings of an aisle after a colleague has closed all but the first, and expects
 * only that first one to change.
 */
import { backEnd, open, opened, reads, tap } from '../test-kit'
import type { Colleagues } from './colleagues'

const inAisle = () => backEnd.store.shelfFindings.filter(({ topstock }) => topstock.aisle === 92)

export default [
  {
    job: 'Downstock: what a colleague has stocked is not rejected',
    async prepare() {
      await open('downstockMain')
      await tap(/^92 Dry Goods/)
      await tap(/A92-1/)
      await opened('downstockPartOne')
      await reads('Rolled Oats')
      for (const item of document.querySelectorAll('.state > button')) (item as HTMLElement).click()
    },
    colleague: () =>
      inAisle()
        .slice(1)
        .forEach((finding) => (finding.status = 'CLOSED')),
    send: () => tap('ALL ON CART'),
    reads: 'A colleague has worked here, too',
    // The set folds equal statuses together, so two entries mean that all the others agree. One
    // more rejected finding would add "others REJECTED" and fail the comparison.
    has: () => [...new Set(inAisle().map(({ status }, place) => `${place ? 'others' : 'first'} ${status}`))],
    is: ['first REJECTED', 'others CLOSED'],
  },
] satisfies Colleagues[]
