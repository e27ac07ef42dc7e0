/*
 * Registers the four picking screens when it is imported: the departments, their bins, and one
 * screen each for picking from a bin in a club and in a store.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { PickingBinsController } from './picking-bins.controller'
import BinsPage from './picking-bins.vue'
import { PickingDeptsController } from './picking-depts.controller'
import DeptsPage from './picking-depts.vue'
import { PickingMainKorvoController } from './picking-main-korvo.controller'
import MainKorvoPage from './picking-main-korvo.vue'
import { PickingMainTallisController } from './picking-main-tallis.controller'
import MainTallisPage from './picking-main-tallis.vue'

// deptNbr carries either numbers joined by commas or 'all'. pickingMainKorvo is the one state here
// that does not set `cache: false`, and its controller asks for the picks on every entry instead
// of once on start.
routerHelper.configureStates([
  defineState('pickingDepts', {
    url: '/pickingDepts',
    cache: false,
    page: DeptsPage,
    controller: PickingDeptsController,
  }),
  defineState('pickingBins', {
    url: '/pickingBins?deptNbr',
    cache: false,
    page: BinsPage,
    controller: PickingBinsController,
  }),
  defineState('pickingMainTallis', {
    url: '/pickingMainTallis?sgln&sensitivityLevel',
    cache: false,
    page: MainTallisPage,
    controller: PickingMainTallisController,
  }),
  defineState('pickingMainKorvo', {
    url: '/pickingMainKorvo?sgln&sensitivityLevel&pageTitle',
    page: MainKorvoPage,
    controller: PickingMainKorvoController,
  }),
])

/**
 * Each entry is a function that imports its locale file when called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
