/*
 * Changes one item from its lookup screen, with the reply lost each time. Where goOn repeats the
 * job, it stops at what the app shows of the first change, so nothing is sent twice. Rows without
 * goOn expect the new state to appear by itself once the associate has given up waiting.
 */
import { answer, open, opened, tap } from '../test-kit'
import { OATS, chooseEntry, enter, lookUpOats, oats } from '../test-steps'
import type { Unanswered } from './unanswered'

export default [
  {
    job: 'Item: Create Pick, Create Pick',
    // From zero, the 12 read at the end can only come from this pick.
    before: () => void (oats().pendingPickQty = 0),
    async send() {
      await lookUpOats()
      await chooseEntry('Create Pick')
      await answer('OK')
    },
    screen: 'item-lookup',
    operation: 'createPick',
    // Must end at the notice of the 12 pending; no OK follows.
    goOn: () => chooseEntry('Create Pick'),
    reads: 'Item has pending picks (12)',
    has: () => oats().pendingPickQty,
    is: 12,
  },
  {
    job: 'Item: Inactivate',
    async send() {
      await lookUpOats()
      await chooseEntry('Inactivate')
    },
    screen: 'item-lookup',
    operation: 'inactivateAnItem',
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
      await enter('2')
      await tap('PLACE ORDER')
    },
    screen: 'manual-order-main',
    operation: 'placeManualOrder',
    // The app has to be back on the item before Order Item can be tapped again.
    async goOn() {
      await opened('item-lookup')
      await tap('Order Item')
    },
    reads: /Manual.*24/,
    // The 2 entered are kept as 24, so each stands for 12.
    has: () => oats().manualOrderQty,
    is: 24,
  },
  {
    job: 'Item: Set to Zero',
    async send() {
      await lookUpOats()
      await open('sw-item-lookup', { upc: OATS })
      await tap(/Set to Zero/i)
    },
    screen: 'sw-item-lookup',
    operation: 'adjustPIOnHand',
    reads: /Bin\s*0\s*On Hand/,
    has: () => oats().onHandQty,
    is: 0,
  },
] satisfies Unanswered[]
