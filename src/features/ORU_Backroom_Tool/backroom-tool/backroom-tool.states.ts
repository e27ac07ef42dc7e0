/*
 * Ties each screen name of the backroom tool to its page and controller. Importing it is enough to
 * register them, because `configureStates` runs as the module is evaluated; the feature's `load`
 * relies on that. The names must match the keys of `places` in the feature module.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { BackroomToolBinsController } from './backroom-tool-bins.controller'
import BinsPage from './backroom-tool-bins.vue'
import { BackroomToolDeptsController } from './backroom-tool-depts.controller'
import DeptsPage from './backroom-tool-depts.vue'
import { BackroomToolFreshMainController } from './backroom-tool-fresh-main.controller'
import FreshMainPage from './backroom-tool-fresh-main.vue'
import { BackroomToolMainController } from './backroom-tool-main.controller'
import MainPage from './backroom-tool-main.vue'
import { BackroomToolPicksController } from './backroom-tool-picks.controller'
import PicksPage from './backroom-tool-picks.vue'
import { BackroomToolStartController } from './backroom-tool-start.controller'
import StartPage from './backroom-tool-start.vue'
import { BackroomToolSwBinsController } from './backroom-tool-sw-bins.controller'

// `backroomToolBins` and `backroomToolSwBins` share `BinsPage`, so both controllers have to return
// whatever that page reads. A change to one of the returned shapes must be checked against the
// other.
routerHelper.configureStates([
  defineState('backroomToolStart', {
    startsAfresh: true,
    page: StartPage,
    controller: BackroomToolStartController,
  }),
  defineState('backroomToolDepts', {
    cache: false,
    page: DeptsPage,
    controller: BackroomToolDeptsController,
  }),
  defineState('backroomToolBins', {
    cache: false,
    page: BinsPage,
    controller: BackroomToolBinsController,
  }),
  defineState('backroomToolSwBins', {
    cache: false,
    page: BinsPage,
    controller: BackroomToolSwBinsController,
  }),
  defineState('backroomToolMain', {
    page: MainPage,
    controller: BackroomToolMainController,
  }),
  defineState('backroomFreshMain', {
    page: FreshMainPage,
    controller: BackroomToolFreshMainController,
  }),
  defineState('backroom-tool-picks', {
    cache: false,
    page: PicksPage,
    controller: BackroomToolPicksController,
  }),
])

/**
 * Without the eager option, Vite turns this into a map from file path to a loading function, so a
 * locale's texts are fetched only when its function is called. The pattern has to stay a literal
 * string.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
