import { hasNamedError } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text, textOrWords, type TextKey } from '@/core/text'
import { answerTo, report, type WhenFailed } from '@/kit/ask-back-end'
import { answerToChange, repeatable, seenAt, tellUnclear } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import {
  forgetPendingPriceChange,
  keepPendingPriceChange,
  pendingPriceChange,
  type CreatedPriceChange,
  type PendingPriceChange,
} from '@/shared/price-changes/price-change-count'
import { requestCount } from '../../price-changes-activities/working/count-item'
import type { TriggeredRule } from '../../services/adapters/price-changes-store-initiated-adapter.service'
import type { PricedItem } from '../../services/adapters/priced-item'
import { createdHere } from '../../services/business-services/created-here'
import {
  leaveUnexplained,
  PriceChangesStoreInitiatedBusinessService,
  stillWaits,
  type NewPrice,
  type StoreKind,
} from '../../services/business-services/price-changes-store-initiated.business-service'
import { tell, tellFailure } from '../../services/telling'
import { bringAbout, tellUnexplained, type WayToPrice } from './bring-about'

interface Flow {
  kind: StoreKind
  item: () => PricedItem
  /** Returns to the screen on which the associate asked for the price change. */
  leave: () => void
  whenNotCreated: TextKey
}

/** Whether the price is still the one on which the associate has decided. This is read beside other requests. */
type Check = () => Promise<boolean>

/**
 * Takes a price change by the store from its creation until customers pay the new price. If it can neither be
 * activated nor passed to a manager, it is deleted.
 */
export function useStorePriceFlow(screen: Screen, { kind, item, leave, whenNotCreated }: Flow) {
  /** The price change that was created, but is neither active nor deleted yet. */
  let pending: PendingPriceChange | undefined
  /** How to activate the price after the count. */
  let afterCount: WayToPrice | undefined

  screen.unfinished({ isThere: () => !!pending, undo: () => (afterCount ? cancel() : remove(tellLeft)) })

  /** Resolves to true if the new price is active, and to undefined if that is unknown. */
  async function change(price: NewPrice, way: WayToPrice, mayChange?: Check): Promise<boolean | undefined> {
    const created = await create(price, mayChange)
    if (!created) return false
    pending = keep(created)
    const isTempPriceAction = way.workType === 'AE'
    const [priceChangeId = ''] = created.priceChangeIds
    // A clearance is activated by its id, a temporary price by its item.
    if (!priceChangeId && !isTempPriceAction) {
      tellFailure(whenNotCreated)
      return false
    }
    const rules = PriceChangesStoreInitiatedBusinessService.runPriceChangeThroughRules(item(), {
      isTempPriceAction,
      priceChangeId,
    })
    const rule = await answerTo(rules, () => tellFailure('failedToRunRulesPleaseTryAgain', 8000), {
      title: () => text('runningRules'),
      isChange: true,
    })
    if (rule === undefined) return giveUp()
    if (!rule) return activate(way)
    if (rule.screenActionCode !== undefined) await count(rule, way)
    else {
      forget()
      $kvToastr.success(textOrWords(rule.reason), 6000)
      end()
    }
    return false
  }

  async function create(price: NewPrice, mayChange?: Check): Promise<CreatedPriceChange | undefined> {
    const olderIds = await makeRoom('creatingPriceChange', mayChange)
    if (!olderIds) return
    const { createPriceChange } = PriceChangesStoreInitiatedBusinessService
    const { description } = item()
    const send = () => createPriceChange(item(), kind, price, olderIds)
    // Creating the price change again does no harm, because the new one replaces it.
    const words = repeatable(price.newPrice ? `${description} ${price.newPrice.toFixed(2)}` : description)
    const title = () => text('creatingPriceChange')
    return (await answerToChange(words, send, tellNotCreated, { title, canCancel: false }))?.answer
  }

  /**
   * Deletes what is left of earlier price changes. Resolves to the ids of the other pending ones, or to undefined if
   * the deletion failed or the associate must decide again.
   */
  async function makeRoom(
    waitsFor: TextKey,
    mayChange: Check = async () => true,
  ): Promise<readonly string[] | undefined> {
    const { findLeft } = PriceChangesStoreInitiatedBusinessService
    const finding = answerTo(
      findLeft(item(), pending),
      (failure) => (failure === stillWaits ? tellUnexplained() : tellNotCreated()),
      { title: () => text(waitsFor), isChange: true },
    )
    const [left, isAsShown] = await Promise.all([finding, mayChange()])
    if (!left) return
    forget()
    if (left.priceChangeIds.length) {
      pending = keep(left)
      if (!(await remove(tellNotCreated))) return
    }
    return isAsShown ? left.olderIds : undefined
  }

  const tellNotCreated = () => tellFailure(whenNotCreated)

  async function count({ reason, screenActionCode = '' }: TriggeredRule, way: WayToPrice) {
    if (!screen.inFront) return cancel()
    afterCount = way
    const isOpen = await requestCount({
      ...item(),
      screenActionCode,
      countReason: reason,
      isSipc: true,
      priceChangeId: pending!.priceChangeIds[0],
    })
    if (isOpen) $kvToastr.info(text('priceChangeRequiresCount'), 4000)
    else await cancel()
  }

  async function activate(way: WayToPrice): Promise<boolean | undefined> {
    const outcome = await bringAbout({ item: item(), kind, way, pending, remove })
    if (outcome === 'failed') return giveUp()
    if (outcome === 'unclear') return
    if (outcome === 'unexplained') {
      leaveUnexplained(pending?.priceChangeIds)
      forget()
      return false
    }
    forget()
    if (outcome === 'unprinted') await tellUnprinted()
    else tell(outcome === 'followed' ? 'priceChangeActivated' : way.done, 3000)
    end()
    return true
  }

  async function cancel() {
    afterCount = undefined
    if (await remove(() => tellFailure('failedToAdjustStorePriceChange', 3000)))
      tell('countAndPriceChangeCancelled', 3000)
    end()
  }

  async function giveUp(): Promise<false> {
    await remove()
    return false
  }

  /**
   * If the deletion fails, it is tried again before the next price change and when the screen closes. By default it
   * shows no message, so that the reason for the deletion stays readable.
   */
  async function remove(whenFailed: WhenFailed = () => {}): Promise<boolean> {
    if (!pending?.priceChangeIds.length) return false
    const { deletePriceChange } = PriceChangesStoreInitiatedBusinessService
    try {
      await $oruLoading.during(deletePriceChange(item(), kind, pending.priceChangeIds), { canCancel: false })
      forget()
      return true
    } catch (failure) {
      report(failure, whenFailed)
      return false
    }
  }

  /** If the store refuses the deletion, the price change is gone already. */
  function tellLeft(failure: unknown) {
    if (!hasNamedError(failure)) tellUnclear(seenAt(item().description, text('priceChanges')))
  }

  function keep(created: CreatedPriceChange) {
    createdHere.keep(item(), created.priceChangeIds)
    return keepPendingPriceChange(created)
  }

  function forget() {
    if (pending && pending === pendingPriceChange()) forgetPendingPriceChange()
    if (pending) createdHere.forget(item())
    pending = undefined
  }

  function end() {
    if (screen.inFront) leave()
  }

  return {
    change,
    activate,
    makeRoom,
    /** Continues after a count. Returns false if there was nothing to continue. */
    resume(): boolean {
      const way = afterCount
      if (!way || !pending) return false
      afterCount = undefined
      void (pending.isCounted
        ? activate({ ...way, waitsFor: 'activatingPriceChange', done: 'priceChangeActivated' })
        : cancel())
      return true
    },
  }
}

const tellUnprinted = () =>
  $kvBasicPopup.show({
    title: text('failedToPrintLabel'),
    msg: text('priceChangeSuccessPrinterFailureMessage'),
  })
