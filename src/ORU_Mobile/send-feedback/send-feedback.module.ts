import { routerHelper } from '../blocks/router-helper'
import { sendFeedbackStates } from './send-feedback.states'

routerHelper.configureStates(sendFeedbackStates)
