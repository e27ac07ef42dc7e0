import { logged } from '@/kit/ask-back-end'
import { BinningServices } from '../../services/binning.service'

interface Before {
  sgln: string
  item: { upc: string | number }
  quantity?: string | number
}

/** Whether a bin holds more of an item than it did. That tells what became of a change that got no answer. */
export async function holdsMore(appSection: string, { sgln, item, quantity = 0 }: Before): Promise<boolean> {
  const asked = { upc: String(item.upc), sgln }
  const { currentBinQty = 0 } = await logged(appSection, BinningServices.GetItemInfoForBin, asked)
  return Number(currentBinQty) > Number(quantity)
}
