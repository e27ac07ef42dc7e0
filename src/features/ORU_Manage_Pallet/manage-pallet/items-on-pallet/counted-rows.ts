import { quantityOf } from '@/core/formats/quantity'
import type { PalletItemRow } from './pallet-item'

/**
 * Adds newly loaded content to a count. Counted quantities stay, and new items must still be counted. If the associate
 * has moved other pallets' items onto this one, they are added to what was counted.
 */
export function withArrived(
  counted: readonly PalletItemRow[],
  held: readonly PalletItemRow[],
  isJoined: boolean,
): PalletItemRow[] {
  const arrived = held.filter((row) => !counted.some(({ upc }) => upc === row.upc))
  const known = counted.map((row) => {
    const now = held.find(({ upc }) => upc === row.upc)
    if (!now || now.heldQuantity === row.heldQuantity) return row
    if (row.delete) return toCount(now)
    const own = quantityOf(row.displayQuantity)
    if (own === row.heldQuantity) return now
    const { heldQuantity = 0 } = now
    if (!isJoined || own === undefined) return { ...row, heldQuantity }
    return { ...row, heldQuantity, displayQuantity: own + heldQuantity - (row.heldQuantity ?? 0) }
  })
  return [...known, ...arrived.map(toCount)]
}

const toCount = (row: PalletItemRow) => ({ ...row, displayQuantity: undefined })
