/*
 * Lets the associate pick the items of the bin in hand and adds up the value of what was picked.
 * An item that is found goes to askForPickOf, which starts the work flow; the quantity comes back
 * from there and is handed to the `pick` of the listed picks. Without a bin in hand, the screen
 * goes back as soon as it is entered.
 */
import { ref } from 'vue'
import { unlogged } from '@/ORU_Mobile/core/ask-back-end'
import { currency } from '@/ORU_Mobile/core/number-formats'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import type { BinPickItem } from '@/ORU_SOAPClient/adapters/picks-in-bin'
import { printBinLabel } from '@/ORU_Widgets_Components/components/bins/bin-work'
import { useListedPicks } from '@/ORU_Widgets_Components/components/bins/listed-picks'
import { $kvContextMenu } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import { binOn } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'
import { tellNotPicked } from '@/ORU_Widgets_Components/widgets/work-pick/pick-failure'
import { $workPickFlow } from '@/ORU_Widgets_Components/widgets/work-pick/work-pick-flow.service'

/** The items to pick from a store's bin, one by one. */
export function PickingMainKorvoController(screen: Screen<'pickingMainKorvo'>) {
  const { bin, sgln } = binOn(screen) ?? { bin: '', sgln: '' }
  /** During this visit, in the store's currency. */
  const pickedValue = ref(0)
  const { picks, items, pick, search, actions } = useListedPicks(screen, {
    sgln,
    ask: unlogged,
    labelContext: 'item',
    // The entries of this list are the items themselves, so there is nothing to unwrap.
    itemOf: (item) => item,
    // Leaves the screen and returns the key of the message instead of telling it here.
    whenNotListed() {
      void screens.back()
      return 'errGetBinPickList'
    },
    whenFound: askForPickOf,
    tellNotPicked,
  })

  screen.header(() => ({
    title: text('pickingTxt'),
    actions: [
      search(),
      {
        label: text('moreText'),
        icon: 'more',
        onTap: () => $kvContextMenu.showContextMenu({ menuOptions: [printBinLabel({ bin, sgln })] }),
      },
    ],
  }))

  // On every visit: elsewhere, the associate may have changed what the bin holds.
  screen.onEntered(() => void (sgln ? picks.ask() : screens.back()))

  function askForPickOf(item: BinPickItem) {
    $workPickFlow.start({
      item,
      quantity: item.displayQuantity,
      async pick(qtyPicked) {
        // A method in this short form does not bind its own name, so `pick` is the one from
        // useListedPicks and not a call to itself. The total grows only when it succeeds: a retail
        // of '2.50' and a quantity of 4 add 10.
        if (await pick(item, qtyPicked)) pickedValue.value += Number(item.retail) * qtyPicked
        // The flow gets the same answer whether or not the pick succeeded; a failed one just
        // leaves the total as it was.
        return true
      },
    })
  }

  return { bin, amountPicked: () => currency(pickedValue.value), picks, items, actions }
}
