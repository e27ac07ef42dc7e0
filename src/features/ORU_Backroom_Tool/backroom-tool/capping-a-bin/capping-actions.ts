/*
 * Builds the menu of one row in a bin count, with each entry bound to the row it was made for.
 * Print and details hand the item to other screens, while remove, pick and move work on the shared
 * list. A pick is checked first and then queued with the item's lookups, so that it can't overlap
 * a scan of the same item. Moving is offered only if `canMove` accepts the item's flag.
 */
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import type { RowAction } from '@/kit/lists/row-action'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import type { BinItemList } from '@/shared/bins/binned'
import { canMove, moveItem } from '@/shared/bins/move-item'
import { hasRefusedQuantity } from '@/shared/items/refused-quantity'
import type { CountedItem } from './counted-item'
import type { useCountedItems } from './counted-items'
import type { usePicks } from './pick-items'
import { note, SECTION } from './usage'

interface Count {
  list: BinItemList<CountedItem>
  items: ReturnType<typeof useCountedItems>
  picks: ReturnType<typeof usePicks>
}

/** The actions for an item of the count. */
export function cappingActions(counted: CountedItem, { list, items, picks }: Count): RowAction[] {
  const { item } = counted
  const { itemNbr, upc } = item

  const print = () => $printerSetup.show({ context: 'backroomToolItem', id: itemNbr, itemInfo: item })
  const remove = () => {
    items.drop(counted)
    note({ backState: screens.behind?.state, removalType: text('removeItemText') })
  }
  /** Picks from the counted quantity, and not from the quantity in the store's records. */
  async function pick() {
    if (await hasRefusedQuantity([counted])) return
    if (!list.countOf(counted)) return $kvToastr.error(text('errQuantityInvalid'), 5000)
    // `actOn` replaces the row after the pick, or takes it out if the pick returns that nothing is
    // left. It keeps the row's place, as no scan is involved.
    void items.actOn(counted, (one) => picks.pick(one, 'Manual'))
  }
  const move = () => void moveItem(counted, list, { appSection: SECTION, asksAboutPrecount: true })
  return [
    { name: text('print'), onTap: print },
    { name: text('removeItemText'), onTap: remove },
    { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc }) },
    { name: text('pickItem'), onTap: () => void pick() },
    ...(canMove(item.inAnotherBinInd) ? [{ name: text('moveItem'), onTap: move }] : []),
  ]
}
