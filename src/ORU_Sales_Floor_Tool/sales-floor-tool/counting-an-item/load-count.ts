/*
 * Looks an item up by its UPC, turns the answer into the record being counted, then asks for the
 * item's locations in the background. The record can be used before the locations are in, so work
 * that depends on the bins waits through located. Both requests write only to the record they were
 * begun for.
 */
import { ref } from 'vue'
import { appCache } from '@/ORU_Mobile/core/app-cache'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { logged } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { text } from '@/ORU_Mobile/core/text'
import type { AnnualInventoryState } from '@/ORU_Mobile/landing-page/app-config'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import type { ProductOffering } from '@/ORU_SOAPClient/adapters/product-offering'
import { failedWith, hasStatus, wasCancelled } from '@/ORU_SOAPClient/service-error'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { markEndOfSale } from '../item-on-screen/item-lookup'
import { newCount, type Count } from './count'

/**
 * The item that a screen counts. Every item begins a new record, so that nothing that was counted,
 * and no answer that comes late, can reach the next one.
 */
export function useCount(screen: Screen, whenMissing: () => void) {
  const count = ref<Count>()
  const hasFailed = ref(false)
  // The lookup begun last; load compares its own call with this after waiting, so an earlier one
  // that ends late changes nothing.
  let newest: unknown
  let search = Promise.resolve()

  async function load(upc: string | number, isScanned = false) {
    count.value = undefined
    hasFailed.value = false
    const call = (newest = getOffering(upc))
    try {
      const offering = await $oruLoading.during(call)
      if (newest === call) take(offering, isScanned)
    } catch (failure) {
      if (newest !== call) return
      hasFailed.value = true
      // A cancelled lookup still sets hasFailed, but the popup, whose tap runs whenMissing, is
      // kept for other failures and for a screen that is still in front.
      if (wasCancelled(failure) || !screen.inFront) return
      $kvBasicPopup.show({ msg: text('errItemDetails'), onTap: whenMissing })
    }
  }

  function take(offering: ProductOffering, isScanned: boolean) {
    markEndOfSale(offering, 'Counts')
    count.value = newCount(offering, isScanned)
    locate()
  }

  /** Asks where the item stands, and which of its bins are still to be capped. */
  function locate() {
    // The promise is kept for located to wait on. It does not reject over a failed request:
    // findLocations notes that on the record instead.
    search = findLocations(count.value!)
  }

  /** Waits until that is known. False: the associate has just waited in vain. */
  async function located(): Promise<boolean> {
    const { locations, hasLocationsFailed } = count.value!
    // A failure known beforehand lets the caller pass: the first try waits, fails and gives false,
    // the next gives true at once.
    if (locations || hasLocationsFailed) return true
    await $oruLoading.during(search)
    return !count.value!.hasLocationsFailed
  }

  return { count, hasFailed, load, take, locate, located }
}

export const getOffering = (upc: string | number) =>
  logged('Counts', ItemLookupServicesPublic.GetProductOffering, { upc })

async function findLocations(count: Count) {
  Object.assign(count, { locations: undefined, hasLocationsFailed: false })
  try {
    count.locations = await logged('Counts', ItemLookupServicesPublic.GetProductLocations, {
      upc: count.info.upc,
      allLocations: true,
      isStoreInAnnualInventory: isPrecountOpen(),
    })
  } catch (failure) {
    // A 400 counts as an answer: the empty lists make locations truthy, so the item passes for
    // located, with no bins.
    if (failedWith(failure, 400) || hasStatus(failure, 400)) count.locations = nowhere()
    else count.hasLocationsFailed = true
  }
}

const nowhere = () => ({ aisle: [], modular: [], feature: [], backroom: [] })

/**
 * False for any scope but Korvo, and also when the status is not in the cache.
 */
const isPrecountOpen = () =>
  appScope.isKorvoOrTallis === 'Korvo' &&
  !!appCache().get<AnnualInventoryState>('AnnualInventoryStatus')?.isAnnualInventoryPrecountEnabled
