import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { salesFloorToolStates } from './sales-floor-tool.states'

routerHelper.configureStates(salesFloorToolStates)
