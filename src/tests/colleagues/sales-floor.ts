/*
 * Holds scenarios for shelf capacity, picks, orders, counts and approvals on the sales floor,
 * where the store changes between opening a screen and sending from it. Groups of scenarios share
 * their opening steps through `approvals`, `countTissues` and `countedTissues`, and override what
 * differs. The colleague changes the simulated store directly, through plain fields or its own
 * functions such as `hold` and `enterInBooks`. Results are read from that store too, so they show
 * whether the notice really kept a stale value out.
 */
import { expect } from 'vitest'
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { OATS, chooseEntry, enter, itemNamed, lookUpOats, oats } from '../test-steps'
import { enterInBooks } from '../../../simulator/store/counts'
import { NO_COUNT } from '../../../simulator/store/item'
import { soapReply } from '../../../simulator/back-end/soap'
import { hold } from '../../../simulator/store/places'
import type { Colleagues } from './colleagues'

const tissues = () => itemNamed('Facial Tissues')

/** Five tissues were counted. A manager sees the count among the approvals, and finalizes it. */
const approvals = {
  // `void` drops the assigned number, so the step returns nothing.
  before: () => void (tissues().pendingSalesFloorCountQty = 5),
  async prepare() {
    await open('managerApprovalsMain', { deptNbr: '13', deptName: '13 PAPER GOODS' })
    await reads('Facial Tissues')
  },
  send: () => tap('FINALIZE'),
  // The first value tells whether the books were changed, the second whether a count still waits
  // for approval.
  has: () => [tissues().onHandQty, tissues().pendingSalesFloorCountQty],
} satisfies Partial<Colleagues>

/** Counts the tissues. The back end has 25, none of them in a bin. */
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
 * Confirms the notice and sends the same input once more. The associate has now seen the other
 * value, so the own one may replace it, such as 30 over 20.
 */
async function updateAll() {
  await answer('OK')
  await tap('Update')
}

/** In this department, only the tissues are counted: 25 on the sales floor. */
const countedTissues = {
  store: { items: [{ upc: '07013010515', count: { salesFloorQty: 25, backroomQty: 0 } }] },
  async prepare() {
    await open('activities', { dept: '13' })
    await tap('Summary')
    await reads('Facial Tissues')
  },
} satisfies Partial<Colleagues>

export default [
  {
    job: 'Item: the shelf has another capacity',
    async prepare() {
      await lookUpOats()
      await tap(/SHELF CAP/)
      await enter('18', '.dialog')
    },
    // The associate typed 18 into the dialog that is still open. With no second save, 40 has to
    // remain.
    colleague: () => void (oats().shelfCapacityQty = 40),
    send: () => answer('SAVE'),
    reads: 'Rolled Oats Wholegrain – Shelf Cap 40',
    goOn: () => answer('OK'),
    has: () => oats().shelfCapacityQty,
    is: 40,
  },
  {
    job: 'Item: Inactivate, and it was inactivated',
    prepare: lookUpOats,
    // Two things are needed here: the store's item becomes inactive, and the next reply is a
    // refusal like one for an item that is inactive already. The screen has to show the status and
    // not a mere failure.
    colleague() {
      oats().isActive = false
      const refusal = { error: { code: 405, success: false } }
      backEnd.spoilNext(soapReply({ inactivateAnItemResponse: refusal }), 'inactivateAnItem')
    },
    send: () => chooseEntry('Inactivate'),
    reads: 'Status /INACT',
    has: () => oats().isActive,
    is: false,
  },
  {
    job: 'Item: Set to Zero, and some were found',
    async prepare() {
      await open('sw-item-lookup', { upc: OATS })
      await reads('On Hand')
    },
    // Setting to zero would wipe out the 77 that were just found, so the notice shows them and
    // they stay.
    colleague: () => void (oats().onHandQty = 77),
    send: () => tap(/Set to Zero/i),
    // Customers may also have bought some.
    reads: /This has changed meanwhile ?On Hand: 77/,
    goOn: () => answer('OK'),
    has: () => oats().onHandQty,
    is: 77,
  },
  {
    job: 'Item: Create Pick, and a colleague has created one while the quantity was asked',
    // No pick may be pending at first, or the later 12 would not be a change.
    before: () => void (oats().pendingPickQty = 0),
    async prepare() {
      await lookUpOats()
      await chooseEntry('Create Pick')
      await reads('Enter Pick Quantity')
    },
    colleague: () => void (oats().pendingPickQty = 12),
    send: () => answer('OK'),
    // The store's computer may also have asked for them.
    reads: /This has changed meanwhile ?Rolled Oats Wholegrain: Item has pending picks \(12\)/,
    async goOn() {
      await answer('OK')
      // The first OK only closes the notice and must not create a pick. The second attempt adds
      // its own 12 to the colleague's 12, which gives 24.
      expect(oats().pendingPickQty).toBe(12)
      // The sales floor needs even more.
      await chooseEntry('Create Pick')
      await answer('OK')
      await reads('Item has pending picks (24)')
    },
    has: () => oats().pendingPickQty,
    is: 24,
  },
  {
    job: 'Item: Order Item, and more was ordered',
    async prepare() {
      await lookUpOats()
      await tap('Order Item')
      await opened('manual-order-main')
      await enter('2')
    },
    // The colleague's order of 48 stays as it is, because the associate's 2 are not sent again
    // after the notice.
    colleague: () => void (oats().manualOrderQty = 48),
    send: () => tap('PLACE ORDER'),
    reads: 'Manual: 48 Rolled Oats Wholegrain',
    goOn: () => answer('OK'),
    has: () => oats().manualOrderQty,
    is: 48,
  },
  {
    ...countedTissues,
    job: 'Counts: Recount, and it was counted anew',
    // The screen still shows 25. Asking for a recount now would discard the new 24.
    colleague: () => void (tissues().count!.salesFloorQty = 24),
    async send() {
      await tap('More')
      await tap('Recount Sales Floor')
    },
    reads: 'Facial Tissues – Sales Floor: 24',
    goOn: () => answer('OK'),
    has: () => tissues().count?.salesFloorQty,
    is: 24,
  },
  {
    ...countedTissues,
    job: 'Counts: Complete, and a recount was asked for',
    // Deleting the field means not counted, which differs from a count of 0. The department must
    // then not be completed.
    colleague: () => void delete tissues().count!.salesFloorQty,
    send: () => tap('Complete'),
    reads: 'Facial Tissues: Not Counted',
    goOn: () => answer('OK'),
    has: () => backEnd.store.completedCounts.includes('13'),
    is: false,
  },
  {
    ...countedTissues,
    job: 'Counts: Complete, Yes, and a recount was asked for while the question was open',
    // Their backroom is not counted yet, so the associate is asked.
    before: () => void (itemNamed('Paper Plates').count = { salesFloorQty: 18 }),
    // Goes one step further than the shared steps and stops at the open question, so the
    // colleague's change falls after the first check and before the answer.
    async prepare() {
      await countedTissues.prepare()
      await tap('Complete')
      await reads('Are you sure')
    },
    colleague: () => void delete tissues().count!.salesFloorQty,
    send: () => answer('Yes'),
    reads: 'Facial Tissues: Not Counted',
    goOn: () => answer('OK'),
    has: () => backEnd.store.completedCounts.includes('13'),
    is: false,
  },
  {
    ...countTissues('30'),
    job: 'Edit, Count All Locations: six were binned',
    colleague() {
      // The bin is marked as audited and receives six tissues. A count of 30 that was meant for
      // all locations would now be taken for the sales floor alone.
      const [bin] = backEnd.store.bins
      hold(Object.assign(bin!, { isAudited: true }), tissues(), 6)
    },
    reads: /Sales Floor Count\s*Facial Tissues: 30/,
    async goOn() {
      await answer('Cancel')
      // Six of the 30 lie in the bin, so 30 - 6 = 24 are on the sales floor.
      await enter('24')
      await tap('Update')
    },
    is: 24,
  },
  {
    ...countTissues('12'),
    job: 'Edit, Sales Floor Count: six were picked',
    async prepare() {
      // The bin has to hold 12 before the screen opens, so that the screen starts out with this
      // quantity.
      hold(Object.assign(backEnd.store.bins[0]!, { isAudited: true }), tissues(), 12)
      await open('edit-inventory', { upc: tissues().upc, applicationName: 'DOWNSTOCK' })
      await reads(/12\s*Bin\s*25\s*On Hand/)
      await enter('12')
    },
    // `hold` sets the bin's quantity and does not add to it: the notice has to show 6, not 18.
    colleague: () => hold(backEnd.store.bins[0]!, tissues(), 6),
    reads: /Sales Floor Count\s*Facial Tissues: 12\s*Bin: 6/,
    async goOn() {
      await answer('Cancel')
      // The six picked tissues now count for the sales floor: 12 + 6 = 18.
      await enter('18')
      await tap('Update')
    },
    is: 18,
  },
  {
    ...countTissues('30'),
    job: 'Edit: another count came in while the associate was asked what is meant',
    async prepare() {
      await countTissues('30').prepare()
      // The bin is filled and Update tapped here already, because this scenario needs the question
      // open before the colleague's count arrives.
      const [bin] = backEnd.store.bins
      hold(Object.assign(bin!, { isAudited: true }), tissues(), 6)
      await tap('Update')
      await reads(/Sales Floor Count\s*Facial Tissues: 30/)
    },
    colleague: () => void (tissues().pendingSalesFloorCountQty = 20),
    send: () => answer('Update'),
    reads: 'Pending Sales Floor Count: 20',
    goOn: updateAll,
    is: 30,
  },
  {
    ...countTissues('25'),
    job: 'Edit: another count waits for approval',
    // Even a count of 25, which equals the books, is a conflict here, as it would replace the 20
    // waiting for approval.
    colleague: () => void (tissues().pendingSalesFloorCountQty = 20),
    reads: 'Pending Sales Floor Count: 20',
    goOn: updateAll,
    is: 25,
  },
  {
    ...countTissues(''),
    job: 'Edit: the shelf has another capacity',
    async send() {
      // The selector picks an info card that directly follows another one, so the 36 goes to the
      // shelf capacity and not to the count.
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
    async goOn() {
      await answer('OK')
      // The manager saw 5, but 200 wait now. Denying them leaves the books at 25 and clears the
      // waiting count.
      await tap('DENY')
      await tap('FINALIZE')
    },
    is: [25, NO_COUNT],
  },
  {
    ...approvals,
    job: 'Manager Approvals: the count was approved',
    // Books the five tissues as an approval would, so nothing waits any more. Finalizing again has
    // to change nothing, and the list ends up empty.
    colleague: () => enterInBooks(tissues(), { salesFloorQty: 5 }),
    reads: 'Facial Tissues: Approved or denied already',
    async goOn() {
      await answer('OK')
      await reads('There are no items to be reviewed in this department')
    },
    is: [5, NO_COUNT],
  },
] satisfies Colleagues[]
