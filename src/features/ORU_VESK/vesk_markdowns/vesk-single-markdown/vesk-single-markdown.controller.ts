/*
 * Checks on entry whether the item may be marked down, then gathers the type, the last day of
 * sale, the reason and the quantity. A press of the footer runs the checks in onClickFooter, and
 * markDown then asks for a price. The answer leads to a message, to the price screen or straight
 * to printing. The input object is shared by the fields, the checks and the request, so a
 * correction made by a check shows up in the form.
 */
import { computed, reactive, ref, toRef, watch } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import { $audio } from '@/core/device/audio'
import { quantityOf } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { whyNoQuantity } from '@/kit/quantity/refused-entry'
import { goPrintLabel } from '../services/print-label'
import { isStillPriced } from '../services/still-priced'
import { EXPIRES_TODAY, DAMAGED, SPLIT_PACK, VeskDataService } from '../services/vesk-data.service'
import { veskGlobalPrintTaskService } from '../services/vesk-global-print-task.service'
import { VeskMarkDownItem } from '../services/vesk-markdown-item.service'
import { enteredQuantity } from '../widgets/entered-quantity'
import { more } from '../widgets/more'
import { oneAtATime } from '@/kit/one-at-a-time'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'
import { daysUntil, firstInput, latestDate, missingIn, usualDate } from './markdown-input'
import { getNewMarkdownPrice } from './suggested-price'

/** The form for marking down one item: until when it is sold, how many, and why. */
export function VeskSingleMarkdown(screen: Screen<'vesk-single-markdown'>) {
  const item = screen.params.item!
  const { configDetails, veskBarcodeData: label } = item
  const { priceOverride, thresholdValue = 0 } = configDetails
  const input = reactive(firstInput(item))
  const lastDay = latestDate(item)
  const types = computed(() => VeskDataService.markdownTypeOptions(configDetails))
  /** What expires today has a day of its own. A day that was picked for another type holds for all others. */
  const pickedDays = reactive<{ today?: string; later?: string }>({})
  // Splits the types into two groups, so that a day picked for damaged goods survives a visit to
  // "Expires today" and is back afterwards.
  const dayFor = () => (input.markdownType === EXPIRES_TODAY ? 'today' : 'later')
  const sellBy = computed({
    get: () => pickedDays[dayFor()] ?? usualDate(input.markdownType, types.value.length > 1, lastDay),
    set: (day) => (pickedDays[dayFor()] = day),
  })
  // Read once, before the associate can choose, so it tells whether the country came with the
  // label and doesn't change with the field.
  const isCountryKnown = !!input.countrySelected
  const lowestLevel = ref(input.itemLevel)
  const isOneByOne = computed(() =>
    VeskMarkDownItem.multipleScanPriceEmbedBarcode(item, quantityOf(input.quantity)),
  )

  screen.header(() => ({ title: text('pelkText'), actions: [more('connectPrinterText')] }))
  screen.on('scanned', $audio.error)
  screen.onEntered(() => {
    // An empty string is a refusal as well, so the test is against undefined and not for a truthy
    // value.
    const reason = refusal()
    if (reason !== undefined) void refuse(reason)
  })

  /** Returns why the item can't be marked down. The text is empty if the back end gives no reason. */
  function refusal(): TextKey | '' | undefined {
    const { markdown, minimumSellPrice, markDownAllowedAtThisTime, wasteDeadLineTiming } = configDetails
    if (!markdown) return ''
    if (minimumSellPrice === VeskMarkDownItem.getItemPrice(item)) return 'veskItemDoesNotNeedMarkdown'
    // Compared with false on purpose: a setting that is undefined doesn't block the markdown.
    if (markDownAllowedAtThisTime === false || wasteDeadLineTiming === false)
      return 'veskErrorMarkdownNotPermitted'
  }

  const refuse = (reason: TextKey | '') => tellAndGoBack('veskErrorMarkdownNotAllowed', reason)

  async function tellAndGoBack(title: TextKey | undefined, reason: TextKey | '') {
    // An undefined title or an empty reason is passed on as it is, without looking up a text for
    // it.
    await veskPopUp.showAlert({ title: title && text(title), subTitle: reason && text(reason) })
    if (screen.inFront) void screens.back()
  }

  watch(
    () => input.markdownType,
    (type) => {
      // Choosing the damaged type makes the level at that moment the new lower limit.
      if (type === DAMAGED) lowestLevel.value = input.itemLevel
    },
  )

  // A level below the limit is set, reported and then taken back. It returns to the former level,
  // not to the limit: with a limit of 2 and a level of 3, choosing 1 ends at 3.
  async function chooseLevel(level: number) {
    const former = input.itemLevel
    input.itemLevel = level
    if (level >= lowestLevel.value) return
    await veskPopUp.showAlert({ title: text('levelChange'), subTitle: text('levelChangeAlert') })
    input.itemLevel = former
  }

  /** The new pack can't contain more than the original one. */
  const hasGrown = () => parseInt(String(input.newPackQty)) > parseInt(String(input.originalPackQty))
  const checkPacks = oneAtATime(async () => {
    // While either field is empty, parseInt gives NaN and the comparison is false, so a
    // half-filled form causes no message.
    if (!hasGrown()) return
    await veskPopUp.showAlert({ subTitle: text('newPackErrorMessageTxt') })
    input.newPackQty = input.originalPackQty
  })

  // Gives true just for two usable pack sizes. The other paths show a message and return
  // undefined, which stops the caller.
  async function arePacksSound() {
    if (hasGrown()) return void checkPacks()
    const packs = [input.originalPackQty, input.newPackQty].map(String)
    // Accepts digits with at least one that isn't zero: "12" and "06" pass, while "0", "1.5" and
    // an empty field don't.
    if (packs.every((pack) => /^\d*[1-9]\d*$/.test(pack))) return true
    const isNegative = packs.some((pack) => Number(pack) < 0)
    if (isNegative) await veskPopUp.showAlert({ subTitle: text('qtyNegativeErrorMessage') })
    else await tellInvalid(...packs)
  }

  // The packs are checked before the quantity, and the branches below run from hard limits to the
  // confirmation of a large number. A branch that corrects or clears the quantity ends the press,
  // so the associate has to press again.
  const onClickFooter = oneAtATime(async () => {
    if (input.markdownType === SPLIT_PACK && !(await arePacksSound())) return
    const quantity = await enteredQuantity(screen, toRef(input, 'quantity'), 1)
    if (!quantity) return
    // The label limits the quantity. If it covers 5 units, an entry of 8 is reported and becomes
    // 5.
    if (label && quantity > label.totalQuantity) {
      await veskPopUp.showAlert({ subTitle: text('qtyErrorMessage') })
      input.quantity = label.totalQuantity
    } else if (item.isPriceEmbedded && !Number.isInteger(quantity)) {
      await tellInvalid(quantity)
    } else if (thresholdValue > 0 && quantity > thresholdValue && !(await isMeant())) {
      // Reached when the associate declines the large quantity. A confirmed one makes the
      // condition false and goes on to the branches below.
      input.quantity = undefined
    } else if (isOneByOne.value && priceOverride) {
      await veskPopUp.showAlert({ title: text('multipleMDError'), subTitle: text('multipleMDErrorMsg') })
    } else {
      await markDown(quantity)
    }
  })

  function isMeant() {
    const act = text(priceOverride ? 'getPriceText' : 'print')
    return veskPopUp.showConfirmPopup({
      title: text('veskLargeQtyText'),
      subTitle: `${text('doYouStillWantToContinueTo')} ${act}?`,
      okText: act,
    })
  }

  async function markDown(quantity: number) {
    // With 3 units that are marked down one by one, the plan has quantity 1 and units 3. Otherwise
    // units is left out and the price request falls back to the quantity.
    const planned = {
      item,
      ...(isOneByOne.value ? { quantity: 1, units: quantity } : { quantity }),
      expiryDays: daysUntil(sellBy.value),
      damageEntry: VeskMarkDownItem.setDamageEntryDetails(input),
    }
    const isPrinting = !priceOverride && !!veskGlobalPrintTaskService.getPrinter()
    // Not awaited here, so this check runs alongside the price request. Its promise goes to
    // goPrintLabel, which receives it together with the outcome.
    const isPriced = isPrinting ? isStillPriced(item, 'veskMarkdownProcessFailed') : undefined
    const whenFailed = (failure: unknown) => {
      // A call that was cancelled ends without a message.
      if (!wasCancelled(failure)) void tellAndGoBack('markdownError', 'itemConfigurationNotFound')
    }
    const outcome = await answerTo(getNewMarkdownPrice(planned), whenFailed, { isChange: isPrinting })
    // The price may arrive after the associate has left, and must then neither print nor navigate.
    if (!outcome || !screen.inFront) return
    if (outcome === 'failed') await tellAndGoBack('markdownError', 'itemConfigurationNotFound')
    else if (outcome === 'notEligible') await tellAndGoBack(undefined, 'itemNotEligible')
    else if (outcome === 'noFurtherMarkdown') await refuse('veskItemDoesNotNeedMarkdown')
    else if (priceOverride) void $stateLoader.go('vesk-get-price', { markdown: outcome })
    else await goPrintLabel(screen, outcome, { isPriced })
  }

  return {
    item,
    input,
    sellBy,
    lastDay,
    variableWeight: configDetails.variableWeight,
    /** The label already gives the reason of the markdown. */
    isLabel: !!label,
    isCountryKnown,
    /**
     * The price on the label or in the barcode is for the whole weight, so the form doesn't ask for it. Units that
     * are marked down one by one are different.
     */
    isWeightKnown:
      !!label || (item.isPriceEmbedded && !VeskMarkDownItem.multipleScanPriceEmbedBarcode(item, 2)),
    types,
    chooseLevel,
    checkPacks,
    footer: computed<{ footerButtonText: string; footerColor?: 'veskBlue' }>(() => {
      // Tested first, as in markDown, where an item with priceOverride goes to the price screen
      // instead of printing.
      if (priceOverride) return { footerButtonText: text('getPriceText') }
      if (isOneByOne.value) return { footerButtonText: text('proceedTxt'), footerColor: 'veskBlue' }
      return { footerButtonText: text('printLabel') }
    }),
    missing: computed(() => missingIn(input)),
    onClickFooter,
  }
}

/**
 * The set merges equal reasons, so two packs that fail for the same reason give one line. Reasons
 * that are empty are dropped.
 */
const tellInvalid = (...entries: (number | string)[]) =>
  veskPopUp.showAlert({
    subTitle: [text('invalidQtyText'), ...new Set(entries.map((entry) => whyNoQuantity(entry)))]
      .filter(Boolean)
      .join('\n'),
  })
