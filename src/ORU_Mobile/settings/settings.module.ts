import { routerHelper } from '../blocks/router-helper'
import { settingsStates } from './settings.states'

routerHelper.configureStates(settingsStates)
