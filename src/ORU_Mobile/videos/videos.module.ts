import { routerHelper } from '../blocks/router-helper'
import { videosStates } from './videos.states'

routerHelper.configureStates(videosStates)
