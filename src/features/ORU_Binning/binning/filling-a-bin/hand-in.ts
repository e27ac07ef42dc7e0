import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { quantityOf } from '@/core/formats/quantity'
import { logged } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { settled } from '@/kit/former-changes'
import {
  aboutPut,
  binned,
  settleList,
  tellHeld,
  type BinItemList,
  type BinnedItem,
  type NamedBin,
} from '@/shared/bins/binned'
import { tellItemFailure } from '@/shared/bins/scanned-items'
import { BinningServices } from '../../services/binning.service'

export const SECTION = 'BinningMain'

/**
 * Tells whether a former list has put an item into a bin without an answer. Whoever scans it again hears of that, and it
 * counts as put there. If there is more of it, the next scan counts.
 */
export function usePutBefore() {
  const made: { bin: NamedBin; put: BinnedItem }[] = []
  return async (entry: ItemForBin): Promise<boolean> => {
    const { upc, description } = entry.item
    const former = await settled(description, binned, aboutPut(upc))
    if (!former) return true
    made.push(...former.flatMap(({ bin, items }) => items.map((put) => ({ bin, put }))))
    const known = made.find(({ put }) => put.upc === upc)
    if (!known) return false
    made.splice(made.indexOf(known), 1)
    await tellHeld(entry, known.bin, known.put)
    return true
  }
}

/** Puts what is listed into the bin, but for what is there already. */
export async function handIn(list: BinItemList<ItemForBin>): Promise<boolean> {
  if (!(await settleList(list))) return false
  const { id, bin } = list
  const itemList = list.entries().map((entry) => ({ ...entry, binDefaultQty: list.countOf(entry) }))
  if (!itemList.length) return true
  const items = itemList.map(({ item: { upc }, binDefaultQty: quantity, currentBinQty }) => ({
    upc,
    quantity,
    held: quantityOf(currentBinQty),
  }))
  const binning = binned.make({ about: [id, ...items.map(({ upc }) => aboutPut(upc))], bin, items }, () =>
    logged(SECTION, BinningServices.FinalizeBin, { sgln: bin.sgln, itemList }),
  )
  return succeeds(bin.bin, binning, tellItemFailure)
}
