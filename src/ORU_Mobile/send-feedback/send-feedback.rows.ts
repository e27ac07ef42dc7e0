import type { FeatureRows } from '../core/app-module.constant'

export const sendFeedbackRows: FeatureRows = {
  module: 'oru.sendFeedback',
  load: () => import('./send-feedback.module'),
  texts: [],
  states: {
    sendFeedback: {
      controller: 'ORU_Mobile/send-feedback/send-feedback.controller',
      services: [],
      widgets: [],
    },
  },
}
