/*
 * Shows the picks of the bin in hand and leaves once none remain. The shared list does the asking,
 * searching and dropping, and calls back here for what is particular to this screen. Without a bin
 * nothing is asked for, and the screen goes back as soon as it is entered.
 */
import { wasCancelled } from '@/back-end/service-error'
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { leaveEmpty, tellAndLeave } from '@/kit/telling'
import { binOn, layDown } from '@/shared/bins/bin-selection'
import { useListedPicks } from '@/shared/bins/listed-picks'
import { askForPick } from '@/shared/picks/pick-popup'
import { SECTION } from './capping-a-bin/usage'
import { itemToPick, type ItemToPick } from './working-picks/item-to-pick'

/** When one of these screens opens, the associate has finished with the bin. */
const otherWork: readonly PlaceName[] = [
  'main-sales-floor-tool',
  'backroomToolStart',
  'outScannerMain',
  'videos-playlist-selection',
  'sendFeedback',
]

/** Lists the items to pick from one bin for the sales floor. */
export function BackroomToolPicksController(screen: Screen<'backroom-tool-picks'>) {
  const bin = binOn(screen)
  const { picks, items, pick, search, actions } = useListedPicks(screen, {
    bin,
    ask: (operation, fields) => logged(SECTION, operation, fields),
    labelContext: 'backroomToolItem',
    itemOf: itemToPick,
    // Covers a list that is empty from the start; `leaveWhenWorked` handles one that becomes empty
    // through picking.
    whenListed() {
      if (!items.value.length) void leaveEmpty('binsAlreadyWorkedText')
    },
    whenNotListed: async (failure) =>
      wasCancelled(failure) || tellAndLeave(screen, text('errGetBinPickList')),
    whenFound: askForPickOf,
    whenDropped: leaveWhenWorked,
  })

  screen.header(() => ({ title: text('picksText'), actions: [search()] }))
  // The bin stays in hand on the way to other screens, such as back to the count, which compares
  // it with its own.
  screen.onLeft(() => {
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
      // The third argument is in single units: 2 cases of a bulk item with a case pack of 12 give
      // `pick(item, 2, 24)`, while 2 of any other item give `pick(item, 2, 2)`.
      onPick: (quantity) => void pick(item, quantity, isBulk ? quantity * item.casePackQty : quantity),
    })
  }

  // Goes back past the count as well, since that screen belongs to the same bin. If another screen
  // is already in front, it is left alone.
  function leaveWhenWorked() {
    if (!items.value.length && screen.inFront)
      void screens.backPast(['backroom-tool-picks', 'backroomToolMain'])
  }

  return { bin: bin?.bin ?? '', picks, items, actions }
}
