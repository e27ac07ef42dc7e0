/*
 * Registers the `print-mod-label` state with its address, parameter, page and controller. It
 * exports nothing: importing it is what makes the state known.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { PrintModLabelController } from './print-mod-label.controller'
import PrintModLabelPage from './print-mod-label.vue'

routerHelper.configureStates([
  defineState('print-mod-label', {
    url: '/print-mod-label',
    params: ['modular'],
    page: PrintModLabelPage,
    controller: PrintModLabelController,
  }),
])
