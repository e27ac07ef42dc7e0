/*
 * Plays five runs on one item whose count, capacity or approval changes in the store while an
 * associate edits it or a manager finalizes it. Two partial sets of steps serve them, one for each
 * screen, and each run adds the colleague's change and what follows the notice. The associate has
 * to see the colleague's change before anything is written over it.
 */
import { answer, backEnd, open, reads, tap } from '../test-kit'
import { enter, itemNamed } from '../test-steps'
import { enterInBooks } from '../../simulator/store/counts'
import { NO_COUNT } from '../../simulator/store/item'
import { hold } from '../../simulator/store/places'
import type { Colleagues } from './colleagues'

const tissues = () => itemNamed('Facial Tissues')

/** Of the tissues, five were counted. A manager sees them approved, and finalizes. */
const approvals = {
  before: () => void (tissues().pendingSalesFloorCountQty = 5),
  async prepare() {
    await open('managerApprovalsMain', { deptNbr: '13', deptName: '13 PAPER GOODS' })
    await reads('Facial Tissues')
  },
  send: () => tap('FINALIZE'),
  has: () => [tissues().onHandQty, tissues().pendingSalesFloorCountQty],
} satisfies Partial<Colleagues>

/** By the books there are 25 tissues, none of them in a bin. */
const countTissues = (quantity: string) =>
  ({
    async prepare() {
      await open('edit-inventory', { upc: tissues().upc, applicationName: 'DOWNSTOCK' })
      await reads('Count All Locations')
      await enter(quantity)
    },
    send: () => tap('Update'),
    has: () => tissues().pendingSalesFloorCountQty,
  }) satisfies Partial<Colleagues>

/**
 * Insisting takes a second tap: the first one brought up the notice, and now the same entry goes
 * out again.
 */
async function updateAll() {
  await answer('OK')
  await tap('Update')
}

export default [
  {
    ...countTissues('30'),
    job: 'Edit, Count All Locations: six were binned',
    colleague() {
      const [bin] = backEnd.store.bins
      hold(Object.assign(bin!, { isAudited: true }), tissues(), 6)
    },
    reads: /Sales Floor Count\s*Facial Tissues: 30/,
    // The 30 was a count of all locations. With six of them now in a bin, 30 - 6 = 24 are left for
    // the sales floor, and that is what must wait for approval.
    async goOn() {
      await answer('Cancel')
      await enter('24')
      await tap('Update')
    },
    is: 24,
  },
  {
    ...countTissues('25'),
    job: 'Edit: another count waits for approval',
    colleague: () => void (tissues().pendingSalesFloorCountQty = 20),
    reads: 'Pending Sales Floor Count: 20',
    goOn: updateAll,
    is: 25,
  },
  {
    ...countTissues(''),
    job: 'Edit: the shelf has another capacity',
    // Standing after the spread, this step and the run's own check replace the shared ones, since
    // here the capacity is changed, on a card that follows another.
    async send() {
      await enter('36', '.info-card + .info-card')
      await tap('Update')
    },
    colleague: () => void (tissues().shelfCapacityQty = 40),
    reads: 'Facial Tissues – Shelf Cap 40',
    goOn: updateAll,
    has: () => tissues().shelfCapacityQty,
    is: 36,
  },
  {
    ...approvals,
    job: 'Manager Approvals: the count was corrected',
    colleague: () => void (tissues().pendingSalesFloorCountQty = 200),
    reads: 'Facial Tissues: 200',
    // Denying the 200 leaves the books at 25 and clears the pending count.
    async goOn() {
      await answer('OK')
      await tap('DENY')
      await tap('FINALIZE')
    },
    is: [25, NO_COUNT],
  },
  {
    ...approvals,
    job: 'Manager Approvals: the count was approved',
    // Entering 5 in the books settles the count, so the late FINALIZE changes nothing more.
    colleague: () => enterInBooks(tissues(), { salesFloorQty: 5 }),
    reads: 'Facial Tissues: Approved or denied already',
    async goOn() {
      await answer('OK')
      await reads('There are no items to be reviewed in this department')
    },
    is: [5, NO_COUNT],
  },
] satisfies Colleagues[]
