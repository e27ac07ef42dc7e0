import type { Ref } from 'vue'
import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { wasUnanswered } from '@/back-end/service-error'
import { quantityOf, sum } from '@/core/formats/quantity'
import { logged } from '@/kit/ask-back-end'
import { BinningServices } from '../../services/binning.service'
import { holdsMore } from './holds-more'

export const SECTION = 'BinningMain'

type Counted = ItemForBin & { binDefaultQty: number }

/**
 * Puts what is listed into the bin. What got no answer may be there all the same: before the next try the books tell,
 * and it leaves the list, so that nothing is put there twice.
 */
export function useHandIn(itemList: Ref<ItemForBin[]>, sgln: string) {
  let unanswered: Counted[] = []
  const isInBin = ({ item, currentBinQty: quantity }: ItemForBin) =>
    holdsMore(SECTION, { sgln, item, quantity })

  return async function handIn() {
    if (unanswered[0] && (await isInBin(unanswered[0]))) unanswered.forEach(takeOff)
    unanswered = []
    const counted = itemList.value.map((entry) => ({ ...entry, binDefaultQty: countOf(entry) }))
    if (!counted.length) return
    try {
      await logged(SECTION, BinningServices.FinalizeBin, { sgln, itemList: counted })
    } catch (failure) {
      if (wasUnanswered(failure)) unanswered = counted.filter(({ binDefaultQty }) => binDefaultQty > 0)
      throw failure
    }
  }

  /** The associate may have added more of it meanwhile, which is still to be put there. */
  function takeOff({ item: { upc }, binDefaultQty, currentBinQty = '0' }: Counted) {
    itemList.value = itemList.value.filter((entry) => {
      if (entry.item.upc !== upc) return true
      entry.item.displayQuantity = sum(countOf(entry), -binDefaultQty)
      entry.currentBinQty = String(sum(currentBinQty, binDefaultQty))
      return entry.item.displayQuantity > 0
    })
  }
}

const countOf = ({ item }: ItemForBin) => quantityOf(item.displayQuantity) ?? 0
