import { appScope } from '@/core/app-scope'
import { text } from '@/core/text'

/** The name of this feature in the usage log. */
export const SECTION = 'Long Term Outs'

export const titleOfOuts = () => text(appScope.international ? 'myDCOutsIntl' : 'myDCOuts')
