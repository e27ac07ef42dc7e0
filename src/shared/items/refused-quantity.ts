import { $oruLoading } from '@/core/overlays/loading'
import { refusedEntry, tellRefusedEntry } from '@/kit/quantity/refused-entry'

interface Row {
  item: { refusedEntry?: string }
}

/**
 * Whether the quantity of a listed item was refused. The associate is told then. Decimals may only be refused until it
 * is known that the item is weighed, so this waits for that.
 */
export async function hasRefusedQuantity(rows: readonly Row[]): Promise<boolean> {
  if (rows.some(({ item }) => refusedEntry(item))) await $oruLoading.whenChanged()
  return rows.some(({ item }) => tellRefusedEntry(item))
}
