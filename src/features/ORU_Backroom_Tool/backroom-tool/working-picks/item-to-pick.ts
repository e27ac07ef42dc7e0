import type { BinPickItem } from '@/back-end/adapters/picks-in-bin'
import { quantityOf } from '@/core/formats/quantity'
import { BackroomToolBulk } from '../backroom-tool-bulk.service'

/** An item to pick for the sales floor. Items that are sold by weight are picked in cases and half cases. */
export interface ItemToPick extends BinPickItem {
  isBulk: boolean
  displayQuantity: number
}

export function itemToPick({ displayQuantity, ...item }: BinPickItem): ItemToPick {
  const { casePackQty, casePickQty, eachPickQty } = item
  const quantity = quantityOf(displayQuantity) ?? 0
  const isWeighed = Number(item.acctDeptNbr) === 94 && item.uom?.toLowerCase() === 'lb'
  if (!isWeighed || !casePackQty) return { ...item, isBulk: false, displayQuantity: quantity }
  return {
    ...item,
    isBulk: true,
    displayQuantity: BackroomToolBulk.inCases(casePickQty + eachPickQty || quantity, casePackQty),
  }
}
