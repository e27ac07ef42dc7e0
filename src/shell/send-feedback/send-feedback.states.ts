/*
 * Importing this registers the feedback screen as a pair of page and controller, with the cache
 * setting `always`.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { SendFeedbackController } from './send-feedback.controller'
import SendFeedbackPage from './send-feedback.vue'

routerHelper.configureStates([
  defineState('sendFeedback', {
    cache: 'always',
    page: SendFeedbackPage,
    controller: SendFeedbackController,
  }),
])
