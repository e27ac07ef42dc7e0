/*
 * Importing this module registers the review screen with its page and controller. The locale files
 * are exported as functions that load each one on demand.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { FreshAuditCountReviewController } from './fresh-audit-count-review.controller'
import CountReviewPage from './fresh-audit-count-review.vue'

routerHelper.configureStates([
  defineState('freshAuditCountReview', {
    cache: 'always',
    page: CountReviewPage,
    controller: FreshAuditCountReviewController,
  }),
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
