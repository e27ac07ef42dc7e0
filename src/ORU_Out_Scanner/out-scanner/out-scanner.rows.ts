/*
 * Plain data that maps the two out-scanner states to their controllers and dependencies.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Out_Scanner/out-scanner'

/**
 * The report lists no service directly: it names `OutReportService` as a widget, whose
 * `serviceDeps` lead to `OutScannerServices` and its path.
 */
export default {
  module: 'oru.outScanner',
  states: {
    outScannerMain: {
      controller: `${folder}/out-scanner-main.controller`,
      services: [],
      widgets: ['Footer'],
    },
    outScannerReport: {
      controller: `${folder}/out-scanner-report.controller`,
      services: [],
      widgets: ['OutReportService'],
    },
  },
  servicePaths: { OutScannerServices: ['ORU_Out_Scanner/services/outScanner.service'] },
  widgetPaths: {
    OutReportService: { path: `${folder}/out-report.service`, serviceDeps: ['OutScannerServices'] },
  },
} satisfies FeatureRows
