/*
 * Ties each of the three printing screens to its page and controller. `configureStates` runs as a
 * side effect of the import, so loading this module is what registers the screens.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { BatchQueueController } from './batch-queue.controller'
import BatchQueuePage from './batch-queue.vue'
import { PrintSignsController } from './print-signs.controller'
import PrintSignsPage from './print-signs.vue'
import { PrinterSetupController } from './printer-setup.controller'
import PrinterSetupPage from './printer-setup.vue'

routerHelper.configureStates([
  defineState('printer-setup', {
    cache: 'always',
    page: PrinterSetupPage,
    controller: PrinterSetupController,
  }),
  defineState('print-signs', {
    cache: 'always',
    // The UPC ties a cached screen to its item. Without an item the result is undefined.
    isAbout: ({ item }) => item?.upc,
    page: PrintSignsPage,
    controller: PrintSignsController,
  }),
  defineState('batch-queue', {
    cache: false,
    page: BatchQueuePage,
    controller: BatchQueueController,
  }),
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
