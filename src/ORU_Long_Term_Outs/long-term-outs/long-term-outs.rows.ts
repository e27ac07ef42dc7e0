/*
 * Tells the app-wide table which scripts stand behind the two screens of this feature. Both
 * screens list the same service name, and `servicePaths` resolves that name to two scripts, the
 * service and its adapter.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Long_Term_Outs/long-term-outs'
const services = ['LongTermOutsServices']

export default {
  module: 'oru.longTermOuts',
  states: {
    longTermOutsDepts: {
      controller: `${folder}/long-term-outs-depts.controller`,
      services,
      widgets: ['Filter'],
    },
    longTermOutsMain: {
      controller: `${folder}/long-term-outs-main.controller`,
      services,
      widgets: ['ItemInfoBasicCard'],
    },
  },
  servicePaths: {
    LongTermOutsServices: [
      'ORU_Long_Term_Outs/services/longTermOuts.service',
      'ORU_Long_Term_Outs/services/adapters/longTermOuts-adapter.service',
    ],
  },
} satisfies FeatureRows
