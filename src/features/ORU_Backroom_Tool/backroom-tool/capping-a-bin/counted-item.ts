import { reactive } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import type { CheckBinPickItem } from '../../services/adapters/backroomTool-adapter.service'
import { BackroomToolBulk } from '../backroom-tool-bulk.service'

/** An item of the count. A bulk item is shown in cases and half cases. */
export interface CountedItem extends CheckBinPickItem {
  item: CheckBinPickItem['item'] & { isBulk: boolean; refusedEntry?: string }
  /** The quantity in the back end's unit that the screen shows, rounded up to half cases if the item is bulk. */
  exact?: number
}

/** A bulk item without a case pack size can't be shown in cases. */
export function countedItem({ item, ...found }: CheckBinPickItem, isBulkItem: boolean): CountedItem {
  const counted = reactive({ ...found, item: { ...item, isBulk: isBulkItem && item.casePackQty > 0 } })
  if (item.displayQuantity !== undefined) showQuantity(counted, Number(item.displayQuantity))
  return counted
}

export function showQuantity(counted: CountedItem, quantity: number) {
  counted.exact = quantity
  counted.item.displayQuantity = asShown(counted, quantity)
}

export const asShown = ({ item }: CountedItem, quantity: number) =>
  item.isBulk ? BackroomToolBulk.inCases(quantity, item.casePackQty) : quantity

/**
 * Converts a quantity on the screen into the back end's unit. An empty field counts as 0. As many cases as the screen
 * showed for 61 pounds are still 61 pounds, and not 80.
 */
export function asTold(counted: CountedItem, shown: ShownQuantity | undefined) {
  const { item, exact } = counted
  const entered = quantityOf(shown) ?? 0
  if (exact !== undefined && entered === asShown(counted, exact)) return exact
  return item.isBulk ? entered * item.casePackQty : entered
}
