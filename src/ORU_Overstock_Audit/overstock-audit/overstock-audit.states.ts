/*
 * Registers the four overstock audit screens when it is imported. The results by department and by
 * category share one page and differ in their controller, so both controllers must return what
 * that page reads.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { OverstockAuditCategoryResultsController } from './overstock-audit-category-results.controller'
import { OverstockAuditItemViewController } from './overstock-audit-itemview.controller'
import OverstockAuditItemViewPage from './overstock-audit-itemview.vue'
import { OverstockAuditMainController } from './overstock-audit-main.controller'
import OverstockAuditMainPage from './overstock-audit-main-modified.vue'
import { OverstockAuditResultsController } from './overstock-audit-results.controller'
import OverstockAuditResultsPage from './overstock-audit-results.vue'

// The category and item states take `wanted` as a parameter that is not part of their url. The
// item controller asks for nothing when it is absent. overstockAuditMain is the one state here
// that does not set `cache: false`.
routerHelper.configureStates([
  defineState('overstockAuditMain', {
    url: '/overstockAudit',
    page: OverstockAuditMainPage,
    controller: OverstockAuditMainController,
  }),
  defineState('overstockAuditResults', {
    url: '/overstockAuditResults',
    cache: false,
    page: OverstockAuditResultsPage,
    controller: OverstockAuditResultsController,
  }),
  defineState('overstockAuditCatResults', {
    url: '/overstockAuditCatResults',
    params: ['wanted'],
    cache: false,
    page: OverstockAuditResultsPage,
    controller: OverstockAuditCategoryResultsController,
  }),
  defineState('overstockAuditItemView', {
    url: '/overstockAuditItemView',
    params: ['wanted'],
    cache: false,
    page: OverstockAuditItemViewPage,
    controller: OverstockAuditItemViewController,
  }),
])

/**
 * Holds one import function for each matching locale file, so no text is loaded until its function
 * is called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
