import { appScope } from '@/core/app-scope'
import { text } from '@/core/text'

/** In the usage log. */
export const SECTION = 'Long Term Outs'

export const titleOfOuts = () => text(appScope.international ? 'myDCOutsIntl' : 'myDCOuts')
