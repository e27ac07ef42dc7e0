import { appScope } from '@/core/app-scope'
import type { ShownQuantity } from '@/core/formats/quantity'
import { text, type TextKey } from '@/core/text'
import { $kvAdvPopup, askYesOrNo } from '@/kit/dialogs/adv-popup'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import type { HeaderItem } from '@/shared/items/item-info-header/header-item'
import type { Count } from './count'
import type { CountScreen } from './load-count'

/**
 * What is asked before a count is left behind. Without an answer everything stays as it is, and so does an entry that
 * can't be saved.
 */
export async function askToSave(screen: CountScreen, { isUnclear }: Count) {
  const question = text(isUnclear ? 'updatesMaybeNotSavedText' : 'updatesNotSavedText')
  const isWanted = await ask('updatesNotSavedTitle', question)
  return isWanted && tellRefusedEntry(screen) ? undefined : isWanted
}

export const askToCountUnchanged = (quantity: ShownQuantity) =>
  ask('updateQuantity', text('itemInfoNoChangesMade', { '^^^': quantity }))

/** The bins must be capped before a count can be handed in. */
export const askToUpdateShelfCapAlone = () =>
  $kvAdvPopup.show({
    title: text(appScope.international ? 'unCappedBinsTxtIntl' : 'unCappedBinsTxt'),
    msg: text('unCappedBinsAlertTxt'),
    rightText: text('updateText'),
    rightTap: () => true,
  })

/** The associate entered the quantity before anybody knew what it counts. */
export const askWhatIsMeant = (heading: TextKey, { description }: HeaderItem, quantity: ShownQuantity) =>
  $kvAdvPopup.show({
    title: text(heading),
    msg: `${description}: ${quantity}`,
    rightText: text('updateText'),
    rightTap: () => true,
  })

export const askToExitUnchanged = () => ask('errText', text('noChangesMade'))

const ask = (title: TextKey, msg: string) => askYesOrNo(text(title), msg)
