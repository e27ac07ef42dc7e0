/*
 * Registers the audit screen and the three levels of its results as a side effect of being
 * imported. The result screens opt out of the cache, while the audit itself is marked as the only
 * one of its kind.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { OverstockAuditCategoryResultsController } from './overstock-audit-category-results.controller'
import { OverstockAuditItemViewController } from './overstock-audit-itemview.controller'
import OverstockAuditItemViewPage from './overstock-audit-itemview.vue'
import OverstockAuditMainPage from './overstock-audit-main-modified.vue'
import { OverstockAuditMainController } from './overstock-audit-main.controller'
import { OverstockAuditResultsController } from './overstock-audit-results.controller'
import OverstockAuditResultsPage from './overstock-audit-results.vue'

// With isOnlyOne, going to the audit again returns to the open one with its scans, as the test of
// leaving shows. The results by department and by category share one page, so both controllers
// must return results and rows in the same form; only the first adds a filter and days.
routerHelper.configureStates([
  defineState('overstockAuditMain', {
    isOnlyOne: true,
    page: OverstockAuditMainPage,
    controller: OverstockAuditMainController,
  }),
  defineState('overstockAuditResults', {
    cache: false,
    page: OverstockAuditResultsPage,
    controller: OverstockAuditResultsController,
  }),
  defineState('overstockAuditCatResults', {
    cache: false,
    page: OverstockAuditResultsPage,
    controller: OverstockAuditCategoryResultsController,
  }),
  defineState('overstockAuditItemView', {
    cache: false,
    page: OverstockAuditItemViewPage,
    controller: OverstockAuditItemViewController,
  }),
])

/**
 * Holds import functions by path, so a locale file loads only when its function is called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
