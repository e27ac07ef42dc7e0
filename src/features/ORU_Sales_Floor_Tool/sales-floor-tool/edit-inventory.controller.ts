import { computed, shallowRef, watch } from 'vue'
import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { appScope, isHomeStore } from '@/core/app-scope'
import { bus } from '@/core/bus'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { refusedEntry } from '@/kit/quantity/refused-entry'
import { askToCancelPriceChange, countForPriceChange } from '@/shared/price-changes/price-change-count'
import { binsToCap, isQuantity, setProgress, type Count } from './counting-an-item/count'
import { openerOf, type CountOpener } from './counting-an-item/count-opener'
import { keepBackroomChange, publishCount, reportCount } from './counting-an-item/count-outcome'
import {
  askToCountUnchanged,
  askToExitUnchanged,
  askToSave,
  askToUpdateShelfCapAlone,
  askWhatIsMeant,
} from './counting-an-item/count-questions'
import {
  canUpdate,
  doubtOf,
  hasNewShelfCap,
  hasUnsentChange,
  isCapped,
  isCounted,
  isCountSent,
  isDone,
  isHomeClub,
  isMeaningNews,
  isOpen,
  isTouched,
  kindOfCount,
  titleOf,
  whatLacks,
  type CountKind,
} from './counting-an-item/count-rules'
import { useCountScreen } from './counting-an-item/count-screen'
import { sendCount } from './counting-an-item/send-count'
import { reportShelfCap, sendShelfCap } from './counting-an-item/send-shelf-cap'
import { $itemActivityNotifications } from './item-on-screen/item-activity-notifications'

interface Submitting {
  isSaving?: boolean
  isLeaving?: boolean
  /** What the store has now, if that was read already. */
  now?: Promise<ProductOffering>
}

/** The screen on which the associate counts one item. */
export function EditInventoryController(screen: Screen<'edit-inventory'>) {
  const opener = shallowRef(openerOf(screen.params))
  screen.onBeforeEnter(() => (opener.value = openerOf(screen.params)))
  screen.onLeft(() => {
    const { scannedGets } = opener.value.params
    const isBackSoon = screens.front?.state === 'binListSearch'
    if (!isBackSoon) bus.broadcast('EDIT_EXIT_NO_CHANGE', { item: { scannedGets } })
  })

  const { count, item, locate, located, isUpToDate, act, leave, tellLater } = useCountScreen(screen, {
    submit: saveForNext,
    isUnfinished,
    mayLeave,
    stepsBack: () => opener.value.stepsBack,
  })

  screen.header(() => ({
    title: text(opener.value.isInCounts ? 'counts' : 'editText'),
    menu: !opener.value.isSectionWork,
    back: leave,
  }))

  watch(
    () => count.value?.locations,
    (locations) => {
      if (locations && !opener.value.countsBackroom) keepBackroomChange(count.value!)
    },
  )

  /** Asks before an item is set to zero that is probably still in the store. */
  async function update(): Promise<boolean> {
    const { isPreWork, isSipc, mayBeZero } = opener.value
    if (appScope.international && !isSipc) return submit()
    const counted = count.value!
    const isZero = isQuantity(counted.salesFloorQty) && !Number(counted.salesFloorQty)
    if (isZero && isSipc && !mayBeZero) {
      $kvToastr.error(text('cannotCreatePriceChangeOnItemWithZeroSalesFloorQuantity'), 4000)
      return false
    }
    const doubt = isZero && !counted.isDoubted && doubtOf(counted)
    if (doubt) {
      counted.isDoubted = true
      if (!(await $itemActivityNotifications.show(doubt))) return false
    }
    return submit({ isSaving: isPreWork && binsToCap(counted).length > 0 })
  }

  const updateCount = () => (opener.value.countsByItem && !opener.value.isSipc ? submit() : update())

  const updateAll = () => (hasNewShelfCap(count.value!) ? updateShelfCap() : updateCount())

  /** A store doesn't need a count that equals the quantity on record. The associate is told so, and may leave. */
  async function updateOrExit() {
    const counted = count.value!
    const isSeenTo = await updateAll()
    if (!isSeenTo || isDone(counted) || appScope.isKorvoOrTallis !== 'Korvo') return
    if (await askToExitUnchanged()) setProgress(counted, 'leftOut')
  }

  /** Sends a changed shelf capacity, together with the count or alone. */
  async function updateShelfCap(): Promise<boolean> {
    const counted = count.value!
    const asked = opener.value
    if (isHomeStore()) await located()
    const wasSent = isCountSent(counted)
    const isNews =
      !wasSent && (isHomeClub() ? isCounted(counted, asked) : isTouched(counted) || isOpen(counted))
    const isSendable = isNews && isCapped(counted, asked)
    if (isNews && !isSendable && !(await askToUpdateShelfCapAlone())) return false
    const sendCountFirst = () => (isHomeClub() ? submit({ isLeaving: true }) : updateCount())
    const isSeenTo = await (isSendable ? sendCountFirst() : isUpToDate())
    if (!isSeenTo || !(await sendShelfCap(counted))) return false
    const isSent = isCountSent(counted)
    if (!isSent) setProgress(counted, 'leftOut')
    tellLater(() => reportShelfCap(counted, asked.params.upc, wasSent || !isSent))
    return true
  }

  /** An earlier count that still waits for its bins to be capped is not sent, and doesn't stop the next item. */
  async function saveForNext(now?: Promise<ProductOffering>): Promise<boolean> {
    const counted = count.value!
    if (!isHomeStore()) return submit({ now })
    await located()
    const isNeeded = canUpdate(counted, opener.value) || hasUnsentChange(counted, opener.value)
    return !isNeeded || submit({ now })
  }

  async function submit({ isSaving = false, isLeaving = false, now }: Submitting = {}): Promise<boolean> {
    const counted = count.value!
    const asked = opener.value
    if (!(await isUpToDate(now))) return false
    if (isHomeStore()) await located()
    const lack = whatLacks(counted, asked, isSaving || isLeaving)
    if (lack) {
      $kvToastr.error(text(lack), 5000)
      return false
    }
    const isMeaningUnclear = isMeaningNews(counted, asked)
    if (isMeaningUnclear && !(await isMeant(counted, asked))) return false
    const kindOfNews = kindOfCount(counted, asked, isSaving)
    const kind = kindOfNews ?? (await kindOfUnchanged(counted, isLeaving))
    if (!kind) return true
    // A colleague may have counted the item while the associate was asked.
    if ((isMeaningUnclear || !(kindOfNews || isLeaving)) && !(await isUpToDate())) return false
    const answer = await sendCount(counted, asked, { isSaving })
    if (!answer) return false
    if (asked.isSipc) countForPriceChange()
    const outcome = { kind, isApproved: answer === 'approved', isSaved: isSaving }
    tellLater(() => {
      reportCount(counted, asked, outcome)
      publishCount(counted, asked, outcome)
    })
    return true
  }

  /** Asks the associate to confirm a quantity that has got another meaning since they entered it. */
  async function isMeant(counted: Count, asked: CountOpener): Promise<boolean> {
    counted.isHeadedAnew = false
    return !!(await askWhatIsMeant(titleOf(counted, asked), counted))
  }

  /** A club can submit a quantity that equals the pending one. Leaving the screen does so without a question. */
  async function kindOfUnchanged(counted: Count, isLeaving: boolean): Promise<CountKind | undefined> {
    if (appScope.isKorvoOrTallis !== 'Tallis') return
    if (isLeaving || (await askToCountUnchanged(counted.salesFloorQty!))) return 'salesFloor'
  }

  /** In clubs, leaving the screen submits the count. */
  function isUnfinished(counted: Count): boolean {
    const isHandedIn = isHomeClub() && isCounted(counted, opener.value)
    return opener.value.isSipc || isHandedIn || hasUnsentChange(counted, opener.value)
  }

  async function mayLeave(counted: Count): Promise<boolean> {
    if (opener.value.isSipc) return askToCancelPriceChange()
    const isAsked = !!refusedEntry(screen) || hasUnsentChange(counted, opener.value)
    const isWanted = !isAsked || (await askToSave(screen, counted))
    if (!isWanted) return isWanted === false
    if (hasNewShelfCap(counted)) return updateShelfCap()
    if (isHomeClub()) {
      const isHandedIn = await submit({ isLeaving: true })
      // The count may not even have been sent. The next attempt to leave lets the associate discard it.
      if (!isHandedIn) setProgress(counted, 'open')
      return isHandedIn
    }
    if (isHomeStore()) await located()
    const isKept = opener.value.countsByItem && !canUpdate(counted, opener.value)
    return isKept || opener.value.countsBackroom ? submit({ isSaving: true }) : update()
  }

  return {
    count,
    item,
    locate,
    opener,
    isUpdatable: computed(
      () => !!count.value && (canUpdate(count.value, opener.value) || hasNewShelfCap(count.value)),
    ),
    update: () => act(updateOrExit),
    save: () => act(() => submit({ isSaving: true })),
  }
}
