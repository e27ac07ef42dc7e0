import { ref } from 'vue'
import { answerTo, logged, succeeds, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import { sum } from '@/ORU_Mobile/core/quantity'
import type { PlaceName } from '@/ORU_Mobile/core/screens/place'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup, tellAndLeave } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $printerSetup } from '@/ORU_Printing/printing/printer-setup.service'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { BinningServicesPublic } from '@/ORU_SOAPClient/services/binning.service.public'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import { typeUpc } from '@/ORU_Widgets_Components/components/bins/bin-work'
import type { RowAction } from '@/ORU_Widgets_Components/components/swipe-row/row-action'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { binInHand, layDown } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'
import { askForPick } from '@/ORU_Widgets_Components/widgets/work-pick/pick-popup'
import { SECTION } from './capping-a-bin/usage'
import { itemToPick, type ItemToPick } from './working-picks/item-to-pick'

/** Whoever turns to them is done with the bin. */
const otherWork: readonly PlaceName[] = [
  'main-sales-floor-tool',
  'backroomToolStart',
  'outScannerMain',
  'videos-playlist-selection',
  'sendFeedback',
]

/** What the sales floor needs from one bin. */
export function BackroomToolPicksController(screen: Screen<'backroom-tool-picks'>) {
  const inHand = binInHand()
  /** Another one may have been worked meanwhile. */
  const bin = inHand?.sgln === screen.params.sgln ? inHand : undefined
  const items = ref<ItemToPick[]>([])

  screen.header(() => ({
    title: text('picksText'),
    actions: [{ label: text('searchText'), icon: 'search', onTap: showSearch }],
  }))
  screen.on('scanned', (upc) => void find(upc))
  screen.onLeft(() => {
    if (otherWork.includes(screens.front!.state)) layDown()
  })

  const picks = useAnswer(screen, {
    ask: () => logged(SECTION, PickingServicesPublic.GetPicksInBin, { sgln: bin!.sgln, allDepts: true }),
    whenAnswered({ currentBinItems }) {
      items.value = currentBinItems.map(({ item }) => itemToPick(item))
      if (items.value.length) return
      $kvToastr.success(text('binsAlreadyWorkedText'), 3000)
      void screens.back()
    },
    whenFailed: (failure) =>
      wasCancelled(failure) ? undefined : void tellAndLeave(screen, text('errGetBinPickList')),
  })
  if (bin) void picks.ask()
  else screen.onEntered(() => void screens.back())

  async function showSearch() {
    const upc = await typeUpc()
    if (Number(upc)) void find(upc)
    else $kvToastr.success(text('errScanEnterUPC'), 3000)
  }

  const listedAs = (upc: string | number) => items.value.find((item) => item.upc === Number(upc))

  /** What is not listed may be the barcode of a case. */
  async function find(scanned = '') {
    const listed = listedAs(scanned)
    if (listed) return askForPickOf(listed)
    const call = logged(SECTION, PickingServicesPublic.GetOruItemInfoForUPC, { upc: scanned })
    const found = await answerTo(call, inPopup('errItemDetails'))
    if (!found) return
    const inCase = listedAs(found.oruItemInfo.primeUpcNbr)
    if (inCase) askForPickOf(inCase)
    else $kvToastr.success(text('errNotInPickList'), 5000)
  }

  function askForPickOf(item: ItemToPick) {
    const { description, upc, numAndDesc, acctDeptNbr, isBulk } = item
    const shown = { description, upc, numAndDesc, acctDeptNbr, isBulk }
    askForPick({
      item: shown,
      quantity: item.displayQuantity,
      onPick: (quantity) => void pick(item, quantity),
    })
  }

  async function pick(item: ItemToPick, quantity: number) {
    const qtyPicked = item.isBulk ? quantity * item.casePackQty : quantity
    const call = logged(SECTION, PickingServicesPublic.WorkPick, {
      sgln: bin!.sgln,
      pickItem: item,
      qtyPicked,
    })
    if (!(await succeeds(call, inPopup('errPickFail')))) return
    $kvToastr.success(text('pickSuccess'), 5000)
    item.displayQuantity = sum(item.displayQuantity, -quantity)
    if (item.displayQuantity <= 0) drop(item)
  }

  async function remove(item: ItemToPick) {
    const call = logged(SECTION, BinningServicesPublic.RemoveItemFromBin, { sgln: bin!.sgln, item })
    if (await succeeds(call, 'errRemoveItemFromBin')) drop(item)
  }

  /** After the last one, the bin is done with. */
  function drop({ upc }: ItemToPick) {
    items.value = items.value.filter((item) => item.upc !== upc)
    if (!items.value.length && screen.inFront)
      void screens.backPast(['backroom-tool-picks', 'backroomToolMain'])
  }

  const actions = (item: ItemToPick): RowAction[] => [
    {
      name: text('print'),
      onTap: () => $printerSetup.show({ context: 'backroomToolItem', id: item.itemNbr }),
    },
    { name: text('itemMissing'), onTap: () => void remove(item) },
    { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc: item.upc }) },
  ]

  return { bin: bin?.bin ?? '', picks, items, actions }
}
