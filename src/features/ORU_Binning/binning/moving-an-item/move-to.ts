/*
 * Changes which bin an item is in, and reports whether it ended up in the chosen one. `moveTo`
 * waits for earlier changes first, then learns how much the old bin holds and, if asked to,
 * whether the new bin's count must be given up. A move is a removal followed by an addition, both
 * made by the inner `change`. If the addition is refused, the item is put back into the old bin.
 */
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { markup } from '@/core/markup'
import { text, type TextKey } from '@/core/text'
import { answerTo, loggedTogether, type WhenFailed } from '@/kit/ask-back-end'
import { seenAt, settled, succeeds } from '@/kit/changes'
import { $kvModal } from '@/kit/dialogs/modal'
import { expectContent } from '@/shared/bins/bin-content'
import { binSelectionOf, type BinSelection } from '@/shared/bins/bin-selection'
import { binChange, binned, heldIn, inBin, settleList, type NamedBin } from '@/shared/bins/binned'
import { tellNotTaken } from '@/shared/bins/deleted-bins'
import { deletePrecount, isPrecounted } from '@/shared/bins/precount'
import type { ItemToMove } from '@/shared/bins/move-item'
import { BinningServices } from '../../services/binning.service'

export const SECTION = 'MoveItemBinList'

/** Puts an item into another bin, and returns whether it is there now. */
export async function moveTo(
  { item: entry, binList, list, qty, asksAboutPrecount = false }: ItemToMove,
  bin: BinSelection,
): Promise<boolean> {
  const { item } = entry
  const { bin: from, isCount, movedTo } = list
  // This isn't awaited yet, so the question runs beside the steps below until `await counting`
  // reads its answer.
  const counting = asksAboutPrecount && isPrecounted(bin.sgln, SECTION)
  const former = await settleList(list, { upc: item.upc, into: bin.sgln })
  if (!former) return false
  // Puts reported by `settleList` take the place of a new move, and the result is whether one of
  // them went into this bin. An empty list lets the move go ahead.
  if (former.length) return former.some((put) => put.bin.sgln === bin.sgln)
  const changed = isCount ? [bin, from] : [bin]
  if (!(await settled(binned, ...changed.map(({ sgln }) => inBin(sgln, item.upc))))) return false

  // 0 means that nothing has to be removed, so the item is just added. Undefined means that no
  // quantity is known, and then no bin may be changed.
  const held = isCount
    ? await answerTo(heldIn(from, item.upc), telling('errRemoveItemFromBin'), { isChange: true })
    : 0
  const isCounted = await counting
  if (held === undefined || isCounted === undefined) return false
  if (isCounted && !(await givesUpCount(bin))) return false
  const inHand = { sgln: from.sgln, item }
  const binItem = (at: NamedBin, binQty: number) => ({ sgln: at.sgln, binQty, itemList: [item] as const })
  const call = loggedTogether(SECTION, held ? inHand : binItem(bin, qty))

  // Makes one change in one bin. A negative quantity becomes a removal, whose request carries no
  // quantity; otherwise the item is added.
  async function change(
    at: NamedBin,
    quantity: number,
    before: number | undefined,
    whenRefused: WhenFailed,
  ): Promise<boolean> {
    const move = held ? { from: from.sgln, into: bin.sgln, to: bin.bin } : undefined
    const sent = { ...binChange(at, item, quantity, before), move }
    const make = () =>
      binned.make<unknown>(sent, () =>
        quantity < 0
          ? call(BinningServicesPublic.RemoveItemFromBin, inHand)
          : call(BinningServices.FinalizeBin, binItem(at, quantity)),
      )
    // Between the two requests the item is in no bin, so the move can't be cancelled halfway.
    const isMade = await succeeds(seenAt(sent.name, at.bin), make, whenRefused, { canCancel: !held })
    // This holds for the removal and for putting the item back, so -1 and +1 cancel out. It runs
    // whether or not the change succeeded.
    if (at === from) {
      expectContent(from.sgln, quantity < 0 ? -1 : 1)
      entry.currentBinQty = undefined
    }
    return isMade
  }

  // The chosen bin has to be in `binList`, otherwise this line throws.
  const { qty: before } = binList.find((listed) => binSelectionOf(listed)?.sgln === bin.sgln)!
  if (held && !(await change(from, -held, held, telling('errRemoveItemFromBin')))) return false
  movedTo.add(bin.sgln)
  const tellNotAdded = (failure?: unknown) => void tellNotTaken(bin, failure, telling('errAddItemToBin'))
  if (!held) return change(bin, qty, before, tellNotAdded)

  /** Puts the item into a bin. The caller explains a refusal. */
  async function put(into: NamedBin, quantity: number, present: number | undefined) {
    let isRefused = false
    const isMade = await change(into, quantity, present, () => void (isRefused = true))
    return { isMade, isRefused }
  }
  // With 12 held and a `qty` of 10, the old bin gets -12 and this one +10. If the +10 is refused,
  // the old bin gets +12, counted from 0.
  const there = await put(bin, qty, before)
  if (!there.isRefused) return there.isMade
  const back = await put(from, held, 0)
  if (back.isMade) tellNotAdded()
  if (back.isRefused) telling('inNoBin', item)()
  return false
}

/**
 * Waits until the dialog has closed; any way out but the right button gives false. Deleting the
 * count is started here but not awaited.
 */
async function givesUpCount({ bin, sgln }: BinSelection) {
  let isGivenUp = false
  await $kvModal.start({
    title: text('movePrecountedBin'),
    content: markup`${text('confirmMove', { '^^^': bin })}<br><br>${text('movePrecountedBinDesc')}`,
    hasTwoButtons: true,
    rightBtnText: text('moveTxt').toUpperCase(),
    rightBtnType: 'bad',
    rightBtnAction() {
      isGivenUp = true
      void deletePrecount(sgln, SECTION)
    },
  }).closed
  return isGivenUp
}

/**
 * Returns a handler, so nothing shows until that is called, as in `telling('inNoBin', item)()`.
 * The description replaces `^^^` in the text.
 */
const telling =
  (key: TextKey, { description = '' } = {}) =>
  () =>
    $kvModal.start({ title: text('errText'), content: text(key, { '^^^': description }) })
