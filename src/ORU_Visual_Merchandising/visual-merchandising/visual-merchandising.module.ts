import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { visualMerchandisingStates } from './visual-merchandising.states'

routerHelper.configureStates(visualMerchandisingStates)
