import { defineState } from '../core/screens/define-state'
import { LandingPageController } from './landing-page.controller'
import LandingPage from './landing-page.vue'

export const landingPageStates = [
  defineState('landingPage', {
    url: '/landingPage',
    home: true,
    page: LandingPage,
    controller: LandingPageController,
  }),
]
