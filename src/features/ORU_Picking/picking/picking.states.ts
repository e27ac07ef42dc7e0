/*
 * Importing this module registers the four picking screens, each with its page and controller. The
 * registration is a side effect, so it has to run before one of the screens can be opened. The
 * translations are exported as loaders.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import DeptChoice from '@/shared/departments/dept-choice.vue'
import { PickingBinsController } from './picking-bins.controller'
import BinsPage from './picking-bins.vue'
import { PickingDeptsController } from './picking-depts.controller'
import { PickingMainKorvoController } from './picking-main-korvo.controller'
import MainKorvoPage from './picking-main-korvo.vue'
import { PickingMainTallisController } from './picking-main-tallis.controller'
import MainTallisPage from './picking-main-tallis.vue'

routerHelper.configureStates([
  defineState('pickingDepts', {
    cache: false,
    page: DeptChoice,
    controller: PickingDeptsController,
  }),
  defineState('pickingBins', {
    cache: false,
    page: BinsPage,
    controller: PickingBinsController,
  }),
  defineState('pickingMainTallis', {
    cache: false,
    page: MainTallisPage,
    controller: PickingMainTallisController,
  }),
  defineState('pickingMainKorvo', {
    page: MainKorvoPage,
    controller: PickingMainKorvoController,
  }),
])

/**
 * Without the eager option, the glob gives one import function for each path, so a locale file is
 * loaded when its function is called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
