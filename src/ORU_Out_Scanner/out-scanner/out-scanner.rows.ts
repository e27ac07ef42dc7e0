import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

export default {
  module: 'oru.outScanner',
  states: {},
  servicePaths: { OutScannerServices: ['ORU_Out_Scanner/services/outScanner.service'] },
} satisfies FeatureRows
