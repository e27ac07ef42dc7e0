import { ref } from 'vue'
import type { BinPickItem } from '@/back-end/adapters/picks-in-bin'
import { currency } from '@/core/formats/number-formats'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { unlogged } from '@/kit/ask-back-end'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { binOn } from '@/shared/bins/bin-selection'
import { printBinLabel } from '@/shared/bins/bin-work'
import { useListedPicks } from '@/shared/bins/listed-picks'
import { $workPickFlow } from '@/shared/picks/work-pick-flow'

/** Lists the items to pick from a bin in a store. */
export function PickingMainKorvoController(screen: Screen<'pickingMainKorvo'>) {
  const { bin, sgln } = binOn(screen) ?? { bin: '', sgln: '' }
  /** The value of the items picked during this visit, in the store's currency. */
  const pickedValue = ref(0)
  const { picks, items, pick, search, actions } = useListedPicks(screen, {
    bin: { bin, sgln },
    ask: unlogged,
    labelContext: 'item',
    itemOf: (item) => item,
    whenNotListed() {
      void screens.back()
      return 'errGetBinPickList'
    },
    whenFound: askForPickOf,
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

  // The list is loaded on every visit, as the associate may have changed the bin's content on another screen.
  screen.onEntered(() => void (sgln ? picks.ask() : screens.back()))

  function askForPickOf(item: BinPickItem) {
    $workPickFlow.start({
      item,
      quantity: item.displayQuantity,
      async pick(qtyPicked) {
        if (await pick(item, qtyPicked)) pickedValue.value += Number(item.retail) * qtyPicked
        return true
      },
    })
  }

  return { bin, amountPicked: () => currency(pickedValue.value), picks, items, actions }
}
