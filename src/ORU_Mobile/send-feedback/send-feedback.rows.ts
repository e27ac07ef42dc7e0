/*
 * Plain data that gives the controller path of `sendFeedback`, which needs no services or widgets.
 */
import type { FeatureRows } from '../core/app-module.constant'

export default {
  module: 'oru.sendFeedback',
  states: {
    sendFeedback: {
      controller: 'ORU_Mobile/send-feedback/send-feedback.controller',
      services: [],
      widgets: [],
    },
  },
} satisfies FeatureRows
