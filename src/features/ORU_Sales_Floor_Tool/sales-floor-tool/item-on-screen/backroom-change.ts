import { appCache } from '@/core/app-cache'

/** What the bins of an item hold, if a count has found another quantity than the one on record. */
interface BackroomQtyChange {
  updatedBRQty: number
  totalBROHQty: number
  itemNbr: string
}

const KEY = 'BRQtyDetails'

/** Passed from the screen that counts an item to the item screen. */
export const backroomChange = {
  get: () => appCache().get<BackroomQtyChange>(KEY),
  set: (change: BackroomQtyChange) => appCache().add(KEY, change),
  forget: () => appCache().remove(KEY),
}
