import { appCache } from '@/core/app-cache'
import { text } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'

export interface CreatedPriceChange {
  priceChangeIds: readonly string[]
  /** What waited for the item already, and is not to be touched. */
  olderIds: readonly string[]
}

/** A price change that the store makes by itself, before it counts. It may wait for a count, and goes without it. */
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

/** The store has the count for which the price change waited. */
export function countForPriceChange() {
  const pending = pendingPriceChange()
  if (pending) pending.isCounted = true
}

/** Whoever leaves without having counted gives the price change up. The screen that has created it deletes it. */
export const askToCancelPriceChange = async (): Promise<boolean> =>
  !!(await $kvAdvPopup.show({
    title: text('cancelCountAndPriceChange'),
    msg: text('cancelCountAndPriceChangeMessage'),
    leftText: text('noText'),
    rightText: text('yesText'),
    rightType: 'bad',
    rightTap: () => true,
  }))
