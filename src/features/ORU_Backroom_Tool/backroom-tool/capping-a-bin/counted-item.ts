import { reactive } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import type { CheckBinPickItem } from '../../services/adapters/backroomTool-adapter.service'
import { BackroomToolBulk } from '../backroom-tool-bulk.service'

/** An item as it is counted: of a bulk item the screen shows cases, and half ones. */
export interface CountedItem extends CheckBinPickItem {
  item: CheckBinPickItem['item'] & { isBulk: boolean; refusedEntry?: string }
}

/** Without a case pack there are no cases to count. */
export function countedItem({ item, ...found }: CheckBinPickItem, isBulkItem: boolean): CountedItem {
  const counted = reactive({ ...found, item: { ...item, isBulk: isBulkItem && item.casePackQty > 0 } })
  if (item.displayQuantity !== undefined) showQuantity(counted, Number(item.displayQuantity))
  return counted
}

export function showQuantity(counted: CountedItem, quantity: number) {
  counted.item.displayQuantity = asShown(counted, quantity)
}

export const asShown = ({ item }: CountedItem, quantity: number) =>
  item.isBulk ? BackroomToolBulk.inCases(quantity, item.casePackQty) : quantity

/** What the back end is told of a quantity on the screen. An emptied one counts as none. */
export const asTold = ({ item }: CountedItem, shown: ShownQuantity | undefined) =>
  (quantityOf(shown) ?? 0) * (item.isBulk ? item.casePackQty : 1)
