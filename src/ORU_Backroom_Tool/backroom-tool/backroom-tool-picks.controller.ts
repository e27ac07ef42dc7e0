/*
 * Lists what the sales floor needs from the bin that was chosen before, and takes picks from it.
 * The shared list of picks does the asking, searching and picking, and calls back here once it is
 * listed, when an item is found and when one is dropped. A found item opens the popup, whose
 * answer goes to that list's pick. The screen leaves by itself as soon as nothing is left to pick,
 * and goes back on entry when no bin was chosen.
 */
import { logged } from '@/ORU_Mobile/core/ask-back-end'
import type { PlaceName } from '@/ORU_Mobile/core/screens/place'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { tellAndLeave, unlessCancelled } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { useListedPicks } from '@/ORU_Widgets_Components/components/bins/listed-picks'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { binOn, layDown } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'
import { tellNotPicked } from '@/ORU_Widgets_Components/widgets/work-pick/pick-failure'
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
  const { picks, items, pick, search, actions } = useListedPicks(screen, {
    sgln: bin?.sgln,
    ask: (operation, fields) => logged(SECTION, operation, fields),
    labelContext: 'backroomToolItem',
    itemOf: itemToPick,
    whenListed() {
      if (items.value.length) return
      $kvToastr.success(text('binsAlreadyWorkedText'), 3000)
      void screens.back()
    },
    whenNotListed: unlessCancelled(() => tellAndLeave(screen, text('errGetBinPickList'))),
    whenFound: askForPickOf,
    // A cancelled call answers true without a message. For other failures the message's own answer
    // is passed on.
    tellNotPicked: async (failure) => wasCancelled(failure) || tellNotPicked(failure),
    whenDropped: leaveWhenWorked,
  })

  screen.header(() => ({ title: text('picksText'), actions: [search()] }))
  screen.onLeft(() => {
    // The bin is laid down for the listed places only, so the way back to the bin's own screens
    // still finds it selected.
    if (otherWork.includes(screens.front!.state)) layDown()
  })

  if (bin) void picks.ask()
  else screen.onEntered(() => void screens.back())

  function askForPickOf(item: ItemToPick) {
    const { description, upc, numAndDesc, acctDeptNbr, isBulk } = item
    const shown = { description, upc, numAndDesc, acctDeptNbr, isBulk }
    askForPick({
      item: shown,
      quantity: item.displayQuantity,
      // Bulk items are entered in cases, so the last argument turns them into the unit of
      // casePackQty: 1.5 cases of 40 give 60. For other items both quantities are the same.
      onPick: (quantity) => void pick(item, quantity, isBulk ? quantity * item.casePackQty : quantity),
    })
  }

  function leaveWhenWorked() {
    // An answer can arrive after the associate has gone elsewhere. Without the check for the front
    // screen it would pull them away from there.
    if (!items.value.length && screen.inFront)
      void screens.backPast(['backroom-tool-picks', 'backroomToolMain'])
  }

  return { bin: bin?.bin ?? '', picks, items, actions }
}
