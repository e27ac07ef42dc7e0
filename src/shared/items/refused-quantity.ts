import { nextTick } from 'vue'
import { typedNumber } from '@/core/formats/quantity'
import { $kvServiceManager } from '@/core/requests-under-way'
import { answerTo } from '@/kit/ask-back-end'
import { refusedEntry, tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { learnWhetherWeighed } from './weighed'

interface Row {
  item: { upc: string | number; refusedEntry?: string }
}

/**
 * Whether the quantity of a listed item was refused. The associate is told then. Decimals may only be refused until it
 * is known that the item is weighed, so this waits for that, and asks again if the last answer got lost. If the associate
 * cancels the wait, it returns true as well.
 */
export async function hasRefusedQuantity(rows: readonly Row[]): Promise<boolean> {
  const mayBeWeighed = rows.filter(({ item }) => typedNumber(refusedEntry(item)) !== undefined)
  if (mayBeWeighed.length) {
    const learning = Promise.allSettled(mayBeWeighed.map(({ item }) => learnWhetherWeighed(String(item.upc))))
    const options = { isChange: true }
    if (!(await answerTo($kvServiceManager.orCancelled(learning), 'errItemDetails', options))) return true
    // Now the fields accept the entries.
    await nextTick()
  }
  return rows.some(({ item }) => tellRefusedEntry(item))
}
