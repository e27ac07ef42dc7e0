/*
 * The store sets the audit going although the connection breaks, so after START INVENTORY the app
 * must still report Inventory Day mode, and the audit must have gone from INITIAL to INPROGRESS.
 */
import { answer, backEnd, open, tap } from '../test-kit'
import type { Unanswered } from './unanswered'

export default [
  {
    job: 'Annual inventory: START INVENTORY',
    store: { audits: [{ id: 'A2', status: 'INITIAL' }], user: { domain: 'HO' } },
    async send() {
      await open('startAnnualAudit')
      await tap('Inventory Prep Status')
      await tap('PRECOUNT RELEASE')
      await answer('START INVENTORY')
    },
    screen: 'annualAuditInventoryPrep',
    operation: 'release',
    isAwaited: true,
    reads: 'Switched to Inventory Day mode',
    has: () => backEnd.store.audits[0]!.status,
    is: 'INPROGRESS',
  },
] satisfies Unanswered[]
