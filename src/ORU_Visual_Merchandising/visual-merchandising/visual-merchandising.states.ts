/*
 * Registers the visualMerch state on import, with caching off and startsAfresh on, and pairs the
 * page with the controller that supplies its address.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { VisualMerchController } from './visual-merchandising.controller'
import VisualMerchPage from './visual-merchandising.vue'

routerHelper.configureStates([
  defineState('visualMerch', {
    url: '/visualMerch',
    cache: false,
    startsAfresh: true,
    page: VisualMerchPage,
    controller: VisualMerchController,
  }),
])
