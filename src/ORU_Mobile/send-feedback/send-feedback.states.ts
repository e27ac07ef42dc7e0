import { defineState } from '../core/screens/define-state'
import { SendFeedbackController } from './send-feedback.controller'
import SendFeedbackPage from './send-feedback.vue'

export const sendFeedbackStates = [
  defineState('sendFeedback', {
    url: '/sendFeedback',
    cache: false,
    page: SendFeedbackPage,
    controller: SendFeedbackController,
  }),
]
