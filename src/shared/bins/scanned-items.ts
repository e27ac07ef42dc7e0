import { ref } from 'vue'
import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { wasCancelled } from '@/back-end/service-error'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { oneAtATime } from '@/kit/one-at-a-time'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { withScanned } from '../items/item-list/listed-item'
import { isLabelOfBin } from './find-bins'

interface ScannedItemsOptions {
  /** The bin's name. */
  bin: string
  /** Looks an item up. Resolves to undefined if it can't go into the bin, after telling the associate. */
  find: (upc: string) => Promise<ItemForBin | undefined>
  /** How long the message about a moved item stays. */
  toastMs: number
}

/** The items scanned into a bin. Each is listed once, the newest first. */
export function useScannedItems(screen: Screen, { bin, find, toastMs }: ScannedItemsOptions) {
  const itemList = ref<ItemForBin[]>([])

  const runSearch = oneAtATime(async (upc?: string) => {
    if (!upc || (await isLabelOfBin(upc, itemList.value.length ? bin : undefined))) return
    const found = await find(upc)
    if (found) itemList.value = await withScanned(itemList.value, printed(found))
  })

  screen.on('scanned', runSearch)
  screen.on('itemMovedSuccess', ({ movedItem }) => {
    $kvToastr.success(text('moveItemSuccess'), toastMs)
    drop(movedItem)
  })

  function drop({ item: { upc } }: { item: { upc: string | number } }) {
    itemList.value = itemList.value.filter(({ item }) => item.upc !== upc)
  }

  return {
    itemList,
    runSearch,
    drop,
    /** Puts an item back to the top, with the quantity that is left. */
    putBack(entry: ItemForBin) {
      drop(entry)
      itemList.value.unshift(printed(entry))
    },
  }
}

function printed(entry: ItemForBin) {
  if ($printerSetup.isAutoPrintOn()) void $printerSetup.printItem(entry.item.itemNbr)
  return entry
}

export function tellItemFailure(failure: unknown) {
  if (wasCancelled(failure)) return
  $audio.error()
  $kvBasicPopup.show({ msg: text('errItemDetails') })
}
