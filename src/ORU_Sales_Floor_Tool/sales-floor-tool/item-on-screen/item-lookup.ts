import { ref } from 'vue'
import { appCache } from '@/ORU_Mobile/core/app-cache'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import { hasFeature } from '@/ORU_Mobile/landing-page/app-config'
import { $audio } from '@/ORU_Mobile/services/audio.service'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { nofServices } from '@/ORU_Mobile/services/nof.service'
import { failedWith, wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvServiceManager } from '@/ORU_SOAPClient/service-manager/serviceManager.service'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'
import { LoggingServices, type LoggingSession } from '@/ORU_SOAPClient/services/logging.service.public'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { keptMargin } from '@/ORU_Widgets_Components/widgets/item-inventory-card/kept-margin'
import { ItemLookupServices } from '../../services/itemLookup.service'
import { autoPrint } from './auto-print'
import { endOfSale, newItem, takeItemInfo, takeOffering, type ItemOnScreen } from './item-on-screen'

/** What other screens were told, or told us, of the item before. */
const ofFormerItem = ['modular', 'BRQtyDetails', 'itemReplenishmentDetails', 'replenishmentContextDetails']

interface Wish {
  upc: string
  /** Auto print has had its turn. */
  isLabelled?: boolean
}

interface Lookup extends Wish {
  item: ItemOnScreen
  session: LoggingSession
}

/**
 * The item of a screen, and the calls that find out about it. Every lookup begins a new record:
 * nothing of the former item can show, and an answer that comes too late finds that its record is gone.
 */
export function useItemLookup(screen: Screen<'item-lookup'>) {
  const item = ref(newItem())
  const isOver = ({ item: own }: Lookup) => own !== item.value
  const isWaiting = ref(false)
  /** What the screen looks up when it comes back: it was covered when it should have, or left before it knew all. */
  let owed: Wish | undefined

  const lookupItem = (upc: string) => lookUp({ upc })

  async function lookUp({ upc, isLabelled }: Wish) {
    if (!upc) return $kvToastr.success(text('errScanOrEnterItem'), 3000)
    owed = undefined
    $kvServiceManager.cancelReads()
    item.value = newItem()
    const lookup: Lookup = { upc, isLabelled, item: item.value, session: LoggingServices.StartSession() }
    const information = getItemInfo(lookup)
    const offering = getProductOffering(lookup)
    isWaiting.value = true
    showUpc(upc)
    for (const key of ofFormerItem) appCache().remove(key)

    const isFound = await $oruLoading.during(information)
    log({ upc }, lookup.session)
    if (isOver(lookup)) return
    isWaiting.value = false
    if (appScope.isKorvoOrTallis === 'Korvo') {
      if (!isFound) return
      const pick = beepOrPrintIfNecessary(lookup)
      setScanDate(lookup)
      await pick
    }
    await offering
    lookup.item.loaded = true
  }

  /** Tells whether there is an item to go on with. */
  async function getItemInfo(lookup: Lookup): Promise<boolean> {
    const { upc, item, session } = lookup
    try {
      const options = { user: user.getUser(), upc }
      const answer = await session.callService(PickingServicesPublic.GetOruItemInfoForUPC, options)
      if (isOver(lookup)) return false
      takeItemInfo(item, answer)
      item.margin ??= keptMargin(answer.oruItemInfo.itemNbr)
      appCache().add('flexItemInfo', item.oruItemInfo)
      showUpc(String(answer.oruItemInfo.upc))
      return true
    } catch (failure) {
      if (wasCancelled(failure)) oweIfLeft(lookup)
      else if (!isOver(lookup)) reportFailure(lookup, failure)
      return false
    }
  }

  function reportFailure({ upc, item }: Lookup, failure: unknown) {
    if (!failedWith(failure, 404)) {
      item.oruItemInfoErr = 'errItemLookup'
      return
    }
    item.oruItemInfoErr = 'itemNotFound'
    nofServices.loadNofHOItem(upc)
    log({ reason: 'Item Not On File', scannedValue: upc })
  }

  /** The address names what was scanned, which may be an item number or a case, and then the item's own UPC. */
  function showUpc(upc: string) {
    if (screen.inFront) screens.setParam('upc', upc)
    else screen.params.upc = upc
  }

  async function getProductOffering(lookup: Lookup) {
    const { upc, item, session } = lookup
    try {
      const options = { user: user.getUser(), upc }
      const offering = await session.callService(ItemLookupServicesPublic.GetProductOffering, options)
      if (isOver(lookup)) return
      takeOffering(item, offering)
      if (item.footer) $kvToastr.clear()
      if (appScope.isKorvoOrTallis === 'Korvo') markEndOfSale(item)
    } catch (failure) {
      // The item shows without what the offering would have added.
      if (wasCancelled(failure)) oweIfLeft(lookup)
      else item.itemInfoErr = failedWith(failure, 404) ? 'itemNotFound' : 'errItemLookup'
    }
  }

  /** Beeps when the backroom holds what should fit on the shelf, and prints the label where scans do that. */
  async function beepOrPrintIfNecessary(lookup: Lookup) {
    const fits = await fitsOnShelf(lookup)
    const { oruItemInfo, footer } = lookup.item
    if (isOver(lookup)) return
    if (fits) {
      $audio.notify()
      if (!footer) $kvToastr.success(text('itemShouldFit'), 5000)
    }
    if (!screen.inFront || lookup.isLabelled) return
    lookup.isLabelled = true
    autoPrint(oruItemInfo!, fits)
  }

  function oweIfLeft(lookup: Lookup) {
    if (!screen.inFront && !isOver(lookup)) owed = lookup
  }

  function lookUpAgain(upc: string) {
    if (screen.inFront) void lookupItem(upc)
    else owed = { upc }
  }

  screen.onEntered(() => {
    if (owed) void lookUp(owed)
  })
  screen.onDestroyed(() => (item.value = newItem()))

  return { item, isWaiting, lookupItem, lookUpAgain }
}

/** Whether a case from the backroom has room on the shelf, as far as anybody can tell. */
async function fitsOnShelf({ item, session }: Lookup): Promise<boolean> {
  const { itemNbr, upc, primeItemNbr, primeUpcNbr, casePackQty } = item.oruItemInfo!
  try {
    const { lowestSuccessfulSensitivity } = await session.callService(PickingServicesPublic.MightPick, {
      user: user.getUser(),
      itemNbr,
      upc,
      primeItemNbr,
      primeUpcNbr,
      pickRuleSensitivity: 3,
      qty: casePackQty,
      applicationName: 'SF_TOOL',
    })
    return Number(lowestSuccessfulSensitivity) > 0
  } catch {
    return false
  }
}

/** Enters the item into the history of its scans. Head-office users do no store's work. */
function setScanDate({ item, session }: Lookup) {
  const associate = user.getUser()
  if (associate.domain === 'HOMEOFFICE') return
  const options = { user: associate, itemNbr: item.oruItemInfo!.primeItemNbr }
  session.callService(ItemLookupServices.SetScanDate, options).catch(() => {})
}

/** In stores that watch for clearance, the associate is told what the store will not get again. */
export function markEndOfSale(
  { replenishment, indicators }: Pick<ItemOnScreen, 'replenishment' | 'indicators'>,
  appSection?: string,
) {
  const { isEOS, isEOL } = endOfSale(replenishment!)
  if (!hasFeature('@UA-CLEARANCE-ALERT') || !(isEOS || isEOL)) return
  Object.assign(indicators!, { isEOS, isEOL })
  log({ ...(appSection && { appSection }), isEOS, isEOL })
}

const log = (fields: object, session?: LoggingSession) =>
  LoggingServices.LogEvent(
    { appSection: 'Item Information', version: appScope.appVersion, ...fields },
    session,
  )
