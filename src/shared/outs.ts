import { ref } from 'vue'
import type { ItemNotOnShelfResult } from '@/back-end/adapters/out-scanner'
import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { failedWith } from '@/back-end/service-error'
import { asked, settled, succeeds } from '@/kit/changes'

/** An item that is missing on its shelf, as it was scanned and as the store knows it. */
export interface Out {
  scanned: string
  upc: string
  itemNbr: string
}

export interface UnknownItem {
  scanned: string
  /** Tells it from the one before, which may have been the same. */
  id: number
}

let lastId = 0

/** By what was scanned. Nothing tells which items were recorded. */
const recordedOuts = changesInDoubt({ name: 'outs' })

/** Records what is missing on its shelf. Each item has one record and counts once, whichever of its labels comes next. */
export function useOuts(outs: Out[]) {
  /** What was scanned last, where the store knows no such item. */
  const unknown = ref<UnknownItem>()

  /** Answers nothing of an item that was recorded before, or could not be recorded. */
  async function record(scanned: string, change: () => Promise<ItemNotOnShelfResult>) {
    unknown.value = undefined
    if (outs.some(isOut(scanned))) return
    const former = await settled(recordedOuts, scanned)
    if (former?.length) outs.push({ scanned, upc: '', itemNbr: '', ...readLabel(scanned) })
    if (!former || former.length) return

    const setUnknown = () => void (unknown.value = { scanned, id: ++lastId })
    const sent = recordedOuts.make({ about: scanned, name: scanned }, change)
    const whenRefused = (failure: unknown) => (failedWith(failure, 404) ? setUnknown() : 'errItemLookup')
    if (!(await succeeds(asked(scanned), sent, whenRefused))) return
    const found = (await sent)!
    // An answer without content says nothing of the item.
    if (!found.item) return setUnknown()
    const { upcNbr: upc, itemNbr } = found.item
    // It has other labels, such as that of its case.
    if (outs.some((out) => out.itemNbr === itemNbr)) return
    outs.push({ scanned, upc, itemNbr })
    return found
  }

  return { unknown, record }
}

function isOut(scanned: string) {
  const { upc = scanned, itemNbr = scanned } = readLabel(scanned)
  return (out: Out) =>
    out.scanned === scanned || Number(out.upc) === Number(upc) || Number(out.itemNbr) === Number(itemNbr)
}

/** A shelf label holds a 4, zeros and the item's number. */
export function readLabel(scanned: string): { upc?: string; itemNbr?: string } {
  const [, itemNbr] = /^40*(\d*)$/.exec(scanned.length === 11 ? scanned : '') ?? []
  return itemNbr === undefined ? { upc: scanned } : { itemNbr }
}
