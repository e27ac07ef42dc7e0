import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { aisleLocStates } from './aisle-loc.states'

routerHelper.configureStates(aisleLocStates)
