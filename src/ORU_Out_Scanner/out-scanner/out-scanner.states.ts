/*
 * Registers the two screens of the out-scanner when it is imported, each with its address, page
 * and controller, and exports the loaders of its translations.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { OutScannerMainController } from './out-scanner-main.controller'
import MainPage from './out-scanner-main.vue'
import { OutScannerReportController } from './out-scanner-report.controller'
import ReportPage from './out-scanner-report.vue'

routerHelper.configureStates([
  defineState('outScannerMain', {
    url: '/outScannerMain',
    cache: false,
    page: MainPage,
    controller: OutScannerMainController,
  }),
  defineState('outScannerReport', {
    url: '/outScannerReport',
    cache: false,
    page: ReportPage,
    controller: OutScannerReportController,
  }),
])

/**
 * Without the eager option, the glob gives a map from each path to a function that imports the
 * file when called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
