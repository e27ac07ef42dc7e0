/*
 * Registers screens for choosing, filtering and producing fresh items, each with its URL, page and
 * controller. As in the other features, this happens on import, so `load` has to finish before one
 * of these states can be opened. The names must match those that the controllers pass to
 * `$stateLoader.go`, since that is how one screen leads to the next.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { FreshProductionFilterController } from './fresh-production-filter/fresh-production-filter.controller'
import FilterPage from './fresh-production-filter/fresh-production-filter.vue'
import { FreshProductionItemListProductionController } from './fresh-production-production/fresh-production-item-list-production.controller'
import BreakoutPage from './fresh-production-production/fresh-production-item-list-production.vue'
import { FreshProductionItemProductionController } from './fresh-production-production/fresh-production-item-production.controller'
import ItemPage from './fresh-production-production/fresh-production-item-production.vue'
import { FreshProductionDepartmentSelectionController } from './fresh-production-selection/fresh-production-department-selection.controller'
import CategoriesPage from './fresh-production-selection/fresh-production-department-selection.vue'
import { FreshProductionItemSelectionController } from './fresh-production-selection/fresh-production-item-selection.controller'
import ItemsPage from './fresh-production-selection/fresh-production-item-selection.vue'

// The item selection and the filter both carry `freshProductionCategoryId` in the address, so each
// knows its category without shared state. The parameter name has to equal the key that the
// department selection passes along: its Bakery entry opens the item selection with "98", its Deli
// entry with "80". The breakout list takes no parameter, because its plan is not split by
// category.
routerHelper.configureStates([
  defineState('fresh-production-department-selection', {
    url: '/fresh-production-department-selection',
    page: CategoriesPage,
    controller: FreshProductionDepartmentSelectionController,
  }),
  defineState('fresh-production-item-selection', {
    url: '/fresh-production-item-selection?freshProductionCategoryId',
    page: ItemsPage,
    controller: FreshProductionItemSelectionController,
  }),
  defineState('fresh-production-filter', {
    url: '/fresh-production-filter?freshProductionCategoryId',
    page: FilterPage,
    controller: FreshProductionFilterController,
  }),
  defineState('fresh-production-item-list-production', {
    url: '/fresh-production-item-list-production',
    page: BreakoutPage,
    controller: FreshProductionItemListProductionController,
  }),
  defineState('fresh-production-item-production', {
    url: '/fresh-production-item-production?selectedItem',
    page: ItemPage,
    controller: FreshProductionItemProductionController,
  }),
])

/**
 * Starts with "./" because the translations lie beside this module. Moving the module means
 * changing the pattern, and a pattern that matches nothing yields an empty map and no error.
 */
export const texts = import.meta.glob('./translate/*/locale-*.json')
