/*
 * Keeps a reactive list of picks, which starts empty and is filled by the caller through the
 * returned items. A scan and a typed UPC take the same path through find, which hands a listed
 * item to whenFound, either directly or after asking the back end what the code belongs to. An
 * item leaves the list when the caller drops it or when the back end has removed it from the bin,
 * and whenDropped follows in both cases. The back-end calls made here go through the caller's ask.
 */
import { ref, type Ref } from 'vue'
import { answerTo, succeeds } from '@/ORU_Mobile/core/ask-back-end'
import type { HeaderAction, Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $printerSetup } from '@/ORU_Printing/printing/printer-setup.service'
import type { BinPickItem } from '@/ORU_SOAPClient/adapters/picks-in-bin'
import type { WrapperOptions } from '@/ORU_SOAPClient/operation'
import { BinningServicesPublic } from '@/ORU_SOAPClient/services/binning.service.public'
import type { Operation } from '@/ORU_SOAPClient/services/logging.service.public'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import type { RowAction } from '../swipe-row/row-action'
import { $kvToastr } from '../toastr'
import { typeUpc } from './bin-work'

type Ask = <Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
) => Promise<Result>

interface ListedPicks<Item> {
  sgln?: string
  /** Whether or not the usage log is told. */
  ask: Ask
  labelContext: 'item' | 'backroomToolItem'
  /**
   * Receives the list's own reactive entry and not a copy, so a change to it shows in the list.
   */
  whenFound: (item: Item) => void
  whenDropped?: () => void
}

/** The items to pick from a bin. A scan or a typed UPC finds one, and what is not there leaves the list. */
export function useListedPicks<Item extends Omit<BinPickItem, 'displayQuantity'>>(
  screen: Screen,
  { sgln = '', ask, labelContext, whenFound, whenDropped }: ListedPicks<Item>,
) {
  const items = ref([]) as Ref<Item[]>
  screen.on('scanned', (upc) => void find(upc))

  // Compares as numbers, so leading zeros don't matter: a scanned "00012345" finds the item whose
  // upc is 12345. Text that is no number becomes NaN, which equals nothing.
  const listedAs = (upc: string | number) => items.value.find((item) => item.upc === Number(upc))

  /** What is not listed may be the barcode of a case. */
  async function find(scanned = '') {
    const listed = listedAs(scanned)
    if (listed) return whenFound(listed)
    const call = ask(PickingServicesPublic.GetOruItemInfoForUPC, { upc: scanned })
    const found = await answerTo(call, inPopup('errItemDetails'))
    // A failed call has been handled by the popup, so it must not be reported as an item missing
    // from the list as well.
    if (!found) return
    // The second lookup goes by the prime UPC: if 777 is scanned and not listed, but the answer
    // names 123, the listed item with upc 123 is found.
    const inCase = listedAs(found.oruItemInfo.primeUpcNbr)
    if (inCase) whenFound(inCase)
    else $kvToastr.success(text('errNotInPickList'), 5000)
  }

  async function remove(item: Item) {
    const removal = ask(BinningServicesPublic.RemoveItemFromBin, { sgln, item })
    // The item goes only after the back end has removed it. On failure it stays listed and can be
    // tried again.
    if (await succeeds(removal, 'errRemoveItemFromBin')) drop(item)
  }

  function drop({ upc }: Item) {
    // Matches by upc and not by object, so entries that share one leave together. If none matches,
    // the list keeps its content, but whenDropped still runs.
    items.value = items.value.filter((item) => item.upc !== upc)
    whenDropped?.()
  }

  return {
    items,
    drop,
    search: (): HeaderAction => ({
      label: text('searchText'),
      icon: 'search',
      async onTap() {
        const upc = await typeUpc()
        // Refuses empty text, zeros and non-numbers before any search: Number('') and
        // Number('000') are 0, Number('12a') is NaN, and all of them are falsy.
        if (Number(upc)) void find(upc)
        else $kvToastr.success(text('errScanEnterUPC'), 3000)
      },
    }),
    actions: (item: Item): RowAction[] => [
      {
        name: text('print'),
        // Labels go by item number, while the list and the item lookup go by UPC.
        onTap: () => $printerSetup.show({ context: labelContext, id: item.itemNbr }),
      },
      { name: text('itemMissing'), onTap: () => void remove(item) },
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc: item.upc }) },
    ],
  }
}
