/*
 * Registers the page and its controller under the name `deptsFilter` as a side effect of being
 * imported by `load`.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { DeptsFilterController } from './depts-filter.controller'
import DeptsFilterPage from './depts-filter.vue'

routerHelper.configureStates([
  defineState('deptsFilter', {
    cache: 'always',
    page: DeptsFilterPage,
    controller: DeptsFilterController,
  }),
])
