/*
 * Registers the feedback screen as a side effect of being imported, tying its URL to its page and
 * controller.
 */
import { routerHelper } from '../blocks/router-helper'
import { defineState } from '../core/screens/define-state'
import { SendFeedbackController } from './send-feedback.controller'
import SendFeedbackPage from './send-feedback.vue'

routerHelper.configureStates([
  defineState('sendFeedback', {
    url: '/sendFeedback',
    cache: false,
    page: SendFeedbackPage,
    controller: SendFeedbackController,
  }),
])
