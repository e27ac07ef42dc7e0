/*
 * Supplies the feature's name for the usage log and its title on the screen.
 */
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { text } from '@/ORU_Mobile/core/text'

/** In the usage log. */
export const SECTION = 'Long Term Outs'

/**
 * A function, so that the market and the language are looked up at each call.
 */
export const titleOfOuts = () => text(appScope.international ? 'myDCOutsIntl' : 'myDCOuts')
