/*
 * Registers the screens of the annual audit with the router and pairs a Vue page with a controller
 * under a state name. The registration is a side effect of importing this module, so these states
 * can be opened only once it has been loaded. No data is kept here: a controller receives its
 * screen and reads what it needs from the parameters of that screen. Assigning a precount, for
 * example, goes from annualSelectPrecount through annualPrecountScanAisle to
 * annualPrecountScanItem, and a finished assignment returns to the first of these. The module also
 * exports loaders for the translated texts that belong to the feature.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { AnnualPrecountScanItemController } from './assign-precount/annual-audit-precount-scan-item.controller'
import PrecountScanItemPage from './assign-precount/annual-audit-precount-scan-item.vue'
import { AnnualPrecountScanAisleController } from './assign-precount/annual-audit-scan-aisle.controller'
import ScanAislePage from './assign-precount/annual-audit-scan-aisle.vue'
import { AnnualAuditSelectPrecountController } from './assign-precount/annual-audit-select-precount.controller'
import SelectPrecountPage from './assign-precount/annual-audit-select-precount.vue'
import { AnnualAuditCountAuditController } from './precount-view/annual-audit-count-audit.controller'
import CountAuditPage from './precount-view/annual-audit-count-audit.vue'
import { AnnualAuditCounterSummaryController } from './precount-view/annual-audit-counter-summary.controller'
import CounterSummaryPage from './precount-view/annual-audit-counter-summary.vue'
import { AnnualAuditDepartmentController } from './precount-view/annual-audit-department.controller'
import DepartmentPage from './precount-view/annual-audit-department.vue'
import { AnnualAuditEditDetailsController } from './precount-view/annual-audit-edit-details.controller'
import EditDetailsPage from './precount-view/annual-audit-edit-details.vue'
import { AnnualAuditFixturesController } from './precount-view/annual-audit-fixtures.controller'
import FixturesPage from './precount-view/annual-audit-fixtures.vue'
import { AnnualAuditInventoryCounterDetailController } from './precount-view/annual-audit-inventory-counter-detail.controller'
import InventoryCounterDetailPage from './precount-view/annual-audit-inventory-counter-detail.vue'
import { AnnualAuditInventoryPrepDetailController } from './precount-view/annual-audit-inventory-prep-detail.controller'
import InventoryPrepDetailPage from './precount-view/annual-audit-inventory-prep-detail.vue'
import { AnnualAuditInventoryPrepController } from './precount-view/annual-audit-inventory-prep.controller'
import InventoryPrepPage from './precount-view/annual-audit-inventory-prep.vue'
import { AnnualAuditInventoryStatusTagController } from './precount-view/annual-audit-inventory-status-tag.controller'
import InventoryStatusTagPage from './precount-view/annual-audit-inventory-status-tag.vue'
import { AnnualAuditInventoryStatusZoneController } from './precount-view/annual-audit-inventory-status-zone.controller'
import InventoryStatusZonePage from './precount-view/annual-audit-inventory-status-zone.vue'
import { AnnualAuditLocController } from './precount-view/annual-audit-loc.controller'
import LocationsPage from './precount-view/annual-audit-loc.vue'
import { AnnualAuditLocationController } from './precount-view/annual-audit-location.controller'
import LocationPage from './precount-view/annual-audit-location.vue'
import { AnnualAuditNotCountedController } from './precount-view/annual-audit-not-counted.controller'
import NotCountedPage from './precount-view/annual-audit-not-counted.vue'
import { AnnualAuditPrepStatusController } from './precount-view/annual-audit-prep-status.controller'
import PrepStatusPage from './precount-view/annual-audit-prep-status.vue'
import { AnnualAuditRecountEvalController } from './precount-view/annual-audit-recount-eval.controller'
import { AnnualAuditRecountMapmController } from './precount-view/annual-audit-recountMapm.controller'
import RecountMapmPage from './precount-view/annual-audit-recountMapm.vue'
import { AnnualAuditReprintScanController } from './precount-view/annual-audit-reprint-scan.controller'
import ReprintScanPage from './precount-view/annual-audit-reprint-scan.vue'
import { AnnualAuditReviewController } from './precount-view/annual-audit-review.controller'
import ReviewPage from './precount-view/annual-audit-review.vue'
import { AnnualAuditScanItemController } from './precount-view/annual-audit-scan-item.controller'
import ScanItemPage from './precount-view/annual-audit-scan-item.vue'
import { AnnualAuditServiceStatusController } from './precount-view/annual-audit-service-status.controller'
import ServiceStatusPage from './precount-view/annual-audit-service-status.vue'
import { AnnualAuditStartController } from './precount-view/annual-audit-start.controller'
import StartPage from './precount-view/annual-audit-start.vue'
import { AnnualAuditTagsCountedController } from './precount-view/annual-audit-tags-counted.controller'
import TagsCountedPage from './precount-view/annual-audit-tags-counted.vue'

// The first argument of defineState is the name by which the rest of the program opens a screen
// and types its controller, as in Screen<'annualPrecountScanItem'>. Some names are also listed in
// calls of screens.backPast, and the beginsAt values below repeat names from this same list, so a
// state has to be renamed in all these places together. A page may serve more than one state:
// annualAuditReview and annualAuditRecountEval both show ReviewPage but use different controllers,
// so a change to that page has to suit what both controllers return.
routerHelper.configureStates([
  defineState('startAnnualAudit', {
    page: StartPage,
    controller: AnnualAuditStartController,
  }),
  defineState('annualSelectPrecount', {
    page: SelectPrecountPage,
    controller: AnnualAuditSelectPrecountController,
  }),
  defineState('annualPrecountScanAisle', {
    page: ScanAislePage,
    controller: AnnualPrecountScanAisleController,
  }),
  defineState('annualPrecountScanItem', {
    cache: 'always',
    // Names the subject of the screen by the location of its place, not by the place's display
    // name. Two sections with different locations therefore give different subjects, while opening
    // the same section again gives the same one, even if the note or the item choice has changed.
    // This matters because the controller keeps its scanned items in memory, and they belong to
    // one location. The optional chaining is needed since the screen can be opened without a
    // place. The result is then undefined, and the controller tells the associate and leaves once
    // the screen is entered.
    isAbout: ({ place }) => place?.location,
    page: PrecountScanItemPage,
    controller: AnnualPrecountScanItemController,
  }),
  defineState('annualAuditFixtures', {
    page: FixturesPage,
    controller: AnnualAuditFixturesController,
  }),
  defineState('annualAuditAisleLoc', {
    page: LocationsPage,
    controller: AnnualAuditLocController,
  }),
  defineState('annualAuditScanItem', {
    page: ScanItemPage,
    controller: AnnualAuditScanItemController,
  }),
  defineState('annualAuditReview', {
    page: ReviewPage,
    controller: AnnualAuditReviewController,
  }),
  defineState('annualAuditRecountEval', {
    page: ReviewPage,
    controller: AnnualAuditRecountEvalController,
  }),
  defineState('annualAuditDepartment', {
    page: DepartmentPage,
    controller: AnnualAuditDepartmentController,
  }),
  defineState('annualAuditCountAudit', {
    page: CountAuditPage,
    controller: AnnualAuditCountAuditController,
  }),
  defineState('annualAuditLocation', {
    page: LocationPage,
    controller: AnnualAuditLocationController,
  }),
  defineState('annualAuditNotCounted', {
    page: NotCountedPage,
    controller: AnnualAuditNotCountedController,
  }),
  defineState('annualAuditEditDetails', {
    beginsAt: 'startAnnualAudit',
    page: EditDetailsPage,
    controller: AnnualAuditEditDetailsController,
  }),
  defineState('annualAuditInventoryPrep', {
    page: InventoryPrepPage,
    controller: AnnualAuditInventoryPrepController,
  }),
  defineState('annualAuditInventoryPrepDetail', {
    page: InventoryPrepDetailPage,
    controller: AnnualAuditInventoryPrepDetailController,
  }),
  defineState('annualAuditPrepStatus', {
    page: PrepStatusPage,
    controller: AnnualAuditPrepStatusController,
  }),
  defineState('annualAuditReprintScan', {
    page: ReprintScanPage,
    controller: AnnualAuditReprintScanController,
  }),
  defineState('annualAuditMAPM', {
    page: RecountMapmPage,
    controller: AnnualAuditRecountMapmController,
  }),
  defineState('annualAuditInventoryStatusZone', {
    page: InventoryStatusZonePage,
    controller: AnnualAuditInventoryStatusZoneController,
  }),
  defineState('annualAuditInventoryStatusTag', {
    page: InventoryStatusTagPage,
    controller: AnnualAuditInventoryStatusTagController,
  }),
  defineState('annualAuditServiceStatus', {
    page: ServiceStatusPage,
    controller: AnnualAuditServiceStatusController,
  }),
  defineState('annualAuditCounterSummary', {
    page: CounterSummaryPage,
    controller: AnnualAuditCounterSummaryController,
  }),
  defineState('annualAuditInventoryCounterDetail', {
    beginsAt: 'annualAuditCounterSummary',
    page: InventoryCounterDetailPage,
    controller: AnnualAuditInventoryCounterDetailController,
  }),
  defineState('annualAuditTagsCounted', {
    beginsAt: 'annualAuditCounterSummary',
    page: TagsCountedPage,
    controller: AnnualAuditTagsCountedController,
  }),
])

/**
 * Vite expands this call at build time, so the pattern has to stay a literal string and cannot be
 * put together from variables. It is relative to this folder and matches files named locale-*.json
 * exactly one folder below translate. The result maps the path of a file to a function that
 * imports it on demand, so listing the files here loads none of them. A new language file that
 * fits the pattern is picked up without a change here, whereas one placed deeper or named
 * differently is silently left out.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
