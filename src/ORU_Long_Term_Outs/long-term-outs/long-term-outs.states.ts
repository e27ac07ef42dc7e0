/*
 * Registers the feature's two screens with the router as a side effect of being imported, so the
 * import has to happen before either can be opened. Both have `cache: false`. The department and
 * its number of outs travel in the second screen's address.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { LongTermOutsDeptsController } from './long-term-outs-depts.controller'
import DeptsPage from './long-term-outs-depts.vue'
import { LongTermOutsMainController } from './long-term-outs-main.controller'
import MainPage from './long-term-outs-main.vue'

routerHelper.configureStates([
  defineState('longTermOutsDepts', {
    url: '/longTermOutsDepts',
    cache: false,
    page: DeptsPage,
    controller: LongTermOutsDeptsController,
  }),
  defineState('longTermOutsMain', {
    url: '/longTermOutsMain?deptNbr&numOuts',
    cache: false,
    page: MainPage,
    controller: LongTermOutsMainController,
  }),
])

/**
 * Not eager: each entry is a function that loads its locale file when called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
