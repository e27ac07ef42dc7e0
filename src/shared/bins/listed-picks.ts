import { ref, type Ref } from 'vue'
import type { BinPickItem } from '@/back-end/adapters/picks-in-bin'
import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import type { WrapperOptions } from '@/back-end/operation'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import type { Operation } from '@/back-end/operations/logging'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { quantityOf, sum } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { HeaderAction, Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, useAnswer, type WhenFailed } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { settled } from '@/kit/former-changes'
import type { RowAction } from '@/kit/lists/row-action'
import { inPopup } from '@/kit/telling'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { typeUpc } from './bin-work'

type Ask = <Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
) => Promise<Result>

interface Picked extends Change {
  /** How many were to be picked before. */
  need: number
}

interface ListedPicks<Item> {
  sgln?: string
  /** Whether or not the usage log is told. */
  ask: Ask
  labelContext: 'item' | 'backroomToolItem'
  itemOf: (pick: BinPickItem) => Item
  whenListed?: () => void
  whenNotListed: WhenFailed
  whenFound: (item: Item) => void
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
    whyFailed: 'errGetBinPickList',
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
    else $kvToastr.error(text('errNotInPickList'), 5000)
  }

  /** What was picked from the list. The need for it is less then. */
  const picked = changesInDoubt<Picked>({
    name: `picked/${labelContext}`,
    async cameAbout({ about, need }) {
      const { currentBinItems } = await ask(PickingServicesPublic.GetPicksInBin, { sgln, allDepts: true })
      const listed = currentBinItems.find(({ item }) => aboutOf(item) === about)
      return !listed || needOf(itemOf(listed.item)) < need
    },
  })
  const aboutOf = ({ upc }: BinPickItem) => `${sgln} ${upc}`
  const needOf = ({ displayQuantity }: BinPickItem) => quantityOf(displayQuantity) ?? 0

  /** Tells whether it was picked. The quantity is as the item shows it, which may be in cases. */
  async function pick(item: BinPickItem, quantity: number, qtyPicked = quantity): Promise<boolean> {
    // What was said of the pick before is over.
    $kvToastr.remove()
    const about = aboutOf(item)
    const former = await settled(item.description, picked, about)
    if (!former) return false
    // The list did not show yet that it was picked already.
    if (former.some(({ need }) => needOf(item) >= need)) {
      $kvToastr.success(text('pickSuccess'), 5000)
      void picks.ask()
      return true
    }
    const change = picked.make({ about, need: needOf(item) }, () =>
      ask(PickingServicesPublic.WorkPick, { sgln, pickItem: item, qtyPicked }),
    )
    const whenRefused = inPopup('errPickFail')
    if (!(await succeeds(item.description, change, whenRefused, { lookAgain: picks.ask }))) return false
    $kvToastr.success(text('pickSuccess'), 5000)
    const left = sum(item.displayQuantity, -quantity)
    if (left > 0) item.displayQuantity = left
    else drop(item)
    return true
  }

  async function remove(item: Item) {
    const removal = ask(BinningServicesPublic.RemoveItemFromBin, { sgln, item })
    const lookAgain = picks.ask
    if (await succeeds(item.description, removal, 'errRemoveItemFromBin', { lookAgain })) drop(item)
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
        else $kvToastr.error(text('errScanEnterUPC'), 3000)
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
