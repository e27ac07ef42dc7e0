import { ref } from 'vue'
import type { ItemNotOnShelfResult } from '@/back-end/adapters/out-scanner'
import { failedWith, wasCancelled } from '@/back-end/service-error'
import { answerTo } from '@/kit/ask-back-end'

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

/** Records what is missing on its shelf. Each item has one record and counts once, whichever of its labels comes next. */
export function useOuts(outs: Out[]) {
  /** What was scanned last, where the store knows no such item. */
  const unknown = ref<UnknownItem>()

  /** Answers nothing of an item that was recorded before, or could not be recorded. */
  async function record(scanned: string, change: () => Promise<ItemNotOnShelfResult>) {
    if (outs.some(isOut(scanned))) return void (unknown.value = undefined)
    const setUnknown = (isUnknown: boolean) =>
      void (unknown.value = isUnknown ? { scanned, id: ++lastId } : undefined)
    const tellWhy = (failure: unknown) => {
      if (wasCancelled(failure)) return
      setUnknown(failedWith(failure, 404))
      if (!unknown.value) return 'errItemLookup'
    }
    // Scanned once more, it is recorded once more, which does no harm.
    const found = await answerTo(change(), tellWhy, { isChange: true })
    if (!found) return
    // An answer without content says nothing of the item.
    setUnknown(!found.item)
    if (!found.item) return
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
