/*
 * Runs the screen on which one item is counted, and sends the count, a changed shelf capacity or
 * both. The button, saving, leaving and a change to the next item all end in submit, which has
 * planOf decide what to send and which question comes first. submitCount handles the count itself,
 * and the shelf capacity follows only if that didn't fail. Messages about the outcome go through
 * tellLater. The progress kept in the count prevents a count that was already sent from being sent
 * again with a retry.
 */
import { computed, shallowRef, watch } from 'vue'
import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { appScope } from '@/core/app-scope'
import { bus } from '@/core/bus'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { refusedEntry } from '@/kit/quantity/refused-entry'
import { askToCancelPriceChange, countForPriceChange } from '@/shared/price-changes/price-change-count'
import { setProgress, type Count } from './counting-an-item/count'
import { openerOf } from './counting-an-item/count-opener'
import { keepBackroomChange, publishCount, reportCount } from './counting-an-item/count-outcome'
import {
  askToCountUnchanged,
  askToExitUnchanged,
  askToSave,
  askToUpdateShelfCapAlone,
  askWhatIsMeant,
  isZeroMeant,
} from './counting-an-item/count-questions'
import {
  canUpdate,
  hasNewShelfCap,
  hasUnsentChange,
  isCounted,
  isCountSent,
  isDone,
  isEntered,
  isHomeClub,
  isMeaningNews,
  titleOf,
} from './counting-an-item/count-rules'
import { useCountScreen } from './counting-an-item/count-screen'
import { sendCount } from './counting-an-item/send-count'
import { reportShelfCap, sendShelfCap } from './counting-an-item/send-shelf-cap'
import { kindOfCount, planOf, whatLacks, type Occasion, type Way } from './counting-an-item/what-to-send'

/** The screen on which the associate counts one item. */
export function EditInventoryController(screen: Screen<'edit-inventory'>) {
  const opener = shallowRef(openerOf(screen.params))
  screen.onBeforeEnter(() => (opener.value = openerOf(screen.params)))
  screen.onLeft(() => {
    const { scannedGets } = opener.value.params
    const isBackSoon = screens.front?.state === 'binListSearch'
    // This is broadcast after a changed count, too. Only a detour to the list of bins holds it
    // back.
    if (!isBackSoon) bus.broadcast('EDIT_EXIT_NO_CHANGE', { item: { scannedGets } })
  })

  const { count, item, locate, located, isUpToDate, act, leave, tellLater } = useCountScreen(screen, {
    submit: (now) => submit('nextItem', now),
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
      // The places arrive after the count itself, so this waits for them. It matters only where
      // the backroom isn't counted here.
      if (locations && !opener.value.countsBackroom) keepBackroomChange(count.value!)
    },
  )

  /** A store doesn't need a count that equals the quantity on record. The associate is told so, and may leave. */
  async function update() {
    const counted = count.value!
    const isSeenTo = await submit('update')
    // The question below is only for a Korvo store where submit resolved to true and yet the count
    // isn't done.
    if (!isSeenTo || isDone(counted) || appScope.isKorvoOrTallis !== 'Korvo') return
    if (await askToExitUnchanged()) setProgress(counted, 'leftOut')
  }

  /** Sends what is new. Resolves to false if the associate must do something first. */
  async function submit(occasion: Occasion, now?: Promise<ProductOffering>): Promise<boolean> {
    // Count and opener are read once, before the first wait, so that the questions, requests and
    // messages below concern the same count.
    const counted = count.value!
    const asked = opener.value
    // The plan for saving is made without waiting for the places. submitCount still waits for them
    // before it checks what is lacking.
    if (!counted.locations && occasion !== 'save') await located()
    const { way, isWithShelfCap, asks } = planOf(counted, asked, occasion)
    if (asks === 'isShelfCapAlone' && !(await askToUpdateShelfCapAlone())) return false
    if (asks === 'isZeroMeant' && !(await isZeroMeant(counted, asked))) return false
    if (way && !(await submitCount(way, now))) return false
    if (!isWithShelfCap) return true
    // With a count, submitCount has already made this check.
    if (!way && !(await isUpToDate())) return false
    if (!(await sendShelfCap(counted))) return false
    // This must be read before the progress changes. The capacity is reported alone if no count
    // belongs to this attempt or the associate declined to send it.
    const isAlone = !way || !isCountSent(counted)
    if (!isCountSent(counted)) setProgress(counted, 'leftOut')
    tellLater(() => reportShelfCap(counted, asked.params.upc, isAlone))
    return true
  }

  async function submitCount(way: Way, now?: Promise<ProductOffering>): Promise<boolean> {
    const counted = count.value!
    const asked = opener.value
    if (!(await isUpToDate(now))) return false
    await located()
    const lack = whatLacks(counted, asked, way)
    if (lack) {
      $kvToastr.error(text(lack), 5000)
      return false
    }
    const isMeaningUnclear = isMeaningNews(counted, asked)
    if (isMeaningUnclear && !(await askWhatIsMeant(titleOf(counted, asked), counted))) return false
    const kind = kindOfCount(counted, asked, way)
    // Without a kind there is nothing new to count. Declining resolves to true, because the
    // associate has decided and nothing is left to send.
    if (!kind && !(await askToCountUnchanged(counted))) return true
    // A colleague may have counted the item while the associate was asked.
    if ((isMeaningUnclear || !kind) && !(await isUpToDate())) return false
    const isSaving = way === 'save'
    const answer = await sendCount(counted, asked, { isSaving })
    if (!answer) return false
    if (asked.isSipc) countForPriceChange()
    // An unchanged count that is sent after the question has no kind and is reported as a
    // sales-floor count.
    const outcome = { kind: kind ?? 'salesFloor', isApproved: answer === 'approved', isSaved: isSaving }
    tellLater(() => {
      reportCount(counted, asked, outcome)
      publishCount(counted, asked, outcome)
    })
    return true
  }

  /** In clubs, leaving the screen submits the count. */
  function isUnfinished(counted: Count): boolean {
    const isHandedIn = isHomeClub() && isEntered(counted) && isCounted(counted, opener.value)
    // A count for a price change is unfinished even before anything is entered, so leaving it
    // always asks.
    return opener.value.isSipc || isHandedIn || hasUnsentChange(counted, opener.value)
  }

  async function mayLeave(counted: Count): Promise<boolean> {
    if (opener.value.isSipc) return askToCancelPriceChange()
    // A refused entry such as 12.5 pieces never reaches the count, so it has to be looked for
    // separately. A club count without an unsent change is submitted without a question.
    const isAsked = !!refusedEntry(screen) || hasUnsentChange(counted, opener.value)
    const isWanted = !isAsked || (await askToSave(screen, counted))
    // Only an explicit false lets the associate leave without sending. A question that ends
    // otherwise keeps the screen.
    if (!isWanted) return isWanted === false
    const isOver = await submit('leave')
    // The count may not even have been sent. The next attempt to leave lets the associate discard it.
    if (!isOver && isHomeClub() && !hasNewShelfCap(counted)) setProgress(counted, 'open')
    return isOver
  }

  return {
    count,
    item,
    locate,
    opener,
    /** With a refused entry, the tap says why it is refused. */
    isUpdatable: computed(
      () =>
        !!refusedEntry(screen) ||
        (!!count.value && (canUpdate(count.value, opener.value) || hasNewShelfCap(count.value))),
    ),
    update: () => act(update),
    save: () => act(() => submit('save')),
  }
}
