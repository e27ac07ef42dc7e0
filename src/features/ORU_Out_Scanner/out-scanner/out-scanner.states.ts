/*
 * Registers the two scanner screens, each with its page and controller, as a side effect of being
 * imported. Both opt out of the cache.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { OutScannerMainController } from './out-scanner-main.controller'
import MainPage from './out-scanner-main.vue'
import { OutScannerReportController } from './out-scanner-report.controller'
import ReportPage from './out-scanner-report.vue'

routerHelper.configureStates([
  defineState('outScannerMain', {
    cache: false,
    page: MainPage,
    controller: OutScannerMainController,
  }),
  defineState('outScannerReport', {
    cache: false,
    page: ReportPage,
    controller: OutScannerReportController,
  }),
])

/**
 * Maps each path to a function that imports that locale file, so no translation loads before it is
 * called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
