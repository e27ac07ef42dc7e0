import { ref } from 'vue'
import type { ItemNotOnShelfResult } from '@/back-end/adapters/out-scanner'
import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { failedWith } from '@/back-end/service-error'
import { answerToChange, asked, settled } from '@/kit/changes'

/** An item that is missing on its shelf: the scanned value, and its numbers in the store. */
export interface Out {
  scanned: string
  upc: string
  itemNbr: string
}

export interface UnknownItem {
  scanned: string
  /** A new id for each scan, because the same item may be scanned twice. */
  id: number
}

let lastId = 0

/** `about` is the scanned value. The back end can't tell which items were recorded. */
const recordedOuts = changesInDoubt({ name: 'outs' })

/**
 * Records items that are missing on their shelves. Each item counts once, even if several of its labels are scanned.
 */
export function useOuts(outs: Out[]) {
  /** The last scanned item, if the store doesn't know it. */
  const unknown = ref<UnknownItem>()

  /** Resolves to undefined if there is nothing new to tell about the item, or if it could not be recorded. */
  async function record(scanned: string, change: () => Promise<ItemNotOnShelfResult>) {
    unknown.value = undefined
    if (outs.some(isOut(scanned))) return
    const labelled = { scanned, upc: '', itemNbr: '', ...readLabel(scanned) }
    const former = await settled(recordedOuts, scanned)
    if (former?.length) outs.push(labelled)
    if (!former || former.length) return

    const setUnknown = () => void (unknown.value = { scanned, id: ++lastId })
    const send = () => recordedOuts.make({ about: scanned, name: scanned }, change)
    const whenRefused = (failure: unknown) => (failedWith(failure, 404) ? setUnknown() : 'errItemLookup')
    const recorded = await answerToChange(asked(scanned), send, whenRefused)
    if (!recorded) return
    const found = recorded.answer
    // The store has recorded the out, even if it doesn't say which item that is.
    if (!found?.item) return void outs.push(labelled)
    const { upcNbr: upc, itemNbr } = found.item
    // The item may have been recorded by another label, such as that of its case.
    if (outs.some((out) => out.itemNbr === itemNbr)) return
    outs.push({ scanned, upc, itemNbr })
    return found
  }

  return { unknown, record }
}

/** Compares a scanned label with an out. */
export function isOut(scanned: string) {
  const { upc = scanned, itemNbr = scanned } = readLabel(scanned)
  return (out: Out) =>
    out.scanned === scanned || Number(out.upc) === Number(upc) || Number(out.itemNbr) === Number(itemNbr)
}

/** Reads a label. A shelf label is a 4, zeros and the item's number; any other label is a UPC. */
export function readLabel(scanned: string): { upc?: string; itemNbr?: string } {
  const [, itemNbr] = /^40*(\d*)$/.exec(scanned.length === 11 ? scanned : '') ?? []
  return itemNbr === undefined ? { upc: scanned } : { itemNbr }
}
