import type { ItemToBin } from '@/back-end/adapters/item-for-bin'
import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import { itemForBinOperations } from '@/back-end/operations/item-for-bin'
import { quantityOf, sum } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { settled } from '@/kit/former-changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { BinSelection } from './bin-selection'

export type NamedBin = Pick<BinSelection, 'bin' | 'sgln'>

export interface BinnedItem {
  upc: string | number
  /** How many were put into the bin; below zero, how many were taken out. */
  quantity: number
  /** How many the bin held before. Of some bins nobody knows that. */
  held?: number
}

interface Binned extends Change {
  bin: NamedBin
  items: readonly BinnedItem[]
}

/** What is put into bins and taken out of them, from whichever screen. The bin's content tells what came about. */
export const binned = changesInDoubt<Binned>({
  name: 'binned',
  async cameAbout({ bin, items }) {
    const item = items.find(({ quantity }) => quantity)
    if (!item) return true
    const { upc, quantity, held: before } = item
    if (before === undefined) throw new Error('nobody knows what the bin held')
    const held = await heldIn(bin, upc)
    return quantity > 0 ? held > before : held < before
  },
})

/** How many of an item the books have in a bin. An answer that does not say so is none: the item may lie there. */
export async function heldIn({ sgln }: NamedBin, upc: string | number): Promise<number> {
  const asked = { upc: String(upc), sgln, forApp: true } as const
  const { currentBinQty } = await logged('Binning', itemForBinOperations.GetItemInfoForBin, asked)
  const held = quantityOf(currentBinQty)
  if (held === undefined) throw new Error('the reply does not tell what the bin holds')
  return held
}

const heldAfter = ({ held = 0, quantity }: BinnedItem) => String(sum(held, quantity))

/** An item of a list, as the back end knows it for the bin in hand. */
export interface ListedEntry {
  item: ItemToBin & { description: string }
  /** How many the bin holds by the books. */
  currentBinQty?: string
}

/** What is scanned in a bin. */
export interface BinItemList<Entry extends ListedEntry> {
  /** What its changes are about. */
  id: string
  bin: NamedBin
  /** It tells what lies in the bin. Otherwise it is still to be put there. */
  isCount?: boolean
  entries: () => readonly Entry[]
  countOf: (entry: Entry) => number
  /** At 0 or less nothing is left of it. */
  recount: (entry: Entry, left: number) => void
}

export const listOn = ({ id }: Screen<any>) => `list ${id}`
/** For whoever puts the item into a bin next, from another list. */
export const aboutPut = (upc: string | number) => `put ${upc}`

/**
 * What went into a bin without an answer leaves its list, so that it is not put into a second one. More may have been
 * scanned since then, which stays. Answers false when nobody can tell, and the associate leaves it at that.
 */
export async function settleList<Entry extends ListedEntry>(
  list: BinItemList<Entry>,
  isWanted = (_entry: Entry) => false,
): Promise<boolean> {
  const made = await settled(list.bin.bin, binned, list.id)
  for (const { bin, items } of made ?? []) {
    const isElsewhere = bin.sgln !== list.bin.sgln
    for (const put of items.filter(({ quantity }) => quantity > 0)) {
      const entry = list.entries().find(({ item }) => item.upc === put.upc)
      if (!entry) continue
      if (!isElsewhere) entry.currentBinQty = heldAfter(put)
      // What was moved in vain lies there again, and is counted.
      if (!isElsewhere && list.isCount) continue
      const left = sum(list.countOf(entry), -put.quantity)
      list.recount(entry, left)
      if (isElsewhere || left < 0 || isWanted(entry)) await tellHeld(entry, bin, put)
    }
  }
  return !!made
}

/** It is not what the associate wants by now. */
export const tellHeld = ({ item }: ListedEntry, { bin }: NamedBin, put: BinnedItem) =>
  $kvBasicPopup.show({
    title: item.description,
    msg: text('binHoldsAlready', { '^^^': bin, '###': heldAfter(put) }),
  })
