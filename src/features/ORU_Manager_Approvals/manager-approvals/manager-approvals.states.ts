import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { ManagerApprovalsDeptsController } from './manager-approvals-depts.controller'
import DeptsPage from './manager-approvals-depts.vue'
import { ManagerApprovalsMainController } from './manager-approvals-main.controller'
import ItemsPage from './manager-approvals-main.vue'

/** The departments are not cached, so that each visit shows the current counts. Decisions are kept until they are sent. */
routerHelper.configureStates([
  defineState('managerApprovalsDepts', {
    cache: false,
    page: DeptsPage,
    controller: ManagerApprovalsDeptsController,
  }),
  defineState('managerApprovalsMain', {
    cache: 'always',
    page: ItemsPage,
    controller: ManagerApprovalsMainController,
  }),
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
