/*
 * Ties each price change screen to its page component and its controller, and registers them all
 * with the router in a single call. The registration is a side effect of importing this module,
 * which load() in price-changes.module.ts does on demand. Modules are evaluated once, so a later
 * import does not register the states again. The static imports bring in the pages and controllers
 * of all these screens together, as soon as one of them is needed. The locale files stay out of
 * that and are exposed as separate loaders.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { PriceChangesFinancialCountController } from './price-changes-activities/price-changes-financial-count.controller'
import FinancialCountPage from './price-changes-activities/price-changes-financial-count.vue'
import { PriceChangesPreWorkTabController } from './price-changes-activities/price-changes-pre-work-tab.controller'
import PreWorkPage from './price-changes-activities/price-changes-pre-work-tab.vue'
import { PriceChangesPrintTabController } from './price-changes-activities/price-changes-print-tab.controller'
import PrintPage from './price-changes-activities/price-changes-print-tab.vue'
import { PriceChangesPrinterSetupController } from './price-changes-activities/price-changes-printer-setup.controller'
import PrinterSetupPage from './price-changes-activities/price-changes-printer-setup.vue'
import { PriceChangesReprintController } from './price-changes-activities/price-changes-reprint.controller'
import ReprintPage from './price-changes-activities/price-changes-reprint.vue'
import { PriceChangesClearanceToolActivitiesController } from './price-changes-clearance-tool/price-changes-clearance-tool-activities.controller'
import ClearanceToolPage from './price-changes-clearance-tool/price-changes-clearance-tool-activities.vue'
import { PriceChangesAislesController } from './price-changes-locations/price-changes-aisles.controller'
import AislesPage from './price-changes-locations/price-changes-aisles.vue'
import { PriceChangesDepartmentsController } from './price-changes-locations/price-changes-departments.controller'
import DepartmentsPage from './price-changes-locations/price-changes-departments.vue'
import { PriceChangesStoreInitiatedCreationController } from './price-changes-store-initiated/price-changes-store-initiated-creation.controller'
import CreationPage from './price-changes-store-initiated/price-changes-store-initiated-creation.vue'
import { PriceChangesStoreInitiatedLandingController } from './price-changes-store-initiated/price-changes-store-initiated-landing.controller'
import LandingPage from './price-changes-store-initiated/price-changes-store-initiated-landing.vue'
import { PriceChangesStoreInitiatedReviewController } from './price-changes-store-initiated/price-changes-store-initiated-review.controller'
import ReviewPage from './price-changes-store-initiated/price-changes-store-initiated-review.vue'

// The names must match the keys of places in price-changes.module.ts, so a new screen needs an
// entry in both. Names are also used as plain text elsewhere: useStorePrice goes to
// 'price-changes-printer-setup', and beginsAt of the financial count refers to
// 'price-changes-departments'. Renaming a state means changing those, too.
routerHelper.configureStates([
  defineState('price-changes-departments', {
    page: DepartmentsPage,
    controller: PriceChangesDepartmentsController,
  }),
  defineState('price-changes-aisles', {
    page: AislesPage,
    controller: PriceChangesAislesController,
  }),
  defineState('price-changes-pre-work-tab', {
    page: PreWorkPage,
    controller: PriceChangesPreWorkTabController,
  }),
  defineState('price-changes-print-tab', {
    page: PrintPage,
    controller: PriceChangesPrintTabController,
  }),
  defineState('price-changes-financial-count', {
    beginsAt: 'price-changes-departments',
    page: FinancialCountPage,
    controller: PriceChangesFinancialCountController,
  }),
  defineState('price-changes-printer-setup', {
    cache: 'always',
    page: PrinterSetupPage,
    controller: PriceChangesPrinterSetupController,
  }),
  defineState('price-changes-reprint', {
    cache: 'always',
    page: ReprintPage,
    controller: PriceChangesReprintController,
  }),
  defineState('price-changes-store-initiated-landing', {
    page: LandingPage,
    controller: PriceChangesStoreInitiatedLandingController,
  }),
  defineState('price-changes-store-initiated-creation', {
    cache: 'always',
    page: CreationPage,
    controller: PriceChangesStoreInitiatedCreationController,
  }),
  defineState('price-changes-store-initiated-review', {
    cache: 'always',
    page: ReviewPage,
    controller: PriceChangesStoreInitiatedReviewController,
  }),
  defineState('price-changes-clearance-tool-activities', {
    page: ClearanceToolPage,
    controller: PriceChangesClearanceToolActivitiesController,
  }),
])

/**
 * Without the eager option, the glob gives an object that maps each matching path to a function,
 * and a file is only fetched when its function is called. The pattern has to be a literal and is
 * relative to this file. If the folder moves, the result is an empty object rather than an error.
 */
export const texts = import.meta.glob('./translate/*/locale-*.json')
