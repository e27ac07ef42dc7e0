/*
 * Sends changes to single items, counts, orders and approvals, and checks that a lost reply
 * neither hides the change nor doubles it. The objects at the top hold steps and expectations that
 * several cases share by spreading. What a case writes after the spread replaces the shared part.
 * Nearly all results come from the simulated store, which is prepared by `before` or by the
 * `store` option.
 */
import { screens } from '@/core/screens/screens'
import { localItem } from '@/features/ORU_Sales_Floor_Tool/sales-floor-tool/local-item/local-item'
import { answer, backEnd, choose, open, opened, reads, tap } from '../test-kit'
import { OATS, chooseEntry, enter, heldOats, itemNamed, lookUpOats, oats, putOats, scan } from '../test-steps'
import type { Unanswered } from './unanswered'

const harmless = 'It does no harm to do it again.'

const createPick = {
  // Five are pending at the start and a pick adds 12, so 17 means one pick and 29 would mean two.
  // `void` drops the value of the assignment.
  before: () => void (oats().pendingPickQty = 5),
  async send() {
    await lookUpOats()
    await chooseEntry('Create Pick')
    await answer('OK')
  },
  screen: 'item-lookup',
  operation: 'createPick',
  has: () => oats().pendingPickQty,
} satisfies Partial<Unanswered>

const tissues = () => itemNamed('Facial Tissues')

/** Enters a count of 20 and a new shelf capacity of 36. It was 30. */
const countTissues = {
  // One Update sends two changes, first the count and then the capacity. The cases differ in which
  // reply is lost.
  async send() {
    await open('edit-inventory', { upc: tissues().upc, applicationName: 'DOWNSTOCK' })
    await reads('Count All Locations')
    await enter('20')
    // The selector matches a card that directly follows another, so the 36 goes to the second card
    // and the 20 before it to the first.
    await enter('36', '.info-card + .info-card')
    await tap('Update')
  },
  screen: 'edit-inventory',
  async goOn() {
    // Not awaited, because going back first raises the question that is answered below.
    void screens.back()
    await reads('Your updates may not have been saved')
    await answer('No')
    await opened('landingPage')
  },
  reads: '',
  // If the reply to the count is lost, the capacity isn't sent and stays at 30, which gives [20,
  // 30]. If the reply to the capacity is lost, both are stored: [20, 36].
  has: () => [tissues().pendingSalesFloorCountQty, tissues().shelfCapacityQty],
} satisfies Partial<Unanswered>

/** In this department, only the tissues are counted. */
const countedTissues = {
  store: { items: [{ upc: '07013010515', count: { salesFloorQty: 25, backroomQty: 0 } }] },
  async send() {
    await open('activities', { dept: '13' })
    await tap('Summary')
  },
  screen: 'activities',
} satisfies Partial<Unanswered>

const jam = '7099099991'

export default [
  {
    ...createPick,
    job: 'Item: Create Pick, Create Pick',
    hint: '12 Rolled Oats Wholegrain: this may have been recorded. Check before you do it again: Alerts',
    // The second attempt reports the pick that was made and sends no other.
    goOn: () => chooseEntry('Create Pick'),
    reads: '12 Rolled Oats Wholegrain: Pick created',
    is: 17,
  },
  {
    ...createPick,
    job: 'Item: Create Pick, the connection breaks',
    isAwaited: true,
    reads: 'Pick created',
    is: 17,
  },
  {
    ...createPick,
    job: 'Item: Create Pick, a colleague picks some, Create Pick',
    // Runs after the pick is stored: 5 + 12 - 6 = 11.
    colleague: () => void (oats().pendingPickQty -= 6),
    async goOn() {
      await chooseEntry('Create Pick')
      // Neither the old 5 nor the expected 17 is found, so the associate has to decide. The answer
      // leaves the 11 as it is.
      await reads('it was 5 and should be 17 with your change, but it is 11 now')
      await answer('It is recorded')
    },
    reads: 'Item has pending picks (11)',
    is: 11,
  },
  {
    job: 'Item: Inactivate',
    async send() {
      await lookUpOats()
      await chooseEntry('Inactivate')
    },
    screen: 'item-lookup',
    operation: 'inactivateAnItem',
    hint: harmless,
    reads: 'Status /INACT',
    has: () => oats().isActive,
    is: false,
  },
  {
    job: 'Item: Put Item on feature',
    async send() {
      await lookUpOats()
      await chooseEntry('Put Item on feature')
    },
    screen: 'item-lookup',
    operation: 'addItemToFeature',
    hint: harmless,
    // The lookup alone doesn't show the text about the feature, so the details are opened.
    goOn: () => tap('View Details'),
    reads: 'Item is on feature',
    has: () => oats().isOnFeature,
    is: true,
  },
  {
    job: 'Item: Order Item, Order Item',
    async send() {
      await lookUpOats()
      await tap('Order Item')
      await opened('manual-order-main')
      // An entry of 2 orders 24 pieces, 12 for each. A repeated order would make 48.
      await enter('2')
      await tap('PLACE ORDER')
    },
    screen: 'manual-order-main',
    operation: 'placeManualOrder',
    hint: `24 Rolled Oats Wholegrain: this may have been recorded. ${harmless}`,
    // The app has gone back to the item by itself. Tapping Order Item again shows the order that
    // exists.
    async goOn() {
      await opened('item-lookup')
      await tap('Order Item')
    },
    reads: /Manual.*24/,
    has: () => oats().manualOrderQty,
    is: 24,
  },
  {
    job: 'Item: Set to Zero',
    async send() {
      await lookUpOats()
      // The item is looked up first and then opened on a second screen, which is the one that
      // sends the change.
      await open('sw-item-lookup', { upc: OATS })
      await tap(/Set to Zero/i)
    },
    screen: 'sw-item-lookup',
    operation: 'adjustPIOnHand',
    hint: `0 Rolled Oats Wholegrain: this may have been recorded. ${harmless}`,
    reads: /Bin\s*0\s*On Hand/,
    has: () => oats().onHandQty,
    is: 0,
  },
  {
    job: 'Item: another capacity of the shelf',
    async send() {
      await lookUpOats()
      await tap(/SHELF CAP/)
      // Limits the entry to the dialog, as the screen behind it stays in the page.
      await enter('18', '.dialog')
      await answer('SAVE')
    },
    screen: 'item-lookup',
    operation: 'UpdateProductLocationCapacity',
    isAwaited: true,
    hint: `Rolled Oats Wholegrain – Shelf Cap 18: this may have been recorded. ${harmless}`,
    reads: 'SHELF CAP 18',
    has: () => oats().shelfCapacityQty,
    is: 18,
  },
  {
    job: 'Item: 12 are picked from a bin, the bin is tapped again',
    // Starts with 24 of the 40 oats in the back room.
    before() {
      putOats(24, 0)
      Object.assign(oats(), { onHandQty: 40, backroomQty: 24 })
    },
    async send() {
      await lookUpOats()
      await tap('001/001/001')
      await answer('PICK')
    },
    screen: 'item-lookup',
    operation: 'workUserPick',
    hint: '12 Rolled Oats Wholegrain out of 001/001/001: this may have been recorded',
    // The figures after the pick are 12 in the bin, 40 on hand and the remaining 28. They must be
    // shown before the second tap, which then finds the pick recorded and takes no more.
    async goOn() {
      await reads(/12\s*Bin\s*40\s*On Hand\s*28/)
      await tap('001/001/001')
      await reads('out of 001/001/001: this was recorded.')
    },
    reads: /12\s*Bin\s*40\s*On Hand\s*28/,
    // 24 - 12 = 12. A second pick would leave 0.
    has: () => heldOats()[0],
    is: 12,
  },
  {
    job: 'Item: Pick on Demand',
    // Starts at 0, so any pending quantity shows that the request was carried out.
    before: () => void (oats().pendingPickQty = 0),
    async send() {
      await lookUpOats()
      await chooseEntry('Pick on Demand')
      await answer('OK')
    },
    screen: 'item-lookup',
    operation: 'oruExceptionsOnDemand',
    hint: `Pick on Demand: this may have been recorded. ${harmless}`,
    reads: 'Try Again',
    has: () => oats().pendingPickQty > 0,
    is: true,
  },
  {
    ...countTissues,
    job: 'Count with a capacity: the count, back',
    operation: 'workCountException',
    hint: `Facial Tissues: this may have been recorded. ${harmless}`,
    is: [20, 30],
  },
  {
    ...countTissues,
    job: 'Count with a capacity: the capacity, back',
    operation: 'UpdateProductLocationCapacity',
    isAwaited: true,
    hint: `Count update sent for manager approval. Facial Tissues – Shelf Cap 36: this may have been recorded. ${harmless}`,
    is: [20, 36],
  },
  {
    job: 'Local item: Create Item, Create Item',
    async send() {
      // Vendor and fields are stored before the screen opens, which saves entering them. The UPC
      // must be the same as the one passed to the screen.
      localItem.keepVendor({ name: 'NORTHFIELD', id: backEnd.store.suppliers[0].id })
      localItem.keepFields({
        upc: jam,
        input: { itemDescription: 'Jam', deptNbr: '92', packQty: '6', price: '3', cost: '2' },
        flags: { associateDiscount: false, foodStamp: false, weighFlag: false },
      })
      await open('create-local-70-type', { UPC: jam })
      await tap('Create Item')
    },
    screen: 'create-local-70-type',
    operation: 'createItemMobileNofSmart',
    hint: 'Jam: this may have been recorded. You will be asked before it is sent again.',
    goOn: () => tap('Create Item'),
    reads: 'NOF Local 70-type created',
    // Compared as numbers, so leading zeros in a stored UPC make no difference.
    has: () => backEnd.store.items.filter(({ upc }) => Number(upc) === Number(jam)).length,
    is: 1,
  },
  {
    ...countedTissues,
    job: 'Counts: Recount',
    // Replaces the `send` of the spread, so the shared steps have to be called by name.
    async send() {
      await countedTissues.send()
      await tap('More')
      await tap('Recount Sales Floor')
    },
    operation: 'recountItem',
    hint: `Facial Tissues: this may have been recorded. ${harmless}`,
    reads: /Facial Tissues.*SF: Incomplete/,
    // Undefined if the whole count is gone or just its sales floor part. It was 25 before.
    has: () => tissues().count?.salesFloorQty,
    is: undefined,
  },
  {
    job: 'Counts: a completed department, Yes',
    // `push` returns the new length, which `void` drops.
    before: () => void backEnd.store.completedCounts.push('13'),
    async send() {
      await open('sales-floor-tool.activities-dept-list')
      await tap(/13 Paper Goods/)
      await answer('Yes')
    },
    screen: 'sales-floor-tool.activities-dept-list',
    operation: 'completeCountsByDept',
    hint: harmless,
    // The department is open again, so the second tap leads to its items and not to the question.
    goOn: () => tap(/13 Paper Goods/),
    reads: 'Facial Tissues',
    has: () => backEnd.store.completedCounts.includes('13'),
    is: false,
  },
  {
    job: 'Counts on Demand: Add',
    async send() {
      await open('counts-on-demand-dept-list')
      await choose('3 Produce')
      await tap('Add')
    },
    screen: 'counts-on-demand-dept-list',
    operation: 'oruExceptionsOnDemand',
    hint: harmless,
    reads: '3 Produce',
    // Nothing in the store is compared here, so the number of requests has to show that the change
    // went out once.
    has: () => backEnd.sent('oruExceptionsOnDemand').length,
    is: 1,
  },
  {
    job: 'VML Reprint: a package is scanned',
    async send() {
      await open('vml-item-reprint', { itemNbr: oats().itemNbr })
      await scan('0245261231000123456')
    },
    screen: 'vml-item-reprint',
    operation: 'printVMLItem',
    isAwaited: true,
    hint: 'VML Reprint: this may have been recorded. Check before you do it again: Printer',
    reads: 'VML Reprint',
    has: () => backEnd.sent('printVMLItem').length,
    is: 1,
  },
  {
    ...countedTissues,
    job: 'Counts: Complete',
    async send() {
      await countedTissues.send()
      await tap('Complete')
    },
    operation: 'completeCountsByDept',
    hint: harmless,
    reads: 'Counted',
    has: () => backEnd.store.completedCounts.includes('13'),
    is: true,
  },
  {
    job: 'Manager Approvals: FINALIZE',
    // The count waits for approval at 20. Finalizing it makes 20 the quantity on hand.
    before: () => void Object.assign(tissues(), { pendingSalesFloorCountQty: 20 }),
    async send() {
      await open('managerApprovalsMain', { deptNbr: '13', deptName: '13 PAPER GOODS' })
      await tap('FINALIZE')
    },
    screen: 'managerApprovalsMain',
    operation: 'FinalizeCountChangeRequest',
    hint: `13 PAPER GOODS: this may have been recorded. ${harmless}`,
    reads: 'There are no items to be reviewed in this department',
    has: () => tissues().onHandQty,
    is: 20,
  },
] satisfies Unanswered[]
