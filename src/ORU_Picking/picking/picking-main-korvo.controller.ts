import { ref } from 'vue'
import { succeeds, unlogged, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import { currency } from '@/ORU_Mobile/core/number-formats'
import { sum } from '@/ORU_Mobile/core/quantity'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import type { BinPickItem } from '@/ORU_SOAPClient/adapters/picks-in-bin'
import { wasUnanswered } from '@/ORU_SOAPClient/service-error'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { printBinLabel } from '@/ORU_Widgets_Components/components/bins/bin-work'
import { useListedPicks } from '@/ORU_Widgets_Components/components/bins/listed-picks'
import { $kvContextMenu } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { binOn } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'
import { $workPickFlow } from '@/ORU_Widgets_Components/widgets/work-pick/work-pick-flow.service'

/** The items to pick from a store's bin, one by one. */
export function PickingMainKorvoController(screen: Screen<'pickingMainKorvo'>) {
  const { bin, sgln } = binOn(screen) ?? { bin: '', sgln: '' }
  /** During this visit, in the store's currency. */
  const pickedValue = ref(0)
  const { items, drop, search, actions } = useListedPicks<BinPickItem>(screen, {
    sgln,
    ask: unlogged,
    labelContext: 'item',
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

  // On every visit: elsewhere, the associate may have changed what the bin holds.
  const picks = useAnswer(screen, {
    ask: () => unlogged(PickingServicesPublic.GetPicksInBin, { sgln, allDepts: true }),
    whenAnswered: ({ currentBinItems }) => void (items.value = currentBinItems.map(({ item }) => item)),
    whenFailed() {
      void screens.back()
      return 'errGetBinPickList'
    },
  })
  screen.onEntered(() => void (sgln ? picks.ask() : screens.back()))

  function askForPickOf(item: BinPickItem) {
    $workPickFlow.start({
      item,
      quantity: item.displayQuantity,
      async pick(qtyPicked) {
        await pick(item, qtyPicked)
        return true
      },
    })
  }

  async function pick(item: BinPickItem, qtyPicked: number) {
    const change = unlogged(PickingServicesPublic.WorkPick, { sgln, pickItem: item, qtyPicked })
    if (!(await succeeds(change, whenNotPicked))) return
    pickedValue.value += Number(item.retail) * qtyPicked
    $kvToastr.success(text('pickSuccess'), 5000)
    const left = sum(item.displayQuantity, -qtyPicked)
    if (left > 0) item.displayQuantity = String(left)
    else drop(item)
  }

  /** What got no answer may be picked all the same. It must not be picked twice. */
  async function whenNotPicked(failure: unknown) {
    await $kvBasicPopup.show({ msg: text('errPickFail') })
    if (wasUnanswered(failure)) void picks.ask()
  }

  return { bin, amountPicked: () => currency(pickedValue.value), picks, items, actions }
}
