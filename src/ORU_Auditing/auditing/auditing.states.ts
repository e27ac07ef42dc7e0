import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import BinChoice from '@/ORU_Widgets_Components/components/bins/bin-choice.vue'
import { AuditingBinsController } from './auditing-bins.controller'
import { AuditingDeptsController } from './auditing-depts.controller'
import DeptsPage from './auditing-depts.vue'
import { AuditingMainController } from './auditing-main.controller'
import MainPage from './auditing-main.vue'

routerHelper.configureStates([
  defineState('auditingDepts', {
    url: '/auditingDepts',
    cache: false,
    page: DeptsPage,
    controller: AuditingDeptsController,
  }),
  defineState('auditingBins', {
    url: '/auditingBins?deptNbr',
    cache: false,
    page: BinChoice,
    controller: AuditingBinsController,
  }),
  defineState('auditingMain', {
    url: '/auditingMain?sgln',
    page: MainPage,
    controller: AuditingMainController,
  }),
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
