/*
 * Registers the annual audit screens with the router as soon as the module is imported, and
 * exports lazy loaders for their translated texts. Each definition joins a state name to a URL, a
 * Vue page and a controller function. Values reach a controller in two ways: through names after
 * the question mark of the URL, and through names in params, which stand outside the URL pattern.
 * A controller reads both from screen.params, as the counter detail controller does with state and
 * counter, and can move on with $stateLoader.go, giving the target's name and its values.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { AnnualPrecountScanItemController } from './assign-precount/annual-audit-precount-scan-item.controller'
import PrecountScanItemPage from './assign-precount/annual-audit-precount-scan-item.vue'
import { AnnualPrecountScanAisleController } from './assign-precount/annual-audit-scan-aisle.controller'
import ScanAislePage from './assign-precount/annual-audit-scan-aisle.vue'
import { AnnualAuditSelectPrecountController } from './assign-precount/annual-audit-select-precount.controller'
import SelectPrecountPage from './assign-precount/annual-audit-select-precount.vue'
import { AnnualAuditCountAuditController } from './precount-view/annual-audit-count-audit.controller'
import CountAuditPage from './precount-view/annual-audit-count-audit.vue'
import { AnnualAuditDepartmentController } from './precount-view/annual-audit-department.controller'
import DepartmentPage from './precount-view/annual-audit-department.vue'
import { AnnualAuditEditDetailsController } from './precount-view/annual-audit-edit-details.controller'
import EditDetailsPage from './precount-view/annual-audit-edit-details.vue'
import { AnnualAuditFixturesController } from './precount-view/annual-audit-fixtures.controller'
import FixturesPage from './precount-view/annual-audit-fixtures.vue'
import { AnnualAuditInventoryPrepDetailController } from './precount-view/annual-audit-inventory-prep-detail.controller'
import InventoryPrepDetailPage from './precount-view/annual-audit-inventory-prep-detail.vue'
import { AnnualAuditInventoryPrepController } from './precount-view/annual-audit-inventory-prep.controller'
import InventoryPrepPage from './precount-view/annual-audit-inventory-prep.vue'
import { AnnualAuditPrepStatusController } from './precount-view/annual-audit-prep-status.controller'
import PrepStatusPage from './precount-view/annual-audit-prep-status.vue'
import { AnnualAuditReprintScanController } from './precount-view/annual-audit-reprint-scan.controller'
import ReprintScanPage from './precount-view/annual-audit-reprint-scan.vue'
import { AnnualAuditLocController } from './precount-view/annual-audit-loc.controller'
import LocationsPage from './precount-view/annual-audit-loc.vue'
import { AnnualAuditLocationController } from './precount-view/annual-audit-location.controller'
import LocationPage from './precount-view/annual-audit-location.vue'
import { AnnualAuditNotCountedController } from './precount-view/annual-audit-not-counted.controller'
import NotCountedPage from './precount-view/annual-audit-not-counted.vue'
import { AnnualAuditRecountEvalController } from './precount-view/annual-audit-recount-eval.controller'
import { AnnualAuditReviewController } from './precount-view/annual-audit-review.controller'
import ReviewPage from './precount-view/annual-audit-review.vue'
import { AnnualAuditScanItemController } from './precount-view/annual-audit-scan-item.controller'
import ScanItemPage from './precount-view/annual-audit-scan-item.vue'
import { AnnualAuditStartController } from './precount-view/annual-audit-start.controller'
import StartPage from './precount-view/annual-audit-start.vue'
import { AnnualAuditRecountMapmController } from './precount-view/annual-audit-recountMapm.controller'
import RecountMapmPage from './precount-view/annual-audit-recountMapm.vue'
import { AnnualAuditInventoryStatusZoneController } from './precount-view/annual-audit-inventory-status-zone.controller'
import InventoryStatusZonePage from './precount-view/annual-audit-inventory-status-zone.vue'
import { AnnualAuditInventoryStatusTagController } from './precount-view/annual-audit-inventory-status-tag.controller'
import InventoryStatusTagPage from './precount-view/annual-audit-inventory-status-tag.vue'
import { AnnualAuditServiceStatusController } from './precount-view/annual-audit-service-status.controller'
import ServiceStatusPage from './precount-view/annual-audit-service-status.vue'
import { AnnualAuditCounterSummaryController } from './precount-view/annual-audit-counter-summary.controller'
import CounterSummaryPage from './precount-view/annual-audit-counter-summary.vue'
import { AnnualAuditInventoryCounterDetailController } from './precount-view/annual-audit-inventory-counter-detail.controller'
import InventoryCounterDetailPage from './precount-view/annual-audit-inventory-counter-detail.vue'
import { AnnualAuditTagsCountedController } from './precount-view/annual-audit-tags-counted.controller'
import TagsCountedPage from './precount-view/annual-audit-tags-counted.vue'

// The state names equal the keys under states in annual-audit.rows.ts, and each URL path repeats
// its state name, so renaming a screen touches the name, the URL, the rows and the calls that
// navigate to it. Parameter names are a contract too: the counter detail screen goes to
// annualAuditTagsCounted with { state, counter }, and that definition takes state from its URL and
// counter from params. annualAuditReview and annualAuditRecountEval share ReviewPage under
// different controllers, so a change to that page must suit what both controllers return.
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
  defineState('annualPrecountScanItem', {
    url: '/annualPrecountScanItem?fixtureType',
    params: ['place'],
    page: PrecountScanItemPage,
    controller: AnnualPrecountScanItemController,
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
  defineState('annualAuditReview', {
    url: '/annualAuditReview?view&state',
    params: ['mismatch', 'barcode'],
    page: ReviewPage,
    controller: AnnualAuditReviewController,
  }),
  defineState('annualAuditRecountEval', {
    url: '/annualAuditRecountEval?view&state',
    page: ReviewPage,
    controller: AnnualAuditRecountEvalController,
  }),
  defineState('annualAuditDepartment', {
    url: '/annualAuditDepartment?view&state',
    page: DepartmentPage,
    controller: AnnualAuditDepartmentController,
  }),
  defineState('annualAuditCountAudit', {
    url: '/annualAuditCountAudit?dept&deptDesc&view&state',
    page: CountAuditPage,
    controller: AnnualAuditCountAuditController,
  }),
  defineState('annualAuditLocation', {
    url: '/annualAuditLocation?dept&deptDesc&state&view&locationType',
    page: LocationPage,
    controller: AnnualAuditLocationController,
  }),
  defineState('annualAuditNotCounted', {
    url: '/annualAuditNotCounted?state&view',
    page: NotCountedPage,
    controller: AnnualAuditNotCountedController,
  }),
  defineState('annualAuditEditDetails', {
    url: '/annualAuditEditDetails',
    params: ['details'],
    page: EditDetailsPage,
    controller: AnnualAuditEditDetailsController,
  }),
  defineState('annualAuditInventoryPrep', {
    url: '/annualAuditInventoryPrep',
    page: InventoryPrepPage,
    controller: AnnualAuditInventoryPrepController,
  }),
  defineState('annualAuditInventoryPrepDetail', {
    url: '/annualAuditInventoryPrepDetail?view&fixtureType&state',
    page: InventoryPrepDetailPage,
    controller: AnnualAuditInventoryPrepDetailController,
  }),
  defineState('annualAuditPrepStatus', {
    url: '/annualAuditPrepStatus?view',
    params: ['label'],
    page: PrepStatusPage,
    controller: AnnualAuditPrepStatusController,
  }),
  defineState('annualAuditReprintScan', {
    url: '/annualAuditReprintScan?view',
    page: ReprintScanPage,
    controller: AnnualAuditReprintScanController,
  }),
  defineState('annualAuditMAPM', {
    url: '/annualAuditMAPM?view&state&percentage1&percentage2',
    page: RecountMapmPage,
    controller: AnnualAuditRecountMapmController,
  }),
  defineState('annualAuditInventoryStatusZone', {
    url: '/annualAuditInventoryStatusZone?state&percentage',
    page: InventoryStatusZonePage,
    controller: AnnualAuditInventoryStatusZoneController,
  }),
  defineState('annualAuditInventoryStatusTag', {
    url: '/annualAuditInventoryStatusTag?tag&zoneid&zone',
    page: InventoryStatusTagPage,
    controller: AnnualAuditInventoryStatusTagController,
  }),
  defineState('annualAuditServiceStatus', {
    url: '/annualAuditServiceStatus',
    page: ServiceStatusPage,
    controller: AnnualAuditServiceStatusController,
  }),
  defineState('annualAuditCounterSummary', {
    url: '/annualAuditCounterSummary?view',
    page: CounterSummaryPage,
    controller: AnnualAuditCounterSummaryController,
  }),
  defineState('annualAuditInventoryCounterDetail', {
    url: '/annualAuditInventoryCounterDetail?state',
    params: ['counter'],
    page: InventoryCounterDetailPage,
    controller: AnnualAuditInventoryCounterDetailController,
  }),
  defineState('annualAuditTagsCounted', {
    url: '/annualAuditTagsCounted?state',
    params: ['counter'],
    page: TagsCountedPage,
    controller: AnnualAuditTagsCountedController,
  }),
])

/**
 * Vite resolves import.meta.glob when it transforms the module, so the pattern has to be a string
 * literal, relative to this file. Without the eager option it yields an object whose keys are the
 * matched paths and whose values are functions that import one file each; no locale is loaded
 * until its function is called. A star stays within one path segment, so
 * '../translate/en/locale-en.json' would match, while a file one folder deeper would not. The
 * fresh audit states use the same pattern from a sibling folder and so reach the same translate
 * folder.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
