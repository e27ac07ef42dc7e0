/*
 * Registers the fresh audit review screen with the router on import, and exports loaders for its
 * texts.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { FreshAuditCountReviewController } from './fresh-audit-count-review.controller'
import CountReviewPage from './fresh-audit-count-review.vue'

routerHelper.configureStates([
  defineState('freshAuditCountReview', {
    url: '/freshAuditCountReview',
    cache: false,
    page: CountReviewPage,
    controller: FreshAuditCountReviewController,
  }),
])

/**
 * Matches the same translate folder as the annual audit states.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
