import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { AnnualPrecountScanAisleController } from './assign-precount/annual-audit-scan-aisle.controller'
import ScanAislePage from './assign-precount/annual-audit-scan-aisle.vue'
import { AnnualAuditSelectPrecountController } from './assign-precount/annual-audit-select-precount.controller'
import SelectPrecountPage from './assign-precount/annual-audit-select-precount.vue'
import { AnnualAuditEditDetailsController } from './precount-view/annual-audit-edit-details.controller'
import EditDetailsPage from './precount-view/annual-audit-edit-details.vue'
import { AnnualAuditFixturesController } from './precount-view/annual-audit-fixtures.controller'
import FixturesPage from './precount-view/annual-audit-fixtures.vue'
import { AnnualAuditLocController } from './precount-view/annual-audit-loc.controller'
import LocationsPage from './precount-view/annual-audit-loc.vue'
import { AnnualAuditScanItemController } from './precount-view/annual-audit-scan-item.controller'
import ScanItemPage from './precount-view/annual-audit-scan-item.vue'
import { AnnualAuditStartController } from './precount-view/annual-audit-start.controller'
import StartPage from './precount-view/annual-audit-start.vue'

routerHelper.configureStates([
  defineState('startAnnualAudit', {
    url: '/startAnnualAudit?state',
    page: StartPage,
    controller: AnnualAuditStartController,
  }),
  defineState('annualSelectPrecount', {
    url: '/annualSelectPrecount',
    page: SelectPrecountPage,
    controller: AnnualAuditSelectPrecountController,
  }),
  defineState('annualPrecountScanAisle', {
    url: '/annualPrecountScanAisle?fixtureType&view',
    params: ['precounts'],
    page: ScanAislePage,
    controller: AnnualPrecountScanAisleController,
  }),
  defineState('annualAuditFixtures', {
    url: '/annualAuditFixtures?view&state',
    page: FixturesPage,
    controller: AnnualAuditFixturesController,
  }),
  defineState('annualAuditAisleLoc', {
    url: '/annualAuditAisleLoc?view&state&fixtureType',
    page: LocationsPage,
    controller: AnnualAuditLocController,
  }),
  defineState('annualAuditScanItem', {
    url: '/annualAuditScanItem?state&view',
    page: ScanItemPage,
    controller: AnnualAuditScanItemController,
  }),
  defineState('annualAuditEditDetails', {
    url: '/annualAuditEditDetails',
    params: ['details'],
    page: EditDetailsPage,
    controller: AnnualAuditEditDetailsController,
  }),
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
