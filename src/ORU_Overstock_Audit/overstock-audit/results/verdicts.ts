import type { TextKey } from '@/ORU_Mobile/core/text'
import { StockStatus, type StockStatusEntry } from '@/ORU_Mobile/services/overstock-audit-stockstatus.data'

/** How overstock can be judged, in the order of buttons, figures and charts. */
export const verdicts: readonly (StockStatusEntry & { name: TextKey })[] = [
  { ...StockStatus.fit, name: 'fitText' },
  { ...StockStatus.mod, name: 'modIntText' },
  { ...StockStatus.other, name: 'otherText' },
]
