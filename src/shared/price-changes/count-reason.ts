import { settings } from '@/core/settings'
import { textOrWords } from '@/core/text'

/** Why an item must be counted before its price changes. Some reasons name whom to call. */
export const countReasonText = (reason: string) =>
  textOrWords(reason).replace('^^^', () => settings.supportLine)
