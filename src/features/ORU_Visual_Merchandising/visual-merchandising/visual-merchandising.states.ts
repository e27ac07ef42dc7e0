/*
 * Registers the page and controller of `visualMerch` as a side effect of the import, uncached and
 * starting afresh.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { VisualMerchController } from './visual-merchandising.controller'
import VisualMerchPage from './visual-merchandising.vue'

routerHelper.configureStates([
  defineState('visualMerch', {
    cache: false,
    startsAfresh: true,
    page: VisualMerchPage,
    controller: VisualMerchController,
  }),
])
