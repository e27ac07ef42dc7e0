import type { ItemToBin } from '@/back-end/adapters/item-for-bin'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { itemForBinOperations } from '@/back-end/operations/item-for-bin'
import { quantityOf, sum } from '@/core/formats/quantity'
import { text, type TextKey } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { settled } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { BinSelection } from './bin-selection'

export type NamedBin = Pick<BinSelection, 'bin' | 'sgln'>

type Upc = string | number

/** An item that is put into a bin, or taken out of it. */
export interface BinChange extends Change {
  /** The item in this bin: see `inBin`. */
  about: string
  bin: NamedBin
  upc: Upc
  description: string
  /** Below zero, so many are taken out. */
  quantity: number
  /** How many the bin held. Of some bins nobody knows that. */
  before?: number
  after?: number
}

/** What is put into bins and taken out of them, from whichever screen. The bin's content tells what was made. */
export const binned = changesInDoubt<BinChange>({
  name: 'binned',
  now: ({ bin, upc }) => heldIn(bin, upc),
})

/** What a change of an item in a bin is about. */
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
    // Where the books have as many before the change as after it, they don't tell whether it was made.
    after: after === before ? undefined : after,
  }
}

/** Once a bin was counted or deleted, it does not matter any more what was put there before. */
export function forgetBinned({ sgln }: NamedBin) {
  const there = binned.all().filter(({ bin }) => bin.sgln === sgln)
  binned.forget(...there.map(({ about }) => about))
}

/** How many of an item the books have in a bin. An answer that does not say so is none: the item may lie there. */
export async function heldIn({ sgln }: NamedBin, upc: Upc): Promise<number> {
  const asked = { upc: String(upc), sgln, forApp: true } as const
  const { currentBinQty } = await logged('Binning', itemForBinOperations.GetItemInfoForBin, asked)
  const held = quantityOf(currentBinQty)
  if (held === undefined) throw new Error('the reply does not tell what the bin holds')
  return held
}

/** An item of a list, as the back end knows it for the bin in hand. */
export interface ListedEntry {
  item: ItemToBin & { description: string }
  /** How many the bin holds by the books. */
  currentBinQty?: string
}

/** What is scanned in a bin. */
export interface BinItemList<Entry extends ListedEntry = any> {
  bin: NamedBin
  /** It tells what lies in the bin. Otherwise it is still to be put there. */
  isCount?: boolean
  entries: () => readonly Entry[]
  countOf: (entry: Entry) => number
  /** At 0 or less nothing is left of it. */
  recount: (entry: Entry, left: number) => void
  /** The numbers of the bins into which items of the list were moved. */
  movedTo: Set<string>
}

/** An item of a list that is to be moved, and the other bin, once it is chosen. */
interface Move {
  upc: Upc
  into?: string
}

/**
 * What went into a bin without an answer leaves its list, so that it is not put into a second one. More may have been
 * scanned since then, which stays. Answers what has left the list, or nothing when the associate leaves it open.
 */
export async function settleList(
  { bin, isCount, entries, countOf, recount, movedTo }: BinItemList,
  move?: Move,
): Promise<BinChange[] | undefined> {
  // A count says what lies in its bin, whatever was put there before.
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

/** What was put into a bin before, and what that means for what the associate has just done. */
export const tellPut = ({ name, description }: BinChange, meaning: TextKey) =>
  $kvBasicPopup.show({
    title: description,
    msg: `${text('wasRecorded', { '^^^': name })} ${text(meaning)}`,
  })
