/*
 * Registers the three printing screens with the router as a side effect of being imported, which
 * the feature's load does. All of them set cache to false. The printer setup takes itemInfo under
 * params, outside its address pattern, while its other parameters stand in the address.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { BatchQueueController } from './batch-queue.controller'
import BatchQueuePage from './batch-queue.vue'
import { PrintSignsController } from './print-signs.controller'
import PrintSignsPage from './print-signs.vue'
import { PrinterSetupController } from './printer-setup.controller'
import PrinterSetupPage from './printer-setup.vue'

routerHelper.configureStates([
  defineState('printer-setup', {
    url: '/printer-setup?labelContext&labelId&modItem',
    params: ['itemInfo'],
    cache: false,
    page: PrinterSetupPage,
    controller: PrinterSetupController,
  }),
  defineState('print-signs', {
    url: '/print-signs',
    cache: false,
    page: PrintSignsPage,
    controller: PrintSignsController,
  }),
  defineState('batch-queue', {
    url: '/batch-queue?state&upc',
    cache: false,
    page: BatchQueuePage,
    controller: BatchQueueController,
  }),
])

/**
 * The pattern climbs one folder, since the translations lie beside this folder and not in it. Each
 * match is a loader, called when its locale is needed.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
