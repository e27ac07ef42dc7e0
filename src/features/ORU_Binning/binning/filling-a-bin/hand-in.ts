import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { quantityOf } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { seenAt, settled, succeeds } from '@/kit/changes'
import { tellNews } from '@/kit/still-true'
import { binChange, binned, settleList, tellPut, type BinItemList, type NamedBin } from '@/shared/bins/binned'
import { findBin } from '@/shared/bins/find-bins'
import { tellItemFailure } from '@/shared/bins/scanned-items'
import { BinningServices } from '../../services/binning.service'

export const SECTION = 'BinningMain'

/**
 * Checks whether an earlier request without a reply has put this item into a bin. If so, a message says so and this
 * scan doesn't count. The next scan of the item counts as more of it.
 */
export async function isPutBefore({ item: { upc } }: ItemForBin): Promise<boolean> {
  const puts = binned.all().filter((one) => one.upc === upc && one.quantity > 0)
  const made = await settled(binned, ...puts.map(({ about }) => about))
  for (const put of made ?? []) await tellPut(put, 'scanNotTaken')
  return !made || made.length > 0
}

/** Puts the listed items into the bin, except for those that an earlier request has put there. */
export async function handIn(list: BinItemList<ItemForBin>): Promise<boolean> {
  if (!(await settleList(list))) return false
  const { bin } = list
  const itemList = list.entries().map((entry) => ({ ...entry, binDefaultQty: list.countOf(entry) }))
  if (!itemList.length) return true
  const changes = itemList
    .filter(({ binDefaultQty }) => binDefaultQty)
    .map(({ item, binDefaultQty, currentBinQty }) =>
      binChange(bin, item, binDefaultQty, quantityOf(currentBinQty)),
    )
  const change = () =>
    binned.make(changes, () => logged(SECTION, BinningServices.FinalizeBin, { sgln: bin.sgln, itemList }))
  const all = { '^^^': `${changes.length} ${text('itemsText')}`, '###': bin.bin }
  const name = changes.length === 1 ? changes[0]!.name : text('intoBin', all)
  return succeeds(seenAt(name, bin.bin), change, (failure) => void explain(failure, bin))
}

/** The back end also refuses if a colleague has deleted the bin meanwhile. Then the items need another one. */
async function explain(failure: unknown, { bin, sgln }: NamedBin) {
  const found = await $oruLoading.during(findBin(sgln)).catch(() => undefined)
  if (found && !found.length) void tellNews(text('binDeleted', { '^^^': bin }))
  else tellItemFailure(failure)
}
