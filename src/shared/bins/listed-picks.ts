import { ref, type Ref } from 'vue'
import type { BinPickItem } from '@/back-end/adapters/picks-in-bin'
import type { WrapperOptions } from '@/back-end/operation'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import type { Operation } from '@/back-end/operations/logging'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { sum } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { HeaderAction, Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, succeeds, useAnswer, type WhenFailed } from '@/kit/ask-back-end'
import type { RowAction } from '@/kit/lists/row-action'
import { inPopup, lookAgainAfter, unlessCancelled } from '@/kit/telling'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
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
  itemOf: (pick: BinPickItem) => Item
  whenListed?: () => void
  whenNotListed: WhenFailed
  whenFound: (item: Item) => void
  tellNotPicked: (failure: unknown) => Promise<unknown>
  whenDropped?: () => void
}

/** The items to pick from a bin. A scan or a typed UPC finds one; what is picked, or is not there, leaves the list. */
export function useListedPicks<Item extends BinPickItem>(
  screen: Screen,
  {
    sgln = '',
    ask,
    labelContext,
    itemOf,
    whenListed,
    whenNotListed,
    whenFound,
    tellNotPicked,
    whenDropped,
  }: ListedPicks<Item>,
) {
  const items = ref([]) as Ref<Item[]>
  screen.on('scanned', (upc) => void find(upc))

  const picks = useAnswer(screen, {
    ask: () => ask(PickingServicesPublic.GetPicksInBin, { sgln, allDepts: true }),
    whenAnswered({ currentBinItems }) {
      items.value = currentBinItems.map(({ item }) => itemOf(item))
      whenListed?.()
    },
    whenFailed: whenNotListed,
  })

  const listedAs = (upc: string | number) => items.value.find((item) => item.upc === Number(upc))

  /** What is not listed may be the barcode of a case. */
  async function find(scanned = '') {
    const listed = listedAs(scanned)
    if (listed) return whenFound(listed)
    const call = ask(PickingServicesPublic.GetOruItemInfoForUPC, { upc: scanned })
    const found = await answerTo(call, inPopup('errItemDetails'))
    if (!found) return
    const inCase = listedAs(found.oruItemInfo.primeUpcNbr)
    if (inCase) whenFound(inCase)
    else $kvToastr.success(text('errNotInPickList'), 5000)
  }

  /** Tells whether it was picked. The quantity is as the item shows it, which may be in cases. */
  async function pick(item: BinPickItem, quantity: number, qtyPicked = quantity): Promise<boolean> {
    const change = ask(PickingServicesPublic.WorkPick, { sgln, pickItem: item, qtyPicked })
    if (!(await succeeds(change, lookAgainAfter(tellNotPicked, picks.ask)))) return false
    $kvToastr.success(text('pickSuccess'), 5000)
    const left = sum(item.displayQuantity, -quantity)
    if (left > 0) item.displayQuantity = left
    else drop(item)
    return true
  }

  async function remove(item: Item) {
    const removal = ask(BinningServicesPublic.RemoveItemFromBin, { sgln, item })
    const tell = unlessCancelled(() => $kvToastr.success(text('errRemoveItemFromBin'), 5000))
    if (await succeeds(removal, lookAgainAfter(tell, picks.ask))) drop(item)
  }

  function drop({ upc }: BinPickItem) {
    items.value = items.value.filter((item) => item.upc !== upc)
    whenDropped?.()
  }

  return {
    picks,
    items,
    pick,
    search: (): HeaderAction => ({
      label: text('searchText'),
      icon: 'search',
      async onTap() {
        const upc = await typeUpc()
        if (Number(upc)) void find(upc)
        else $kvToastr.success(text('errScanEnterUPC'), 3000)
      },
    }),
    actions: (item: Item): RowAction[] => [
      {
        name: text('print'),
        onTap: () => $printerSetup.show({ context: labelContext, id: item.itemNbr }),
      },
      { name: text('itemMissing'), onTap: () => void remove(item) },
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc: item.upc }) },
    ],
  }
}
