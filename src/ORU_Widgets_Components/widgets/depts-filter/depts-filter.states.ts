/*
 * Registers the `deptsFilter` state with its address, parameter, page and controller. It exports
 * nothing: importing it is what makes the state known.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { DeptsFilterController } from './depts-filter.controller'
import DeptsFilterPage from './depts-filter.vue'

routerHelper.configureStates([
  defineState('deptsFilter', {
    url: '/deptsFilter',
    params: ['deptsToFilter'],
    cache: false,
    page: DeptsFilterPage,
    controller: DeptsFilterController,
  }),
])
