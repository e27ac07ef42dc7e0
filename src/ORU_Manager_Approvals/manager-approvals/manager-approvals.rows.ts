/*
 * Tells the app-wide table which scripts stand behind the two approval screens. Both list the same
 * service name, which `servicePaths` resolves to the service and its adapter; only the main screen
 * needs a widget.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Manager_Approvals/manager-approvals'
const services = ['ManagerApprovalsServices']

export default {
  module: 'oru.managerApprovals',
  states: {
    managerApprovalsDepts: {
      controller: `${folder}/manager-approvals-depts.controller`,
      services,
      widgets: [],
    },
    managerApprovalsMain: {
      controller: `${folder}/manager-approvals-main.controller`,
      services,
      widgets: ['Footer'],
    },
  },
  servicePaths: {
    ManagerApprovalsServices: [
      'ORU_Manager_Approvals/services/managerApprovals.service',
      'ORU_Manager_Approvals/services/adapters/managerApprovals-adapter.service',
    ],
  },
} satisfies FeatureRows
