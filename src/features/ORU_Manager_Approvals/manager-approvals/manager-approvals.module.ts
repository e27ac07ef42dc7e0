/*
 * Gives the two approval screens their addresses, registers those with the app's types, and
 * imports their states when `load` is called.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  managerApprovalsDepts: '/managerApprovalsDepts',
  managerApprovalsMain: '/managerApprovalsMain?deptNbr&deptQty&deptName',
} as const

export default { places, load: () => import('./manager-approvals.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'manager-approvals': typeof places
  }
}
