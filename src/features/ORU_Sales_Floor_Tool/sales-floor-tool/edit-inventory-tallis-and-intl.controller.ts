/*
 * Runs the count of one item's sales-floor quantity, which starts prefilled instead of blank.
 * useCountScreen holds the count and calls back into startsWith, submit, isUnfinished and
 * mayLeave, while update serves the button. Whichever way a count is sent, it passes through
 * submit, which checks the quantity, then that the item is up to date, and only then sends. The
 * opener says why the screen was opened and is renewed whenever the screen is entered.
 */
import { computed, shallowRef } from 'vue'
import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { appScope } from '@/core/app-scope'
import { formatDecimal } from '@/core/formats/format-decimal'
import { sum } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { ParamsOf } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { isQuantity, isSame, type Count } from './counting-an-item/count'
import { openerOf } from './counting-an-item/count-opener'
import { reportCount } from './counting-an-item/count-outcome'
import { askToCountUnchanged, askToExitUnchanged, askToSave } from './counting-an-item/count-questions'
import { isOpen } from './counting-an-item/count-rules'
import { useCountScreen } from './counting-an-item/count-screen'
import { sendCount } from './counting-an-item/send-count'

/** The sales-floor count of clubs and of stores abroad. It starts from the quantity on record. */
export function editInventoryControllerTallisAndIntl(screen: Screen<'edit-inventory-tallis-and-intl'>) {
  const opener = shallowRef(openerOfBrief(screen.params))
  screen.onBeforeEnter(() => (opener.value = openerOfBrief(screen.params)))
  const { count, item, code, locate, isUpToDate, act, leave, tellLater } = useCountScreen(screen, {
    startsWith,
    // A valid quantity that brings no news counts as submitted without a request.
    submit: async (now) => isSettled(count.value!) || submit(now),
    isUnfinished,
    mayLeave,
  })

  screen.header(() => ({
    title: text(opener.value.isInCounts ? 'counts' : 'editText'),
    menu: !opener.value.isSectionWork,
  }))

  function startsWith({ onHand, pending }: Count) {
    const isByTheBooks = appScope.international || screens.behind?.state === 'item-lookup'
    // By the books, a total of 30 with 6 in the backroom starts at 24. Otherwise the pending
    // quantity is used, or 0 if there is none.
    return formatDecimal(isByTheBooks ? sum(onHand.total, -onHand.backroom) : (pending.salesFloorQty ?? 0))
  }

  // If the opener counts unchanged quantities, even an untouched count is news and is sent without
  // a question.
  const isNews = (counted: Count) => opener.value.countsUnchanged || isUnfinished(counted)
  const isSettled = (counted: Count) => !isNews(counted) && isQuantity(counted.salesFloorQty)

  async function update() {
    const counted = count.value
    if (!counted || isNews(counted)) return act(submit)
    if (appScope.isKorvoOrTallis === 'Korvo') return void ((await askToExitUnchanged()) && leave())
    // The sales-floor quantity on record may be negative, which can't be submitted as a count.
    const isOffered = isQuantity(counted.salesFloorQty)
    // If the quantity can't be submitted, the question is skipped and submit runs only to show its
    // error.
    await act(async () => (!isOffered || (await askToCountUnchanged(counted))) && submit())
  }

  async function submit(now?: Promise<ProductOffering>): Promise<boolean> {
    const counted = count.value!
    if (!isQuantity(counted.salesFloorQty)) {
      $kvToastr.error(text('errEnterValidSalesFlrQty'), 5000)
      return false
    }
    if (!(await isUpToDate(now))) return false
    // The opener is kept from before the request, because entering the screen again replaces
    // opener.value while the report is still to come.
    const asked = opener.value
    const answer = await sendCount(counted, asked, { upc: code() })
    if (!answer) return false
    tellLater(() => reportCount(counted, asked, { kind: 'salesFloor', isApproved: answer === 'approved' }))
    return true
  }

  function isUnfinished(counted: Count): boolean {
    return isOpen(counted) || !isSame(counted.salesFloorQty, counted.pending.salesFloorQty)
  }

  async function mayLeave(counted: Count): Promise<boolean> {
    const isWanted = await askToSave(screen, counted)
    // The answer has three outcomes: yes submits and leaves only if that succeeds, an explicit
    // false leaves without sending, and anything else stays.
    return isWanted ? submit() : isWanted === false
  }

  return {
    count,
    item,
    locate,
    opener,
    isUpdatable: computed(
      () => !!count.value && (appScope.international || appScope.isKorvoOrTallis === 'Tallis'),
    ),
    update,
    save: async () => {},
  }
}

/** This screen counts only the sales floor, and never for a price change. */
const openerOfBrief = ({
  upc,
  alwaysSaveSalesFloorOnUpdate,
}: ParamsOf<'edit-inventory-tallis-and-intl'>) => ({
  ...openerOf({ upc, alwaysSaveSalesFloorOnUpdate }),
  isBrief: true,
  countsBackroom: false,
  countsByItem: false,
})
