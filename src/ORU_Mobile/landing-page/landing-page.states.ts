/*
 * Ties the address /landingPage to its page and controller; importing the module is enough to
 * register the state.
 */
import { routerHelper } from '../blocks/router-helper'
import { defineState } from '../core/screens/define-state'
import { LandingPageController } from './landing-page.controller'
import LandingPage from './landing-page.vue'

routerHelper.configureStates(
  [
    defineState('landingPage', {
      url: '/landingPage',
      home: true,
      page: LandingPage,
      controller: LandingPageController,
    }),
  ],
  'landingPage',
)
