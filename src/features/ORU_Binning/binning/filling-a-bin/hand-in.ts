import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { quantityOf } from '@/core/formats/quantity'
import { logged } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { binned, settleList, type BinItemList, type BinnedItem, type NamedBin } from '@/shared/bins/binned'
import { tellItemFailure } from '@/shared/bins/scanned-items'
import { BinningServices } from '../../services/binning.service'

export const SECTION = 'BinningMain'

const into = ({ sgln }: NamedBin) => `into ${sgln}`

/** What a former list has put into the bin without an answer. Whoever scans it again is to hear of it. */
export async function binnedBefore(bin: NamedBin): Promise<BinnedItem[]> {
  const made = await binned.settle(into(bin)).catch(() => [])
  return made.flatMap(({ items }) => items)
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
  const binning = binned.make({ about: [id, into(bin)], bin, items }, () =>
    logged(SECTION, BinningServices.FinalizeBin, { sgln: bin.sgln, itemList }),
  )
  return succeeds(bin.bin, binning, tellItemFailure)
}
