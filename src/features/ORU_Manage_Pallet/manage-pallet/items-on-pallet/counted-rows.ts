import { quantityOf } from '@/core/formats/quantity'
import type { PalletItemRow } from './pallet-item'

/** Adds newly loaded content to a count. Counted quantities stay, and new items must still be counted. */
export function withArrived(
  counted: readonly PalletItemRow[],
  held: readonly PalletItemRow[],
): PalletItemRow[] {
  const arrived = held.filter((row) => !counted.some(({ upc }) => upc === row.upc))
  const known = counted.map((row) => {
    const now = held.find(({ upc }) => upc === row.upc)
    if (!now || now.heldQuantity === row.heldQuantity) return row
    if (row.delete) return toCount(now)
    const isUntouched = quantityOf(row.displayQuantity) === row.heldQuantity
    return isUntouched ? now : { ...row, heldQuantity: now.heldQuantity }
  })
  return [...known, ...arrived.map(toCount)]
}

const toCount = (row: PalletItemRow) => ({ ...row, displayQuantity: undefined })
