import { computed, ref } from 'vue'
import type { OruItemInfo } from '@/back-end/adapters/item-info'
import { ItemLookupServices } from '@/back-end/operations/item-details'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { failedWith, wasCancelled, wasOffline } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { hasFeature } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { logged, loggedTogether, note, useAnswer, type Answer } from '@/kit/ask-back-end'
import { keptMargin } from '@/shared/items/item-inventory-card/kept-margin'
import { nofServices } from '@/shared/items/not-on-file'
import { asScanned, lookUpTyped } from '@/shared/items/typed-number'
import { useReplenishment } from '../ordering/use-replenishment'
import { useAutoPrint } from './auto-print'
import { backroomChange } from './backroom-change'
import { endOfSale, newItem, takeItemInfo, takeOffering, type ItemOnScreen } from './item-on-screen'

const SECTION = 'Item Information'

/**
 * Looks up the item of a screen. Each lookup starts a new record, so that nothing of the previous item stays visible.
 */
export function useItemLookup(screen: Screen<'item-lookup'>) {
  const item = ref(newItem())
  let call: ReturnType<typeof loggedTogether>
  const label = useAutoPrint(screen)
  /** Whether the same item is only refreshed. Its messages and its label came with the first lookup. */
  let isReadAnew = false

  const information = useAnswer(screen, {
    ask(upc: string, isTyped: boolean) {
      begin(upc)
      const asked = find(upc, isTyped, (upc) => call(PickingServicesPublic.GetOruItemInfoForUPC, { upc }))
      // The request goes first, because changing the address takes the browser longer.
      screens.setParam('upc', upc)
      screens.setParam('isTyped', isTyped ? 'true' : undefined)
      return asked
    },
    whenAnswered(answer) {
      takeItemInfo(item.value, answer)
      item.value.margin ??= keptMargin(answer.oruItemInfo.itemNbr)
      // The item may have been found by its item number, or by the barcode of a case.
      screens.setParam('upc', String(answer.oruItemInfo.upc))
      screens.setParam('isTyped', undefined)
      if (isClub()) return
      if (!isReadAnew) label.waitFor(item.value.oruItemInfo!)
      void room.ask(item.value.oruItemInfo!)
      void assortment.ask(item.value.oruItemInfo!.primeItemNbr)
      setScanDate(item.value.oruItemInfo!, call)
      askReplenishment(item.value.oruItemInfo!.primeItemNbr)
    },
    whenFailed(failure) {
      if (!wasCancelled(failure)) reportFailure(failure)
    },
  })

  const offering = useAnswer(screen, {
    ask: (upc: string, isTyped: boolean) =>
      find(upc, isTyped, (upc) => call(ItemLookupServicesPublic.GetProductOffering, { upc })),
    whenAnswered(answer) {
      takeOffering(item.value, answer)
      if (item.value.footer && !isReadAnew) $kvToastr.clear()
      if (!isClub()) markEndOfSale(item.value)
    },
    whenFailed(failure) {
      if (!wasCancelled(failure))
        item.value.itemInfoErr = failedWith(failure, 404) ? 'itemNotFound' : reasonOf(failure)
    },
    isQuiet: true,
  })

  /** Whether the backroom stock fits on the shelf. */
  const room = useAnswer(screen, {
    ask: ({ itemNbr, upc, primeItemNbr, primeUpcNbr, casePackQty }: OruItemInfo) =>
      call(PickingServicesPublic.MightPick, {
        itemNbr,
        upc,
        primeItemNbr,
        primeUpcNbr,
        pickRuleSensitivity: 3,
        qty: casePackQty,
        applicationName: 'SF_TOOL',
      }),
    whenAnswered: ({ lowestSuccessfulSensitivity }) =>
      beepOrPrintIfNecessary(Number(lowestSuccessfulSensitivity) > 0),
    whenFailed(failure) {
      if (wasCancelled(failure)) label.giveUp()
      else beepOrPrintIfNecessary(false)
    },
    isQuiet: true,
  })

  /** Whether the backroom has the item only in a ready-made assortment. */
  const assortment = useAnswer(screen, {
    ask: (itemNbr: string) => logged(SECTION, ItemLookupServices.IsItemBinnedOnlyInPOAssortment, { itemNbr }),
    whenAnswered: (answer) => (item.value.pdqInfo = answer),
    isQuiet: true,
  })

  const askReplenishment = useReplenishment(screen, item)

  /** Beeps if the backroom stock should fit on the shelf, and prints the label if auto print is on. */
  function beepOrPrintIfNecessary(fits: boolean) {
    if (isReadAnew || !item.value.oruItemInfo) return
    if (fits) {
      $audio.notify()
      if (!item.value.footer) $kvToastr.info(text('itemShouldFit'), 5000)
    }
    label.print(fits)
  }

  function lookupItem(upc: string, isTyped = false) {
    if (!upc) return $kvToastr.error(text('errScanOrEnterItem'), 3000)
    isReadAnew = false
    ask(upc, isTyped)
  }

  function lookUpAgain() {
    isReadAnew ||= !!item.value.oruItemInfo
    ask(screen.params.upc!, wasTyped())
  }

  function ask(upc: string, isTyped: boolean) {
    void information.ask(upc, isTyped)
    void offering.ask(upc, isTyped)
  }

  const wasTyped = () => screen.params.isTyped === 'true'

  function begin(upc: string) {
    label.printUnasked()
    $kvServiceManager.cancelReads()
    item.value = newItem()
    call = loggedTogether(SECTION, { upc })
    // These entries belong to the previous item.
    appCache().clearCache()
    backroomChange.forget()
  }

  function reportFailure(failure: unknown) {
    if (!failedWith(failure, 404)) {
      item.value.oruItemInfoErr = reasonOf(failure)
      return
    }
    const { upc: wanted = '' } = screen.params
    const upc = String((wasTyped() && asScanned(wanted)) || wanted)
    item.value.oruItemInfoErr = 'itemNotFound'
    nofServices.loadNofHOItem(upc)
    note(SECTION, { reason: 'Item Not On File', scannedValue: upc })
  }

  return {
    item,
    isWaiting: computed(() => information.isAsking),
    /** Whether the cards below the inventory can be shown. */
    isLoaded: computed(() => isSettled(offering) && (isClub() || isSettled(room))),
    lookupItem,
    lookUpAgain,
  }
}

const find = <T>(upc: string, isTyped: boolean, lookUp: (upc: string | number) => Promise<T>) =>
  isTyped ? lookUpTyped(upc, lookUp) : lookUp(upc)

const reasonOf = (failure: unknown) => (wasOffline(failure) ? 'noConnection' : 'errItemLookup')

const isClub = () => appScope.isKorvoOrTallis === 'Tallis'

const isSettled = ({ answer, hasFailed, isAsking }: Answer<never, unknown>) =>
  !isAsking && (hasFailed || answer !== undefined)

/** Adds the scan to the item's history. Clubs keep no such history, and head-office users do no store work. */
export function setScanDate({ primeItemNbr: itemNbr }: OruItemInfo, call: ReturnType<typeof loggedTogether>) {
  if (!isClub() && user.getUser().domain !== 'HOMEOFFICE')
    call(ItemLookupServices.SetScanDate, { itemNbr }).catch(() => {})
}

/** In stores that watch for clearance, marks an item that the store will not receive again. */
export function markEndOfSale(
  { replenishment, indicators }: Pick<ItemOnScreen, 'replenishment' | 'indicators'>,
  appSection = SECTION,
) {
  const { isEOS, isEOL } = endOfSale(replenishment!)
  if (!hasFeature('@UA-CLEARANCE-ALERT') || !(isEOS || isEOL)) return
  Object.assign(indicators!, { isEOS, isEOL })
  note(appSection, { isEOS, isEOL })
}
