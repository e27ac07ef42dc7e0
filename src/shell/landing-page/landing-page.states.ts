/*
 * Importing this module is enough to register the landing page, with its view and controller, as
 * the home screen.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { LandingPageController } from './landing-page.controller'
import LandingPage from './landing-page.vue'

routerHelper.configureStates(
  [
    defineState('landingPage', {
      home: true,
      page: LandingPage,
      controller: LandingPageController,
    }),
  ],
  'landingPage',
)
