import type { StateDefinition } from '../core/screens/screen'
import { LandingPageController } from './landing-page.controller'
import LandingPage from './landing-page.vue'

export const landingPageStates: StateDefinition[] = [
  {
    state: 'landingPage',
    config: { url: '/landingPage', home: true, page: LandingPage, controller: LandingPageController },
  },
]
