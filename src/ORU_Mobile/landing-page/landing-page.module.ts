/*
 * Registers the landing page's states under 'landingPage' when it is imported.
 */
import { routerHelper } from '../blocks/router-helper'
import { landingPageStates } from './landing-page.states'

routerHelper.configureStates(landingPageStates, 'landingPage')
