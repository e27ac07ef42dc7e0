import { text } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import type { StockedItem } from '@/shared/items/item-inventory-card/stocked-item'

/** Prints the label of an item that was looked up. Where its backroom stock has room on the shelf, it asks first. */
export function autoPrint(item: StockedItem, fitsOnShelf: boolean) {
  if (!$printerSetup.isAutoPrintOn()) return
  const print = () => void $printerSetup.printItem(item.itemNbr, { itemInfo: item })
  if (!fitsOnShelf || $printerSetup.isInVmlMode()) return print()
  $kvAdvPopup.show({
    title: text('autoPrint'),
    msg: `${text('itemShouldFit')}. ${text('printLabelQuestion')}`,
    leftText: text('noText'),
    rightText: text('yesText'),
    rightTap: print,
  })
}

/** Once the associate has gone on, nothing of the item can be asked any more. */
export function autoPrintUnasked({ itemNbr }: StockedItem) {
  if ($printerSetup.isAutoPrintOn() && !$printerSetup.isInVmlMode()) void $printerSetup.printItem(itemNbr)
}
