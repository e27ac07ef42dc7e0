import type { TextKey } from '@/core/text'
import { StockStatus, type StockStatusEntry } from './stock-status'

/** The verdicts that the associate can choose, in the order of buttons, figures and charts. */
export const verdicts: readonly (StockStatusEntry & { name: TextKey })[] = [
  { ...StockStatus.fit, name: 'fitText' },
  { ...StockStatus.mod, name: 'modIntText' },
  { ...StockStatus.other, name: 'otherText' },
]
