/*
 * Connects a loaded pallet to saving, leaving and combining. Unsaved changes are worked out afresh
 * from the items at each step, and that one test decides whether leaving needs a question, whether
 * a save succeeded and whether combining may start at once. The messages of a save are collected
 * in one handler, which shows errors after a failed save and the rest when the screen is
 * destroyed.
 */
import { broadcast } from '@/core/events'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { askWhoLeaves, leaveWhenDone } from './items-on-pallet/leaving'
import { messageHandler } from './items-on-pallet/message-handler'
import { changesOf, giveUpChanges, isInDoubt, saveChanges } from './items-on-pallet/pallet-changes'
import { usePallet } from './items-on-pallet/use-pallet'

/** Shows the items of a pallet and lets the associate change them. */
export function ManagePalletController(screen: Screen<'managePallet'>) {
  const back = () => void screens.back()
  const pallet = usePallet(screen, {
    title: 'managePalletTitle',
    leave: back,
    whenUnread() {
      back()
      void $kvBasicPopup.show({ msg: text('itemsInpalletNotFound') })
    },
    canBeCombined,
  })
  const { palletId, items } = pallet
  const messages = messageHandler()
  const areChangesThere = () => changesOf(items).areThere

  const askAboutChanges = askWhoLeaves(screen, {
    isThere: areChangesThere,
    title: 'updatesNotSavedTitle',
    msg: () => text(isInDoubt(palletId, items) ? 'updatesMaybeNotSavedText' : 'updatesNotSavedText'),
    name: pallet.name,
    decide(isWanted) {
      if (isWanted) return save()
      giveUpChanges(palletId)
      return true
    },
  })

  /** Returns whether everything has been saved. */
  async function save(): Promise<boolean> {
    if (!items.areCounted()) return false
    await saveChanges({ palletId, items, messages })
    // A change that could not be saved is still there after the save. The screen then stays open,
    // so that nothing is lost.
    if (areChangesThere()) {
      messages.showErrors()
      return false
    }
    broadcast('palletChanged', palletId)
    return true
  }

  async function saveAndLeave() {
    const mayLeave = areChangesThere()
      ? await save()
      : await askYesOrNo(text('msgText'), text('noChangesMade'))
    if (mayLeave) await leaveWhenDone(screen)
  }

  /** Combining uses the pallet in the store's records, so unsaved changes must be saved or dropped first. */
  async function canBeCombined() {
    if (!areChangesThere()) return true
    // Saved or dropped changes give true here; a failed save or an unanswered question stops the
    // combining.
    if ((await askAboutChanges()) !== true) return false
    messages.showMessages()
    return !!(await pallet.readAgain())
  }

  screen.onDestroyed(messages.showMessages)

  return { pallet, actText: 'save' as const, act: saveAndLeave }
}
