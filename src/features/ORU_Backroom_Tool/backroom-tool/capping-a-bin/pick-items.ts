import { ref } from 'vue'
import { quantityOf } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { answerToChange } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { Modal } from '@/kit/dialogs/modal'
import { checkHeld, countAgain, expectHeld } from '@/shared/bins/bin-content'
import type { BinSelection } from '@/shared/bins/bin-selection'
import type { BinItemList } from '@/shared/bins/binned'
import { formerPicks, pickFromCount } from '@/shared/picks/bin-picks'
import { askForPick } from '@/shared/picks/pick-popup'
import { asShown, asTold, showQuantity, type CountedItem } from './counted-item'
import { SECTION } from './usage'

/** The pause between two pick dialogs, so that the associate notices the change of item. */
const PAUSE_MS = 200

/** Asks for picks from the items of a bin, one after another. */
export function usePicks(screen: Screen, bin: BinSelection, list: BinItemList<CountedItem>) {
  const waiting = ref(0)
  let turn: Promise<unknown> = Promise.resolve()
  let popup: Modal | undefined
  screen.onLeft(() => popup?.cleanup())

  /** Returns whether the bin still holds the item. That is also true if the item was not picked. */
  async function pick(counted: CountedItem, askedBy: 'System' | 'Manual'): Promise<boolean> {
    const own = turn.then(async () => {
      const former = await formerPicks(bin, counted.item.upc)
      if (!former || former.length) return true
      const offered = offer(counted, bin)
      const isListed = list.entries().some(({ item }) => item.upc === counted.item.upc)
      const isUnchanged = isListed ? checkHeld(list, counted) : () => true
      const quantity = screen.inFront && (await ask(counted, offered, askedBy))
      return !quantity || !(await isUnchanged()) || work(counted, quantity, offered)
    })
    turn = own.then(() => new Promise((resolve) => setTimeout(resolve, PAUSE_MS)))
    waiting.value++
    return own.finally(() => waiting.value--)
  }

  async function ask(counted: CountedItem, quantity: number, metaData: string) {
    const { description, upc, numAndDesc, acctDeptNbr, isBulk } = counted.item
    const answer: { quantity?: number } = {}
    popup = askForPick({
      item: { description, upc, numAndDesc, acctDeptNbr, isBulk },
      quantity,
      onPick: (picked) => (answer.quantity = picked),
      // Further items can be scanned while this dialog is open.
      shouldEnableScanner: true,
      metaData,
    })
    await popup.closed
    return answer.quantity
  }

  async function work(counted: CountedItem, quantity: number, offered: number): Promise<boolean> {
    const { words, make } = pickFromCount(SECTION, bin, counted.item, {
      counted: asTold(counted, counted.item.displayQuantity),
      held: quantityOf(counted.currentBinQty),
      quantity: asTold(counted, quantity),
      offered: asTold(counted, offered),
      rule: counted.pickedByOruRule,
    })
    let refusal: unknown
    const picked = await answerToChange(
      words,
      make,
      () => (refusal = $kvBasicPopup.show({ msg: text('errPickFail') })),
      { lookAgain: () => countAgain(counted) },
    )
    await refusal
    if (!picked) return true
    const left = picked.answer
    $kvToastr.success(text(left > 0 ? 'partPickSuccess' : 'pickSuccess'), 5000)
    showQuantity(counted, left)
    counted.pickableQty = 0
    if (left > 0) void expectHeld(list, counted)
    return left > 0
  }

  return { isAsking: () => waiting.value > 0, pick }
}

/**
 * The quantity that the pick dialog proposes: the need of the sales floor. Without a need it is one case, or one
 * piece in a bin for single pieces.
 */
function offer(counted: CountedItem, { type }: BinSelection): number {
  const { isBulk, casePackQty } = counted.item
  if (counted.pickableQty) return inPieces(counted, asShown(counted, counted.pickableQty))
  return isBulk || type?.toUpperCase() === 'EACH' ? 1 : casePackQty || 1
}

/** Bulk items are offered in half cases, all others in whole pieces. */
const inPieces = ({ item }: CountedItem, quantity: number) =>
  item.isBulk ? quantity : Math.floor(quantity) || 1
