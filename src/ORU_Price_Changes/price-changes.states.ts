/*
 * Registers price change screens with the router, tying each state name to its address, page and
 * controller. Registration is a side effect of importing the module, so the states exist only
 * after the feature's load has run. The page and controller imports are static and therefore
 * arrive together with it. The exported texts go the other way: they are loaders, and each locale
 * file waits until its loader is called.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { PriceChangesPreWorkTabController } from './price-changes-activities/price-changes-pre-work-tab.controller'
import PreWorkPage from './price-changes-activities/price-changes-pre-work-tab.vue'
import { PriceChangesPrintTabController } from './price-changes-activities/price-changes-print-tab.controller'
import PrintPage from './price-changes-activities/price-changes-print-tab.vue'
import { PriceChangesPrinterSetupController } from './price-changes-activities/price-changes-printer-setup.controller'
import PrinterSetupPage from './price-changes-activities/price-changes-printer-setup.vue'
import { PriceChangesReprintController } from './price-changes-activities/price-changes-reprint.controller'
import ReprintPage from './price-changes-activities/price-changes-reprint.vue'
import { PriceChangesAislesController } from './price-changes-locations/price-changes-aisles.controller'
import AislesPage from './price-changes-locations/price-changes-aisles.vue'
import { PriceChangesDepartmentsController } from './price-changes-locations/price-changes-departments.controller'
import DepartmentsPage from './price-changes-locations/price-changes-departments.vue'

// Names after the question mark are the parameters carried in the address, so callers must use the
// same spelling: the context menu passes retailGroupDescription to the printer setup. That
// screen's whenSettled is declared under params instead, which keeps it out of the address
// pattern.
routerHelper.configureStates([
  defineState('price-changes-departments', {
    url: '/price-changes-departments',
    page: DepartmentsPage,
    controller: PriceChangesDepartmentsController,
  }),
  defineState('price-changes-aisles', {
    url: '/price-changes-aisles?deptNum&deptName',
    page: AislesPage,
    controller: PriceChangesAislesController,
  }),
  defineState('price-changes-pre-work-tab', {
    url: '/price-changes-pre-work-tab?deptNum&aisle&aisleZone',
    page: PreWorkPage,
    controller: PriceChangesPreWorkTabController,
  }),
  defineState('price-changes-print-tab', {
    url: '/price-changes-print-tab?deptNum&aisle&aisleZone',
    page: PrintPage,
    controller: PriceChangesPrintTabController,
  }),
  defineState('price-changes-printer-setup', {
    url: '/price-changes-printer-setup?retailGroupDescription',
    params: ['whenSettled'],
    page: PrinterSetupPage,
    controller: PriceChangesPrinterSetupController,
  }),
  defineState('price-changes-reprint', {
    url: '/price-changes-reprint',
    page: ReprintPage,
    controller: PriceChangesReprintController,
  }),
])

/**
 * Vite expands this pattern at build time, so it has to stay a literal. It matches one folder
 * level, as in translate/price-changes/locale-en.json.
 */
export const texts = import.meta.glob('./translate/*/locale-*.json')
