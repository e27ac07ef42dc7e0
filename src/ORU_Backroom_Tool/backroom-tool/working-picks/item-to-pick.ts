import { quantityOf } from '@/ORU_Mobile/core/quantity'
import type { BinPickItem } from '@/ORU_SOAPClient/adapters/picks-in-bin'
import { BackroomToolBulk } from '../backroom-tool-bulk.service'

/** An item that the sales floor needs. What is sold by weight from its own department is picked in cases, and half ones. */
export interface ItemToPick extends BinPickItem {
  isBulk: boolean
  displayQuantity: number
}

export function itemToPick({ displayQuantity, ...item }: BinPickItem): ItemToPick {
  const { casePackQty, casePickQty, eachPickQty } = item
  const isWeighed = Number(item.acctDeptNbr) === 94 && item.uom?.toLowerCase() === 'lb'
  if (!isWeighed || !casePackQty)
    return { ...item, isBulk: false, displayQuantity: quantityOf(displayQuantity) ?? 0 }
  return {
    ...item,
    isBulk: true,
    displayQuantity: BackroomToolBulk.inCases(casePickQty + eachPickQty, casePackQty),
  }
}
