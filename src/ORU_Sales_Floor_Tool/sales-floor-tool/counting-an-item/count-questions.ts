import { appScope } from '@/ORU_Mobile/core/app-scope'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { $kvAdvPopup, askYesOrNo } from '@/ORU_Widgets_Components/components/adv-popup/kv-adv-popup'
import type { ShownQuantity } from '@/ORU_Mobile/core/quantity'

/** What is asked before a count is left behind. Without an answer everything stays as it is. */
export const askToSave = () => ask('updatesNotSavedTitle', text('updatesNotSavedText'))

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

export const askToExitUnchanged = () => ask('errText', text('noChangesMade'))

const ask = (title: TextKey, msg: string) => askYesOrNo(text(title), msg)
