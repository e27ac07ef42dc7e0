/*
 * Registers the two approval screens with the router as a side effect of being imported. The main
 * screen gets the department's number, quantity and name through its address, so it can show them
 * without asking for them again.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { ManagerApprovalsDeptsController } from './manager-approvals-depts.controller'
import DeptsPage from './manager-approvals-depts.vue'
import { ManagerApprovalsMainController } from './manager-approvals-main.controller'
import ItemsPage from './manager-approvals-main.vue'

/** Each visit shows what waits now. */
routerHelper.configureStates([
  defineState('managerApprovalsDepts', {
    url: '/managerApprovalsDepts',
    cache: false,
    page: DeptsPage,
    controller: ManagerApprovalsDeptsController,
  }),
  defineState('managerApprovalsMain', {
    url: '/managerApprovalsMain?deptNbr&deptQty&deptName',
    cache: false,
    page: ItemsPage,
    controller: ManagerApprovalsMainController,
  }),
])

/**
 * Maps each locale file to a function that loads it on demand.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
