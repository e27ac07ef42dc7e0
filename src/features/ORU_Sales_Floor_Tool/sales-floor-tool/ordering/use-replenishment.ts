import { watch, type Ref } from 'vue'
import { ItemLookupServices } from '@/back-end/operations/item-details'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { wasCancelled } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import type { Screen } from '@/core/screens/screen'
import { logged, loggedTogether, useAnswer } from '@/kit/ask-back-end'
import type { ItemOnScreen } from '../item-on-screen/item-on-screen'
import { statusAfter } from './orderable'
import { isSupplyOut } from './supply'

/** Loads how the item is replenished, and whether an associate can order it. */
export function useReplenishment(screen: Screen, item: Ref<ItemOnScreen>) {
  const supply = useSupply(screen, item, true)
  const orderable = useAnswer(screen, {
    ask(itemNbr: string) {
      // The pending order may have changed, so no new one may be based on the old status.
      item.value.orderable = undefined
      return logged('Item Information', ItemLookupServices.CheckManualOrderableStatus, { itemNbr })
    },
    whenAnswered: (status) => (item.value.orderable = status),
    whenFailed(failure) {
      if (!wasCancelled(failure)) item.value.orderable = statusAfter(failure)
    },
    isQuiet: true,
  })

  const askAgain = (itemNbr?: string) => {
    const { oruItemInfo } = item.value
    if (itemNbr && itemNbr === oruItemInfo?.itemNbr) void orderable.ask(oruItemInfo.primeItemNbr)
  }
  screen.on('manualOrderPlaced', askAgain)
  // An inactive item can't be ordered.
  screen.on('statusUpdated', (_status, itemNbr) => askAgain(itemNbr))

  // The offering may load later, and its alerts would replace this one.
  watch(
    () => isSupplyOut(item.value) && item.value.indicators,
    (known) => {
      if (known && !known.isReplenishmentOut) item.value.indicators = { ...known, isReplenishmentOut: 'true' }
    },
  )

  return (itemNbr: string) => {
    void orderable.ask(itemNbr)
    void supply.ask(itemNbr)
  }
}

/** Loads the orders on their way. Stores abroad also have a service that tells why an item can't be supplied. */
export const useSupply = (screen: Screen, item: Ref<ItemOnScreen>, isQuiet?: boolean) =>
  useAnswer(screen, {
    async ask(itemNbr: string) {
      const { GetReplenishmentDetails, GetReplenishmentOutDetails } = ItemLookupServicesPublic
      const wanted = { itemNbr, division: 1, days: 28 }
      const ask = loggedTogether('Item Information', wanted)
      const [plan, out] = await Promise.all([
        ifKnown(ask(GetReplenishmentDetails, wanted)),
        appScope.international ? ifKnown(ask(GetReplenishmentOutDetails, wanted)) : undefined,
      ])
      return { plan, out }
    },
    whenAnswered: (supply) => (item.value.supply = supply),
    isQuiet,
  })

const ifKnown = <T>(answer: Promise<T>): Promise<T | undefined> =>
  answer.catch((failure) => {
    if (wasCancelled(failure)) throw failure
    return undefined
  })

declare module '@/core/events' {
  interface NewsEvents {
    statusUpdated: [carryStatus: string, itemNbr?: string]
    /** A manual order was placed or cancelled. Also sent after a failure, because the order may have changed anyway. */
    manualOrderPlaced: [itemNbr: string]
  }
}
