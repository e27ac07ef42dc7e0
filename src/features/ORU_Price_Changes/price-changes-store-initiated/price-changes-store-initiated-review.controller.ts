import dayjs from 'dayjs'
import { reactive, ref } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { dateText, storeTime } from '@/core/formats/dates'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { settings } from '@/core/settings'
import { text, textOrWords, type TextKey } from '@/core/text'
import { repeatable, succeeds } from '@/kit/changes'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { shelvesOf } from '@/shared/ORU_Printing/printing/printing-labels/print-item'
import { SideNavigation } from '@/shared/side-navigation'
import { reprintItems } from '../price-changes-activities/working/reprint-items'
import type { PricedItem } from '../services/adapters/priced-item'
import { NO_LABEL, priceLabel } from '../services/business-services/price-changes-label.business-service'
import {
  nameOf,
  PriceChangesStoreInitiatedBusinessService,
  storeKinds,
} from '../services/business-services/price-changes-store-initiated.business-service'
import { tell, tellFailure } from '../services/telling'
import { bringAbout, type WayToPrice } from './working/bring-about'
import { dayOf, isPeriodAllowed, isPriceAllowed, sentDay } from './working/price-rules'
import { useStorePrice } from './working/use-store-price'

const adjusted = { waitsFor: 'activatingPriceChange', done: 'adjustedStorePriceChange' } as const
const returned = { waitsFor: 'returningItemToBasePrice', done: 'itemReturnedToBase' } as const
const atBasePrice = 0

/** Keeps, changes or ends a clearance or a temporary price that the store has set itself. */
export function PriceChangesStoreInitiatedReviewController(
  screen: Screen<'price-changes-store-initiated-review'>,
) {
  const { upc = '', sipcDescription = '', startDate, endDate, xrefIsAligned } = screen.params
  const isTemporary = sipcDescription === storeKinds.temporary.priceChangeType
  const kind = isTemporary ? storeKinds.temporary : storeKinds.clearance
  const heading = ['Review', 'ReviewDetailed'].map((end) => textOrWords(sipcDescription + end))
  const newPrice = ref<ShownQuantity>()
  const period = reactive({ start: readDay(startDate) || dayOf(dayjs()), end: readDay(endDate) })
  /** Whether the temporary price has ended and no other one has replaced it yet. */
  let hasEnded = false
  /** The last day of the current price, as the store has it. */
  let lastDay = period.end

  const leave = () => void screens.back()
  const { subject, flow, known, isStillPaid, followed, printerAction } = useStorePrice(screen, {
    upc,
    kind,
    leave,
    whenNotCreated: 'failedToAdjustStorePriceChange',
    whenLoaded({ item }) {
      // A typed price stays, even if the item costs something else by now.
      if (isTemporary) newPrice.value ??= quantityOf(item.retail)?.toFixed(2)
    },
  })

  screen.header(() => ({
    title: text(isTemporary ? 'tempPriceReview' : 'clearanceReview'),
    actions: [printerAction],
  }))

  const mayChange = () => {
    if (!isTemporary) return isStillPaid()
    const { item } = subject.answer!
    return isStillPaid({
      shown: { hasEnded, lastDay: hasEnded ? '' : lastDay },
      async read() {
        const end = await PriceChangesStoreInitiatedBusinessService.getEndOfPrice(item)
        return { hasEnded: end === undefined, lastDay: readDay(end) }
      },
      take(now) {
        // A price that the associate has changed stays.
        if (quantityOf(newPrice.value) === quantityOf(item.retail))
          newPrice.value = quantityOf(subject.answer!.item.retail)?.toFixed(2)
        hasEnded = now.hasEnded
        if (hasEnded) return text('itemReturnedToBase')
        if (period.end === lastDay) period.end = now.lastDay
        lastDay = now.lastDay
        return `${text('endDate')}: ${dateText(lastDay, 'MM-DD-YYYY')}`
      },
    })
  }

  const change = (price: number, way: WayToPrice, check?: typeof mayChange) =>
    flow.change({ newPrice: price, endDate: sentDay(period.end) }, way, check)

  async function keepClearance(waitsFor: TextKey, whenFailed: TextKey): Promise<boolean> {
    const item = known()?.item
    if (!item || !(await mayChange())) return false
    const { keepOnStoreInitiatedClearance } = PriceChangesStoreInitiatedBusinessService
    const tellNotKept = () => tellFailure(whenFailed, 12_000)
    const keep = () => keepOnStoreInitiatedClearance(item)
    return succeeds(repeatable(item.description), keep, tellNotKept, { title: () => text(waitsFor) })
  }

  async function keep() {
    const isKept = await keepClearance(
      'keepingItemOnStoreClearance',
      'failedToKeepItemOnStoreClearancePleaseTryAgain',
    )
    if (!isKept) return
    tell('itemKeptOnStoreClearance')
    if (screen.inFront) leave()
  }

  async function adjust() {
    if (tellRefusedEntry(screen, 'pleaseEnterValidPrice')) return
    const limits = known()?.limits
    const price = quantityOf(newPrice.value)
    if (!limits || !isPriceAllowed(price, limits)) return
    await followed(change(price, { workType: 'SC', ...adjusted }, mayChange))
  }

  async function endPrice() {
    if (known()) await followed(change(atBasePrice, { workType: 'CRTB', ...returned }, mayChange))
  }

  /**
   * Keeping the clearance removes the item from the list of reviews. The associate then disposes of it in the claims
   * app.
   */
  async function dispose() {
    if (!(await keepClearance('loading', 'failedToLoadPleaseTryAgain'))) return
    const { url, packageName } = settings.siblingApps.claims
    void SideNavigation.sideMenuAppSwap({ url, packageName, target: '_system' }, text('claims'))
  }

  /** The current temporary price must end before another one can begin. */
  async function adjustTempPriceAction() {
    if (tellRefusedEntry(screen, 'pleaseEnterValidPrice')) return
    const found = known()
    if (!found) return
    const { item, limits } = found
    const current = quantityOf(item.retail)
    const price = quantityOf(newPrice.value) ?? current
    if (!isPriceAllowed(price, limits, current) || !isPeriodAllowed(period)) return
    if (!(await mayChange())) return
    // After the item has returned to its base price, the shelf needs a new label even for the same price.
    const needsNoLabel = price === current && !hasEnded
    if (!(await endFormer())) return
    const isActive = await change(price, { workType: 'AE', needsNoLabel, ...adjusted })
    // If the new price may be active, it must end before another one can begin.
    hasEnded = isActive === false
    if (isActive) return
    lastDay = period.end
    if (hasEnded) $kvToastr.add(text('itemReturnedToBase'))
    await showPrice(item)
  }

  /** Customers now pay another price than the screen and the shelf show, so both are updated. */
  async function showPrice(item: PricedItem) {
    if (screen.inFront) await $oruLoading.quietly(subject.ask())
    const retailGroupDescription = nameOf(kind)
    if (priceLabel(retailGroupDescription).code === NO_LABEL) return
    const places = await $oruLoading.during(shelvesOf(item.itemNumber), { canCancel: false })
    await reprintItems([{ ...item, places, retailGroupDescription }])
  }

  async function endFormer(): Promise<boolean> {
    if (hasEnded) return true
    const way: WayToPrice = {
      workType: 'ME',
      needsNoLabel: true,
      waitsFor: 'loading',
      done: 'itemReturnedToBase',
      failed: 'failedToAdjustStorePriceChange',
    }
    const outcome = await bringAbout({ item: subject.answer!.item, kind, way })
    hasEnded = ['active', 'followed', 'unprinted'].includes(outcome)
    return hasEnded
  }

  async function endTempPriceAction() {
    if (!hasEnded && xrefIsAligned !== 'true') return endPrice()
    if (!known()) return
    // Another pending price change could become active later, so it is deleted first.
    if (!(await flow.makeRoom(returned.waitsFor, mayChange))) return
    if (!hasEnded) return followed(flow.activate({ workType: 'ME', ...returned }))
    tell('itemReturnedToBase', 3000)
    leave()
  }

  const clearanceActions: Record<ActionName, { button: TextKey; run: () => void }> = {
    keep: { button: 'keepClearance', run: keep },
    adjust: { button: 'adjustClearance', run: adjust },
    return: { button: 'endClearance', run: endPrice },
    dispose: { button: 'disposeItem', run: dispose },
  }

  return {
    upc,
    isTemporary,
    heading,
    subject,
    newPrice,
    period,
    clearanceActions,
    actions: actionNames.map((name) => ({ value: name, name: text(name) })),
    action: ref<ActionName>(),
    adjustTempPriceAction,
    endTempPriceAction,
  }
}

/** What the associate can do about a clearance. */
const actionNames = ['keep', 'adjust', 'return', 'dispose'] as const
type ActionName = (typeof actionNames)[number]

/** A date without a time means the same day in every time zone. */
const readDay = (date = '') => dayOf(storeTime(/T\d/.test(date) ? date : date.slice(0, 10)))
