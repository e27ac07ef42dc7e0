/*
 * Connects the three auditing places to their pages and controllers. The department and bin lists
 * use shared pages and switch the cache off, while the counting screen has a page of its own.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import BinChoice from '@/shared/bins/bin-choice.vue'
import DeptChoice from '@/shared/departments/dept-choice.vue'
import { AuditingBinsController } from './auditing-bins.controller'
import { AuditingDeptsController } from './auditing-depts.controller'
import { AuditingMainController } from './auditing-main.controller'
import MainPage from './auditing-main.vue'

routerHelper.configureStates([
  defineState('auditingDepts', {
    cache: false,
    page: DeptChoice,
    controller: AuditingDeptsController,
  }),
  defineState('auditingBins', {
    cache: false,
    page: BinChoice,
    controller: AuditingBinsController,
  }),
  defineState('auditingMain', {
    page: MainPage,
    controller: AuditingMainController,
  }),
])

/**
 * Without the eager option, the glob gives functions that load a locale file on demand.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
