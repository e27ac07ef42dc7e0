import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import type { StockedItem } from '@/shared/items/item-inventory-card/stocked-item'

/**
 * Prints a label for each item that is looked up, if the associate has turned that on. It first waits until it is
 * known whether the backroom stock fits on the shelf. If it does, the associate is asked before anything is printed.
 */
export function useAutoPrint(screen: Screen) {
  let unlabelled: StockedItem | undefined

  function take() {
    const item = $printerSetup.isAutoPrintOn() ? unlabelled : undefined
    unlabelled = undefined
    return item
  }

  /** Prints without a question, because the associate has already moved on. */
  function printUnasked() {
    const item = take()
    if (item && !$printerSetup.isInVmlMode()) void $printerSetup.printItem(item.itemNbr)
  }
  screen.onDestroyed(printUnasked)
  screen.on('associateLeaves', printUnasked)

  return {
    waitFor: (item: StockedItem) => (unlabelled = item),
    giveUp: take,
    printUnasked,

    print(fitsOnShelf: boolean) {
      const item = take()
      if (!item) return
      const print = () => void $printerSetup.printItem(item.itemNbr, { itemInfo: item })
      if (!fitsOnShelf || $printerSetup.isInVmlMode()) return print()
      $kvAdvPopup.show({
        title: text('autoPrint'),
        msg: `${text('itemShouldFit')}. ${text('printLabelQuestion')}`,
        leftText: text('noText'),
        rightText: text('yesText'),
        rightTap: print,
      })
    },
  }
}
