import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { quantityOf } from '@/core/formats/quantity'
import { text } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { seenAt, settled, succeeds, tellMade } from '@/kit/changes'
import {
  binChange,
  binned,
  settleList,
  tellPut,
  type BinChange,
  type BinItemList,
  type NamedBin,
} from '@/shared/bins/binned'
import { tellNotTaken } from '@/shared/bins/deleted-bins'
import { tellItemFailure } from '@/shared/bins/scanned-items'
import { BinningServices } from '../../services/binning.service'

export const SECTION = 'BinningMain'

/**
 * Checks whether an earlier request without a reply has put this item into the bin. If so, a message says so and this
 * scan doesn't count. The next scan of the item counts as more of it.
 */
export async function isPutBefore({ item: { upc } }: ItemForBin, { sgln }: NamedBin): Promise<boolean> {
  const puts = binned.all().filter((one) => one.upc === upc && one.quantity > 0)
  const isHere = ({ bin }: BinChange) => bin.sgln === sgln
  void tellPutElsewhere(puts.filter((put) => !isHere(put)))
  const made = await settled(binned, ...puts.filter(isHere).map(({ about }) => about))
  for (const put of made ?? []) await tellPut(put, 'scanNotTaken')
  return !made || made.length > 0
}

/** Another bin doesn't keep this one from being filled, so the associate neither waits for this nor is asked. */
async function tellPutElsewhere(puts: readonly BinChange[]) {
  const settling = puts.map(({ about }) => binned.settle(about).catch(() => []))
  tellMade((await Promise.all(settling)).flat())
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
  const whenRefused = (failure: unknown) => void tellNotTaken(bin, failure, () => tellItemFailure(failure))
  return succeeds(seenAt(name, bin.bin), change, whenRefused)
}
