/*
 * Importing this module registers the state `print-mod-label` with its page and controller, so
 * `load` needs no further call.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { PrintModLabelController } from './print-mod-label.controller'
import PrintModLabelPage from './print-mod-label.vue'

routerHelper.configureStates([
  defineState('print-mod-label', {
    page: PrintModLabelPage,
    controller: PrintModLabelController,
  }),
])
