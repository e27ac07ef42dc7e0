/*
 * Connects the places of the module with their pages and controllers as soon as it is loaded.
 * Production and planning share the pages for departments, items, breakout and a single item.
 * Their controllers differ only in the flow, which the planning ones hand on to those of
 * production. The filter and the printer setup exist once and have no planning variant. A new
 * screen needs the same name here as in the module's places, and its controller must return what
 * its page uses.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { FreshProductionFilterController } from './fresh-production-filter/fresh-production-filter.controller'
import FilterPage from './fresh-production-filter/fresh-production-filter.vue'
import { FreshProductionPlanningDepartmentSelectionController } from './fresh-production-planning/fresh-production-planning-department-selection.controller'
import { FreshProductionPlanningItemListProductionController } from './fresh-production-planning/fresh-production-planning-item-list-production.controller'
import { FreshProductionPlanningItemProductionController } from './fresh-production-planning/fresh-production-planning-item-production.controller'
import { FreshProductionPlanningItemSelectionController } from './fresh-production-planning/fresh-production-planning-item-selection.controller'
import { FreshProductionItemListProductionController } from './fresh-production-production/fresh-production-item-list-production.controller'
import BreakoutPage from './fresh-production-production/fresh-production-item-list-production.vue'
import { FreshProductionItemProductionController } from './fresh-production-production/fresh-production-item-production.controller'
import ItemPage from './fresh-production-production/fresh-production-item-production.vue'
import { FreshProductionPrinterSetupController } from './fresh-production-production/fresh-production-printer-setup.controller'
import PrinterPage from './fresh-production-production/fresh-production-printer-setup.vue'
import { FreshProductionDepartmentSelectionController } from './fresh-production-selection/fresh-production-department-selection.controller'
import CategoriesPage from './fresh-production-selection/fresh-production-department-selection.vue'
import { FreshProductionItemSelectionController } from './fresh-production-selection/fresh-production-item-selection.controller'
import ItemsPage from './fresh-production-selection/fresh-production-item-selection.vue'
import type { ChosenItem } from './services/freshProduction.records'

/** The record of an item also has what was produced by now, which changes. */
const itemNumber = ({ selectedItem }: { selectedItem?: string }) =>
  selectedItem && (JSON.parse(selectedItem) as ChosenItem).upcNbr

// The four screens where quantities are entered have `cache: 'always'`. For a single item,
// `isAbout` gives only the item number. The parameter itself is the whole record as text, so the
// same item would look like another one once its produced quantity goes from 4 to 9. `beginsAt`
// names the department selection of the same flow, so production and planning must each keep their
// own.
routerHelper.configureStates([
  defineState('fresh-production-department-selection', {
    page: CategoriesPage,
    controller: FreshProductionDepartmentSelectionController,
  }),
  defineState('fresh-production-item-selection', {
    page: ItemsPage,
    controller: FreshProductionItemSelectionController,
  }),
  defineState('fresh-production-filter', {
    page: FilterPage,
    controller: FreshProductionFilterController,
  }),
  defineState('fresh-production-item-list-production', {
    cache: 'always',
    page: BreakoutPage,
    controller: FreshProductionItemListProductionController,
  }),
  defineState('fresh-production-item-production', {
    beginsAt: 'fresh-production-department-selection',
    cache: 'always',
    isAbout: itemNumber,
    page: ItemPage,
    controller: FreshProductionItemProductionController,
  }),
  defineState('fresh-production-printer-setup', {
    page: PrinterPage,
    controller: FreshProductionPrinterSetupController,
  }),
  defineState('fresh-production-planning-department-selection', {
    page: CategoriesPage,
    controller: FreshProductionPlanningDepartmentSelectionController,
  }),
  defineState('fresh-production-planning-item-selection', {
    page: ItemsPage,
    controller: FreshProductionPlanningItemSelectionController,
  }),
  defineState('fresh-production-planning-item-list-production', {
    cache: 'always',
    page: BreakoutPage,
    controller: FreshProductionPlanningItemListProductionController,
  }),
  defineState('fresh-production-planning-item-production', {
    beginsAt: 'fresh-production-planning-department-selection',
    cache: 'always',
    isAbout: itemNumber,
    page: ItemPage,
    controller: FreshProductionPlanningItemProductionController,
  }),
])

/**
 * Vite turns this pattern into an object with a loading function for each matching file, so no
 * text is loaded yet. The pattern has to be a literal string. A new folder with files named in the
 * same way is found without a change here.
 */
export const texts = import.meta.glob('./translate/*/locale-*.json')
