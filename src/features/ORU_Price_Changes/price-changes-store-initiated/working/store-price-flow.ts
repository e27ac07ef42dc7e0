import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text, textOrWords, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, succeeds } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import {
  forgetPendingPriceChange,
  keepPendingPriceChange,
  pendingPriceChange,
  type PendingPriceChange,
} from '@/shared/price-changes/price-change-count'
import { requestCount } from '../../price-changes-activities/working/count-item'
import type { TriggeredRule } from '../../services/adapters/price-changes-store-initiated-adapter.service'
import type { PricedItem } from '../../services/adapters/priced-item'
import {
  PriceChangesStoreInitiatedBusinessService,
  type StoreKind,
} from '../../services/business-services/price-changes-store-initiated.business-service'
import { tell, tellFailure } from '../../services/telling'
import { bringAbout, type Activation } from './bring-about'

interface Flow {
  kind: StoreKind
  item: () => PricedItem
  /** Back to where the price change was asked for. */
  leave: () => void
  whenNotCreated: TextKey
}

/**
 * Takes a price change of the store's own from its creation to the moment when customers pay it. None stays half made:
 * what can be neither activated nor decided by a manager is deleted.
 */
export function useStorePriceFlow(screen: Screen, { kind, item, leave, whenNotCreated }: Flow) {
  /** Created, and neither active nor deleted. */
  let pending: PendingPriceChange | undefined
  /** What follows once it is counted. */
  let afterCount: Activation | undefined
  /** It ended while the associate was elsewhere. */
  let isOver = false
  let isActivating = false

  screen.on('priceChangeCancelled', () => {
    if (afterCount && pending === pendingPriceChange()) void cancel()
  })
  screen.on('associateLeaves', () => {
    if (!isActivating) void remove()
  })

  async function change(
    { newPrice, endDate }: { newPrice: number; endDate?: string },
    activation: Activation,
  ) {
    const creator = user.getUser()
    const isTempPriceAction = activation.workType === 'AE'
    const creation = PriceChangesStoreInitiatedBusinessService.createPriceChange(item(), kind, {
      newPrice,
      endDate,
    })
    const created = await answerTo(creation, () => tellFailure(whenNotCreated), {
      title: () => text('creatingPriceChange'),
      canCancel: false,
    })
    if (!created) return
    const [priceChangeId = ''] = created.priceChangeIds
    // By its id a clearance is activated, a temporary price by its item.
    if (!priceChangeId && !isTempPriceAction) return tellFailure(whenNotCreated)
    pending = keepPendingPriceChange(created)
    // Whoever has taken over the device meanwhile did not ask for it.
    if (user.getUser() !== creator) return void (await remove())

    const rules = PriceChangesStoreInitiatedBusinessService.runPriceChangeThroughRules(item(), {
      isTempPriceAction,
      priceChangeId,
    })
    const rule = await answerTo(rules, () => tellFailure('failedToRunRulesPleaseTryAgain', 8000), {
      title: () => text('runningRules'),
    })
    if (rule === undefined || !pending) return void (await remove())
    if (!rule) return activate(activation)
    if (rule.screenActionCode !== undefined) return count(rule, activation)
    forget()
    $kvToastr.success(textOrWords(rule.reason), 6000)
    end()
  }

  async function count({ reason, screenActionCode = '' }: TriggeredRule, activation: Activation) {
    if (!screen.inFront) return cancel()
    afterCount = activation
    tell('priceChangeRequiresCount')
    const isOpen = await requestCount({
      ...item(),
      screenActionCode,
      countReason: reason,
      isSipc: true,
      priceChangeId: pending!.priceChangeIds[0],
    })
    if (!isOpen) await cancel()
  }

  async function activate(activation: Activation) {
    isActivating = true
    const outcome = await bringAbout({ item: item(), kind, activation, pending })
    isActivating = false
    if (outcome === 'failed') return void (await remove())
    forget()
    if (outcome === 'unknown') return
    if (outcome === 'unprinted') await tellUnprinted()
    else tell(outcome === 'followed' ? 'priceChangeActivated' : activation.done, 3000)
    end()
  }

  async function cancel() {
    afterCount = undefined
    tell((await remove()) ? 'countAndPriceChangeCancelled' : 'failedToAdjustStorePriceChange', 3000)
    end()
  }

  async function remove(): Promise<boolean> {
    if (!pending) return false
    const { priceChangeIds } = pending
    forget()
    const deletion = PriceChangesStoreInitiatedBusinessService.deletePriceChange(item(), kind, priceChangeIds)
    return succeeds(deletion, () => {}, { canCancel: false })
  }

  function forget() {
    if (pending && pending === pendingPriceChange()) forgetPendingPriceChange()
    pending = undefined
  }

  function end() {
    if (screen.inFront) leave()
    else isOver = true
  }

  return {
    change,
    activate,
    /** Goes on when the associate comes back from a count. Tells whether there was something to go on with. */
    resume(): boolean {
      if (isOver) leave()
      const activation = afterCount
      if (!activation || !pending) return isOver
      afterCount = undefined
      const { isCounted } = pending
      void (isCounted
        ? activate({ ...activation, waitsFor: 'activatingPriceChange', done: 'priceChangeActivated' })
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
