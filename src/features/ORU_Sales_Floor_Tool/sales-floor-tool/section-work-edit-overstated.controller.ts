/*
 * Loads an item's details and offering side by side, then lets the associate set the quantity to
 * zero, open the inventory editor or add the item to the get list. Both answers are written into
 * one shared ref, which followCounts also receives. Before the quantity is set to zero it is read
 * again, and the change is sent only if the shown figure still holds. Each of the three actions
 * also announces itself on the bus with the old quantity and a new one of 0.
 */
import { ref } from 'vue'
import type { OruItemInfoResult } from '@/back-end/adapters/item-info'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { ItemUpdateServicesPublic } from '@/back-end/operations/item-update'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { failedWith } from '@/back-end/service-error'
import { bus } from '@/core/bus'
import { $audio } from '@/core/device/audio'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { loggedTogether, useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { isStillTrue } from '@/kit/still-true'
import { leftFor } from '@/shared/left-for'
import { followCounts } from './item-on-screen/follow-counts'
import { setScanDate } from './item-on-screen/item-lookup'
import { newItem, takeItemInfo, takeOffering } from './item-on-screen/item-on-screen'

/**
 * Shows an item that is missing on its shelf although some are on record. The associate corrects the quantity, or
 * puts the item on a list to look for.
 */
export function OverstatedItemController(screen: Screen<'sw-item-lookup'>) {
  const { upc = '', isFoF } = screen.params
  const item = ref(newItem())
  // Keeps the whole record of the latest check, because isStillTrue handles only the quantity and
  // whenNew needs the rest.
  let found: OruItemInfoResult
  const call = loggedTogether('Item Information', { upc })

  const information = useAnswer(screen, {
    ask: () => call(PickingServicesPublic.GetOruItemInfoForUPC, { upc }),
    whenAnswered(answer) {
      // This has to come first, as the next line relies on oruItemInfo being set.
      takeItemInfo(item.value, answer)
      setScanDate(item.value.oruItemInfo!, call)
    },
    whyFailed: (failure) => (failedWith(failure, 404) ? 'itemNotFound' : 'errItemLookup'),
  })
  const offering = useAnswer(screen, {
    ask: () => call(ItemLookupServicesPublic.GetProductOffering, { upc }),
    whenAnswered: (answer) => takeOffering(item.value, answer),
    isQuiet: true,
  })

  function lookUp() {
    // Starting from an empty item keeps details of the previous lookup from showing while the new
    // answers are on their way.
    item.value = newItem()
    void information.ask()
    void offering.ask()
  }
  lookUp()

  screen.header(() => ({ title: text('editText'), menu: false }))
  screen.on('scanned', $audio.error)
  followCounts(screen, item)

  // Needs the item details to have loaded, since it reads oruItemInfo without a check.
  function about() {
    const { itemNbr, OnHandQty } = item.value.oruItemInfo!
    return { item: { upc, itemNbr, oldQty: OnHandQty, newQty: 0 } }
  }

  /** A colleague may have found some units in the meantime, or customers have bought some. */
  const isOnHandTrue = () =>
    isStillTrue({
      shown: item.value.onHandQtyForRef,
      async read() {
        found = await call(PickingServicesPublic.GetOruItemInfoForUPC, { upc })
        // An amount of 0 falls back to the shown quantity and so counts as unchanged. With 5 on
        // screen, a reply of 0 gives 5, but a reply of 3 gives 3 and is reported as new.
        return found.OnHandQty.quantity.amount || item.value.onHandQtyForRef
      },
      whenNew(now) {
        takeItemInfo(item.value, found)
        return `${text('onHandText')}: ${now}`
      },
      title: 'changedMeanwhile',
      whenFailed: 'errUpdates',
    })

  async function adjustToZero(): Promise<boolean> {
    // Captured before the change, because the refresh that follows could replace the old quantity
    // the event has to report.
    const told = about()
    const { itemNbr, description } = item.value.oruItemInfo!
    const change = () => ItemUpdateServicesPublic.AdjustPIOnHand({ user: user.getUser(), itemNbr, qty: 0 })
    const lookAgain = () => broadcast('itemChanged', itemNbr)
    // Time may have passed before a repeat, so the quantity is checked again. The toast appears
    // only if the adjustment then succeeds.
    const again = async () =>
      (await isOnHandTrue()) && (await adjustToZero()) && $kvToastr.success(text('updatesSaved'))
    const isMade = await succeeds(repeatable(`0 ${description}`, again), change, 'errUpdates', { lookAgain })
    if (isMade) bus.broadcast('SET_TO_ZERO_SYSTEM', told)
    return isMade
  }

  return {
    item,
    information,
    isFindOrFix: isFoF === 'true',
    lookUp,

    async setToZero() {
      bus.broadcast('SET_TO_ZERO_CLICKED', about())
      if (!(await isOnHandTrue())) return
      await adjustToZero()
      // The associate may have moved on while the requests ran, and going back would then leave
      // the wrong screen.
      if (screen.inFront) void screens.back()
    },

    fixOnHand() {
      bus.broadcast('EDIT_INVENTORY_CLICKED', about())
      // The editor always gets isFoF as 'true' from here, whatever this screen was opened with.
      void $stateLoader.go('edit-inventory', { upc, isFoF: 'true' })
    },

    /** Section work puts the item on its list when the associate returns there. */
    addToGetList() {
      const { itemNbr, description, shelfCapQty: shelfCap } = item.value.oruItemInfo!
      // The item has to be left before the screen goes back, or it wouldn't be there to pick up.
      leftFor.getList.leave({ itemNbr, upc, description, shelfCap })
      $kvToastr.success(text('itemAddedToGetListText'), 2000)
      bus.broadcast('ADD_TO_GET_LIST', about())
      void screens.back()
    },
  }
}
