import { appScope } from '@/core/app-scope'
import { quantityOf } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { $kvAdvPopup, askYesOrNo } from '@/kit/dialogs/adv-popup'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { $itemActivityNotifications } from '../item-on-screen/item-activity-notifications'
import { inBackroom, setProgress, type Count } from './count'
import type { CountOpener } from './count-opener'
import { doubtOf } from './count-rules'
import type { CountScreen } from './load-count'

/**
 * Asks whether to save the count before the associate leaves it. Resolves to undefined if there is no answer, or if
 * the entry can't be saved. The associate then stays on the screen.
 */
export async function askToSave(screen: CountScreen, { isUnclear }: Count) {
  const question = text(isUnclear ? 'updatesMaybeNotSavedText' : 'updatesNotSavedText')
  const isWanted = await ask('updatesNotSavedTitle', question)
  return isWanted && tellRefusedEntry(screen) ? undefined : isWanted
}

/**
 * A colleague has counted the item, too. Asked when the next item was scanned already, which then doesn't have to wait.
 * Resolves to true if the associate's own count is submitted all the same. Otherwise it is left out, unless they close
 * the question without an answer.
 */
export async function isWantedAllTheSame(count: Count, news: readonly string[]) {
  const lines = [`${count.info.description}: ${count.salesFloorQty}`, ...news, text('updatesNotSavedText')]
  const isWanted = await ask('colleagueWasHere', lines.join('\n'))
  if (isWanted === false) setProgress(count, 'leftOut')
  return !!isWanted
}

/**
 * The current count may not have been recorded, so the next item can't take its place yet. The units of it that were
 * scanned already are only counted if the associate tries again.
 */
export const askToTryAgain = (next: string) =>
  $kvAdvPopup.show({
    title: text('notCountedText'),
    msg: next,
    rightText: text('tryAgain'),
    rightTap: () => true,
  })

/** A club can submit a quantity that equals the pending one. */
export const askToCountUnchanged = async ({ salesFloorQty }: Count) =>
  appScope.isKorvoOrTallis === 'Tallis' &&
  ask('updateQuantity', text('itemInfoNoChangesMade', { '^^^': salesFloorQty! }))

/** The bins must be capped before the count can be submitted. This offers to update only the shelf capacity. */
export const askToUpdateShelfCapAlone = () =>
  $kvAdvPopup.show({
    title: text(appScope.international ? 'unCappedBinsTxtIntl' : 'unCappedBinsTxt'),
    msg: text('unCappedBinsAlertTxt'),
    rightText: text('updateText'),
    rightTap: () => true,
  })

/**
 * The associate entered the quantity before the screen knew which places it covers, or what the bins hold by now, so
 * they must confirm it.
 */
export function askWhatIsMeant(heading: TextKey, count: Count) {
  count.isHeadedAnew = false
  return $kvAdvPopup.show({
    title: text(heading),
    msg: [
      `${count.info.description}: ${count.salesFloorQty}`,
      ...(count.locations?.backroom.length ? [`${text('binTxt')}: ${inBackroom(count)}`] : []),
    ].join('\n'),
    rightText: text('updateText'),
    rightTap: () => true,
  })
}

/** Asks, once, before an item is set to zero that is probably still in the store. */
export async function isZeroMeant(count: Count, { isSipc, mayBeZero }: CountOpener): Promise<boolean> {
  if (quantityOf(count.salesFloorQty) !== 0) return true
  if (isSipc && !mayBeZero) {
    $kvToastr.error(text('cannotCreatePriceChangeOnItemWithZeroSalesFloorQuantity'), 4000)
    return false
  }
  const doubt = !count.isDoubted && doubtOf(count)
  if (!doubt) return true
  count.isDoubted = true
  return !!(await $itemActivityNotifications.show(doubt))
}

export const askToExitUnchanged = () => ask('errText', text('noChangesMade'))

const ask = (title: TextKey, msg: string) => askYesOrNo(text(title), msg)
