import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { AnnualAuditEditDetailsController } from './precount-view/annual-audit-edit-details.controller'
import EditDetailsPage from './precount-view/annual-audit-edit-details.vue'
import { AnnualAuditStartController } from './precount-view/annual-audit-start.controller'
import StartPage from './precount-view/annual-audit-start.vue'

routerHelper.configureStates([
  defineState('startAnnualAudit', {
    url: '/startAnnualAudit?state',
    page: StartPage,
    controller: AnnualAuditStartController,
  }),
  defineState('annualAuditEditDetails', {
    url: '/annualAuditEditDetails',
    params: ['details'],
    page: EditDetailsPage,
    controller: AnnualAuditEditDetailsController,
  }),
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
