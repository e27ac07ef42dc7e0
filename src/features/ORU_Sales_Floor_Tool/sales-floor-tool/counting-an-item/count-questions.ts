import { appScope } from '@/core/app-scope'
import type { ShownQuantity } from '@/core/formats/quantity'
import { text, type TextKey } from '@/core/text'
import { $kvAdvPopup, askYesOrNo } from '@/kit/dialogs/adv-popup'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import type { HeaderItem } from '@/shared/items/item-info-header/header-item'
import type { Count } from './count'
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

export const askToCountUnchanged = (quantity: ShownQuantity) =>
  ask('updateQuantity', text('itemInfoNoChangesMade', { '^^^': quantity }))

/** The bins must be capped before the count can be submitted. This offers to update only the shelf capacity. */
export const askToUpdateShelfCapAlone = () =>
  $kvAdvPopup.show({
    title: text(appScope.international ? 'unCappedBinsTxtIntl' : 'unCappedBinsTxt'),
    msg: text('unCappedBinsAlertTxt'),
    rightText: text('updateText'),
    rightTap: () => true,
  })

/** The associate entered the quantity before the screen knew which places it covers, so they must confirm it. */
export const askWhatIsMeant = (heading: TextKey, { description }: HeaderItem, quantity: ShownQuantity) =>
  $kvAdvPopup.show({
    title: text(heading),
    msg: `${description}: ${quantity}`,
    rightText: text('updateText'),
    rightTap: () => true,
  })

export const askToExitUnchanged = () => ask('errText', text('noChangesMade'))

const ask = (title: TextKey, msg: string) => askYesOrNo(text(title), msg)
