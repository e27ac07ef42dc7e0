import { logged, succeeds, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import { sum } from '@/ORU_Mobile/core/quantity'
import type { PlaceName } from '@/ORU_Mobile/core/screens/place'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { inPopup, tellAndLeave } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { wasCancelled, wasUnanswered } from '@/ORU_SOAPClient/service-error'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import { useListedPicks } from '@/ORU_Widgets_Components/components/bins/listed-picks'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { binOn, layDown } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'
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
  const bin = binOn(screen)
  const { items, drop, search, actions } = useListedPicks<ItemToPick>(screen, {
    sgln: bin?.sgln,
    ask: (operation, fields) => logged(SECTION, operation, fields),
    labelContext: 'backroomToolItem',
    whenFound: askForPickOf,
    whenDropped: leaveWhenWorked,
  })

  screen.header(() => ({ title: text('picksText'), actions: [search()] }))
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
    if (!(await succeeds(call, whenNotPicked))) return
    $kvToastr.success(text('pickSuccess'), 5000)
    item.displayQuantity = sum(item.displayQuantity, -quantity)
    if (item.displayQuantity <= 0) drop(item)
  }

  /** What got no answer may be picked all the same. It must not be picked twice. */
  async function whenNotPicked(failure: unknown) {
    await inPopup('errPickFail')(failure)
    if (wasUnanswered(failure)) void picks.ask()
  }

  function leaveWhenWorked() {
    if (!items.value.length && screen.inFront)
      void screens.backPast(['backroom-tool-picks', 'backroomToolMain'])
  }

  return { bin: bin?.bin ?? '', picks, items, actions }
}
