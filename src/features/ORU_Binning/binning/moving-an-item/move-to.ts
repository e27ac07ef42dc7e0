import { BinningServicesPublic } from '@/back-end/operations/binning'
import { text, type TextKey } from '@/core/text'
import { answerTo, loggedTogether } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { settled } from '@/kit/former-changes'
import { $kvModal } from '@/kit/dialogs/modal'
import { binSelectionOf, type BinSelection } from '@/shared/bins/bin-selection'
import { aboutPut, binned, heldIn, tellHeld, type NamedBin } from '@/shared/bins/binned'
import type { ItemToMove } from '@/shared/bins/move-item'
import { BinningServices } from '../../services/binning.service'

export const SECTION = 'MoveItemBinList'

/** Puts an item into another bin, and tells whether it is out of the associate's hands. */
export async function moveTo(moved: ItemToMove, bin: BinSelection): Promise<boolean> {
  const { item: entry, from, list, qty } = moved
  const { item } = entry
  const former = await settled(item.description, binned, list, aboutPut(item.upc))
  if (!former) return false
  const other = former.find(({ bin: at }) => at.sgln !== from.sgln)
  if (other) {
    // From another list, it may have been another one of them.
    const isIt = [other.about].flat().includes(list)
    const put = other.items.find(({ upc }) => upc === item.upc)!
    if (!isIt || other.bin.sgln !== bin.sgln) await tellHeld(entry, other.bin, put)
    return isIt
  }

  const held = moved.isInHand
    ? await answerTo(heldIn(from, item.upc), telling('errRemoveItemFromBin'), { isChange: true })
    : 0
  if (held === undefined) return false
  const inHand = { sgln: from.sgln, item }
  const binItem = (at: NamedBin, binQty: number) => ({ sgln: at.sgln, binQty, itemList: [item] as const })
  const call = loggedTogether(SECTION, held ? inHand : binItem(bin, qty))
  const change = (at: NamedBin, quantity: number, before: number | undefined, make: () => Promise<unknown>) =>
    binned.make(
      {
        about: [list, ...(quantity > 0 ? [aboutPut(item.upc)] : [])],
        bin: at,
        items: [{ upc: item.upc, quantity, held: before }],
      },
      make,
    )
  const putInto = (at: NamedBin, quantity: number, before?: number) =>
    change(at, quantity, before, () => call(BinningServices.FinalizeBin, binItem(at, quantity)))

  // What was taken out lies in no bin until it is put into the next one: nobody gives up between the two.
  const wait = { canCancel: !held }
  if (held) {
    const removal = change(from, -held, held, () => call(BinningServicesPublic.RemoveItemFromBin, inHand))
    if (!(await succeeds(item.description, removal, telling('errRemoveItemFromBin'), wait))) return false
  }
  let isRefused = false
  const { qty: before } = moved.binList.find((listed) => binSelectionOf(listed)?.sgln === bin.sgln)!
  const putting = putInto(bin, qty, before)
  if (await succeeds(item.description, putting, () => void (isRefused = true), wait)) return true
  if (!isRefused) return false
  const isBack =
    !held || (await succeeds(item.description, putInto(from, held, 0), telling('inNoBin', item), wait))
  if (isBack) telling('errAddItemToBin')()
  return false
}

const telling =
  (key: TextKey, { description = '' } = {}) =>
  () =>
    $kvModal.start({ title: text('errText'), content: text(key, { '^^^': description }) })
