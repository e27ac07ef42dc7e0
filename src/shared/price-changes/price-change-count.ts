import { appCache } from '@/core/app-cache'
import { text } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'

export interface CreatedPriceChange {
  priceChangeIds: readonly string[]
  /** Price changes of this item that existed before. They must not be deleted. */
  olderIds: readonly string[]
}

/** A price change by the store that is not active yet. It may need a count, and is deleted if that is not made. */
export interface PendingPriceChange extends CreatedPriceChange {
  isCounted: boolean
}

const PENDING = 'pendingSipc'

export function keepPendingPriceChange(created: CreatedPriceChange): PendingPriceChange {
  const pending = { ...created, isCounted: false }
  appCache().add(PENDING, pending)
  return pending
}

export const pendingPriceChange = () => appCache().get<PendingPriceChange>(PENDING)
export const forgetPendingPriceChange = () => appCache().remove(PENDING)

/** Notes that the store has the count that the price change needs. */
export function countForPriceChange() {
  const pending = pendingPriceChange()
  if (pending) pending.isCounted = true
}

/** Asks whether to leave without a count. The screen that created the price change then deletes it. */
export const askToCancelPriceChange = async (): Promise<boolean> =>
  !!(await $kvAdvPopup.show({
    title: text('cancelCountAndPriceChange'),
    msg: text('cancelCountAndPriceChangeMessage'),
    leftText: text('noText'),
    rightText: text('yesText'),
    rightType: 'bad',
    rightTap: () => true,
  }))
