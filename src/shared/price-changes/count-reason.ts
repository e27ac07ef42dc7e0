import { settings } from '@/core/settings'
import { textOrWords } from '@/core/text'

/** The reason why an item must be counted before its price changes. Some texts name the support line. */
export const countReasonText = (reason: string) =>
  textOrWords(reason).replace('^^^', () => settings.supportLine)
