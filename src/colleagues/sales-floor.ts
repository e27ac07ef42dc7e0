import { answer, open, reads, tap } from '../test-kit'
import { itemNamed } from '../test-steps'
import { enterInBooks } from '../../simulator/store/counts'
import { NO_COUNT } from '../../simulator/store/item'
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

export default [
  {
    ...approvals,
    job: 'Manager Approvals: the count was corrected',
    colleague: () => void (tissues().pendingSalesFloorCountQty = 200),
    reads: 'Facial Tissues: 200',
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
    colleague: () => enterInBooks(tissues(), { salesFloorQty: 5 }),
    reads: 'Facial Tissues: Approved or denied already',
    async goOn() {
      await answer('OK')
      await reads('There are no items to be reviewed in this department')
    },
    is: [5, NO_COUNT],
  },
] satisfies Colleagues[]
