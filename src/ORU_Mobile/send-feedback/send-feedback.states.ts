import type { StateDefinition } from '../core/screens/screen'
import { SendFeedbackController } from './send-feedback.controller'
import SendFeedbackPage from './send-feedback.vue'

export const sendFeedbackStates: StateDefinition[] = [
  {
    state: 'sendFeedback',
    config: {
      url: '/sendFeedback',
      cache: false,
      page: SendFeedbackPage,
      controller: SendFeedbackController,
    },
  },
]
