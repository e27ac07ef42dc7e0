/*
 * Ties each state of the backroom tool to its address, page and controller, and hands out the
 * loaders of the tool's texts. Registration happens as a side effect of importing, so the states
 * exist once the module's load has resolved. The names after the question mark are the parameters
 * a controller can read from its screen, such as deptNbr and zone. The bins page serves two
 * states, whose controllers therefore have to return what that one page needs.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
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

routerHelper.configureStates([
  defineState('backroomToolStart', {
    url: '/backroomToolStart',
    startsAfresh: true,
    page: StartPage,
    controller: BackroomToolStartController,
  }),
  defineState('backroomToolDepts', {
    url: '/backroomToolDepts',
    cache: false,
    page: DeptsPage,
    controller: BackroomToolDeptsController,
  }),
  defineState('backroomToolBins', {
    url: '/backroomToolBins?deptNbr',
    cache: false,
    page: BinsPage,
    controller: BackroomToolBinsController,
  }),
  defineState('backroomToolSwBins', {
    url: '/backroomToolSwBins?deptNbr&backState&desc&sectionID&zone&aisle&section',
    cache: false,
    page: BinsPage,
    controller: BackroomToolSwBinsController,
  }),
  defineState('backroomToolMain', {
    url: '/backroomToolMain?sgln&sensitivityLevel&backState&binName&inlsgln&view&binType&packingLevel',
    page: MainPage,
    controller: BackroomToolMainController,
  }),
  defineState('backroomFreshMain', {
    url: '/new-fresh-main?upc',
    params: ['oruItem'],
    page: FreshMainPage,
    controller: BackroomToolFreshMainController,
  }),
  defineState('backroom-tool-picks', {
    url: '/backroom-tool-picks?sgln',
    cache: false,
    page: PicksPage,
    controller: BackroomToolPicksController,
  }),
])

/**
 * Vite turns the pattern into a map from path to a function that imports the file when called, so
 * no locale is loaded before it is wanted. A new file such as
 * ../translate/backroom-tool/locale-es.json is picked up at the next build without a change here.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
