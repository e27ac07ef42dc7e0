import type { ItemToBin } from '@/back-end/adapters/item-for-bin'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { itemForBinOperations } from '@/back-end/operations/item-for-bin'
import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import { text, type TextKey } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { settled } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { BinSelection } from './bin-selection'

export type NamedBin = Pick<BinSelection, 'bin' | 'sgln'>

type Upc = string | number

/** A quantity of an item that is put into a bin or taken out of it. */
export interface BinChange extends Change {
  /** The item and the bin, as `inBin` writes them. */
  about: string
  bin: NamedBin
  upc: Upc
  description: string
  /** Negative if the items are taken out. */
  quantity: number
  /** The quantity in the bin before the change, if it is known. */
  before?: number
  after?: number
  /** Set if this is one of the two steps of a move: the numbers of both bins, and the name of the second one. */
  move?: { from: string; into: string; to: string }
}

/** All that was put into bins or taken out. The quantity in the bin shows whether a change was made. */
export const binned = changesInDoubt<BinChange>({
  name: 'binned',
  now: ({ bin, upc }) => heldIn(bin, upc),
})

/** Identifies an item in a bin. */
export const inBin = (sgln: string, upc: Upc) => `${sgln.trim()} ${Number(upc)}`

export function binChange(
  { bin, sgln }: NamedBin,
  { upc, description }: { upc: Upc; description: string },
  quantity: number,
  before?: number,
  after = before === undefined ? undefined : Math.max(0, sum(before, quantity)),
): BinChange {
  const what = { '^^^': `${Math.abs(quantity)} ${description}`, '###': bin }
  return {
    about: inBin(sgln, upc),
    name: text(quantity < 0 ? 'outOfBin' : 'intoBin', what),
    bin: { bin, sgln: sgln.trim() },
    upc,
    description,
    quantity,
    before,
    // If the quantity is the same before and after the change, it can't show whether the change was made.
    after: after === before ? undefined : after,
  }
}

/** Forgets the changes in doubt for a bin that was counted or deleted since, because they no longer matter. */
export function forgetBinned({ sgln }: NamedBin) {
  const there = binned.all().filter(({ bin }) => bin.sgln === sgln)
  binned.forget(...there.map(({ about }) => about))
}

/** The quantity of an item in a bin, by the books. Fails if the reply has none, because that doesn't mean 0. */
export async function heldIn({ sgln }: NamedBin, upc: Upc): Promise<number> {
  const asked = { upc: String(upc), sgln, forApp: true } as const
  const { currentBinQty } = await logged('Binning', itemForBinOperations.GetItemInfoForBin, asked)
  const held = quantityOf(currentBinQty)
  if (held === undefined) throw new Error('the reply does not tell what the bin holds')
  return held
}

/** An item of a list, with what the back end knows about it in the current bin. */
export interface ListedEntry {
  item: ItemToBin & { description: string; displayQuantity?: ShownQuantity }
  /** The quantity in the bin, by the books. */
  currentBinQty?: string
}

/** The items that were scanned at a bin. */
export interface BinItemList<Entry extends ListedEntry = any> {
  bin: NamedBin
  /** The items are already in the bin and are being counted. Otherwise they are still to be put there. */
  isCount?: boolean
  entries: () => readonly Entry[]
  countOf: (entry: Entry) => number
  /** For a count whose items were not read by `heldIn`: reads the quantity of an item in the books again. */
  readHeld?: (entry: Entry) => Promise<number | undefined>
  /** Sets the quantity that is left. At 0 or less, the item leaves the list. */
  recount: (entry: Entry, left: number) => void
  /** The location numbers of the bins that items of the list were moved to. */
  movedTo: Set<string>
}

/** The item that is to be moved. `into` is the other bin, once the associate has chosen it. */
interface Move {
  upc: Upc
  into?: string
}

/**
 * Finds out which items went into a bin though no reply came, and takes them off the list, so that they aren't put
 * into a second bin. Items scanned since then stay. Returns what has left the list, or undefined if the associate
 * cancels.
 */
export async function settleList<Entry extends ListedEntry>(
  { bin, isCount, entries, countOf, recount, movedTo }: BinItemList<Entry>,
  move?: Move,
): Promise<BinChange[] | undefined> {
  // A count replaces the bin's content, so former changes there don't matter.
  const bins = [...(isCount ? [] : [bin.sgln]), ...movedTo]
  const wanted = entries().filter(({ item }) => !move || item.upc === move.upc)
  const about = wanted.flatMap(({ item }) => bins.map((sgln) => inBin(sgln, item.upc)))
  const made = await settled(binned, ...about)
  const put = made?.filter(({ quantity }) => quantity > 0)
  for (const one of put ?? []) {
    const entry = entries().find(({ item }) => item.upc === one.upc)
    if (!entry) continue
    const isHere = one.bin.sgln === bin.sgln
    if (isHere) entry.currentBinQty = one.after?.toString()
    const left = sum(countOf(entry), -one.quantity)
    recount(entry, left)
    if (move ? one.bin.sgln !== move.into : !isHere || left < 0)
      await tellPut(one, move ? 'moveNotTaken' : 'notRecordedAgain')
  }
  return put
}

/** Tells the associate what was put into a bin before, and what that means for their last action. */
export const tellPut = ({ name, description }: BinChange, meaning: TextKey) =>
  $kvBasicPopup.show({
    title: description,
    msg: `${text('wasRecorded', { '^^^': name })} ${text(meaning)}`,
  })
