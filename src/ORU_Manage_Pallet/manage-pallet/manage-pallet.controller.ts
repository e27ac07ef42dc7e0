/*
 * Reads one pallet, puts its items and expiration date into the state that the page edits, and
 * sends the changes back. It reads at once, after a combination, and on return once edits were
 * given up. `storedDate` keeps the date that the back end has, against which `changes` compares.
 * The page's action and the guard on leaving share `save`, while `isSaving`, `isDone` and
 * `isGivenUp` tell the guard and the next entry how things stand.
 */
import { computed, shallowRef } from 'vue'
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import type { PalletDetails } from '@/ORU_Mobile/services/pallet-steps'
import { $printerSetup } from '@/ORU_Printing/printing/printer-setup.service'
import { askYesOrNo } from '@/ORU_Widgets_Components/components/adv-popup/kv-adv-popup'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvContextMenu } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import { leaveWhenDone, staysBehind } from './items-on-pallet/leaving'
import { messageHandler } from './items-on-pallet/message-handler'
import { changesOf, saveChanges } from './items-on-pallet/pallet-changes'
import { dateOf, readPallet, written } from './items-on-pallet/read-pallet'
import { usePalletItems } from './items-on-pallet/use-pallet-items'

/** Shows what a pallet holds, and lets the associate change it. */
export function ManagePalletController(screen: Screen<'managePallet'>) {
  const { palletId = '', pallet: justRead } = screen.params
  // Once this screen was left and is built anew, the pallet may hold something else.
  screen.params.pallet = undefined
  const items = usePalletItems(screen)
  const messages = messageHandler()
  const storedDate = shallowRef<Date>()
  // Compared afresh at each call, so the answer holds for that moment only.
  const changes = () => changesOf(items, storedDate.value)
  let isSaving = false
  let isDone = false
  let isGivenUp = false

  // `showMenu` is declared further down, so this function must not run before the controller has
  // got past that line.
  screen.header(() => ({
    title: text('managePalletTitle'),
    actions: [items.searchButton(), { label: text('moreText'), icon: 'more', onTap: showMenu }],
  }))

  const pallet = useAnswer(screen, {
    ask: (known?: PalletDetails | null) => readPallet(palletId, known),
    async whenAnswered(found) {
      if (!found) return void screens.back()
      items.itemsOnPallet = found.rows
      // Both get the same date, so the comparison starts out equal after each reading. A date that
      // the associate is asked for below does not go into `storedDate`, as the back end has yet to
      // receive it.
      items.expDate = storedDate.value = dateOf(found.details.palletExpDate)
      const lacksDate = !items.expDate && items.isExpDateRequired()
      if (lacksDate && !(await items.askForExpDate())) void screens.back()
    },
    whenFailed() {
      void screens.back()
      void $kvBasicPopup.show({ msg: text('itemsInpalletNotFound') })
    },
  })
  // Details that the caller has read already spare a call; without them `readPallet` fetches them
  // by `palletId`.
  void pallet.ask(justRead)

  // The event may concern another pallet. For this one it brings the new details along, so nothing
  // is fetched twice.
  screen.on('palletCombined', (id, combined) => {
    if (id === palletId) void pallet.ask(combined)
  })
  // Edits that were given up are still in `items`; reading without known details replaces them
  // with what the back end has.
  screen.onEntered(() => {
    if (isGivenUp) void pallet.ask()
  })

  const showMenu = () =>
    $kvContextMenu.showContextMenu({
      menuOptions: [
        {
          desc: text('printPalletLabelText'),
          onTap: () => $printerSetup.show({ context: 'pallet', id: palletId }),
        },
        {
          desc: text('combinePalletTitle'),
          // Evaluated at the tap, so it hands over the latest answer, or undefined while there is
          // none.
          onTap: () => void $stateLoader.go('combinePallet', { target: pallet.answer?.details }),
        },
      ],
    })

  /** Answers whether there was something to send. */
  async function save(): Promise<boolean> {
    // Both callers pass this false on, which keeps the associate on the screen.
    if (!items.areCounted()) return false
    isSaving = true
    // The answer becomes the new basis for comparison, so a date just saved no longer counts as a
    // change.
    storedDate.value = await saveChanges({ palletId, items, storedDate: storedDate.value, messages })
    isSaving = false
    return true
  }

  async function saveAndLeave() {
    // With nothing changed there is nothing to send, so the associate confirms leaving instead.
    const mayLeave = changes().areThere
      ? await save()
      : await askYesOrNo(text('msgText'), text('noChangesMade'))
    if (!mayLeave) return
    // Leaving runs through the guard below, which has to pass without a question here. The flag is
    // reset afterwards because the screen may be entered again.
    isDone = true
    await leaveWhenDone()
    isDone = false
    messages.showMessages()
  }

  screen.onBeforeLeave(async ({ state }) => {
    isGivenUp = false
    if (isSaving) return false
    // `staysBehind` counts only while this screen is in front; otherwise unsaved changes lead to
    // the question whatever the target is.
    if (isDone || !changes().areThere || (screen.inFront && staysBehind(state))) return true
    // Elsewhere the associate has to hear which pallet is meant.
    const title = screen.inFront ? text('updatesNotSavedTitle') : `${text('palletIdText')} ${palletId}`
    const isWanted = await askYesOrNo(title, text('updatesNotSavedText'))
    if (isWanted) return save()
    // There are three outcomes. Yes saves, and `save` decides about leaving; no drops the edits
    // and leaves; a dialog closed with neither gives something other than false, so the screen
    // stays.
    isGivenUp = isWanted === false
    return isGivenUp
  })
  screen.onLeft(messages.showMessages)
  screen.onDestroyed(messages.showMessages)

  return {
    palletId,
    created: computed(() => written(dateOf(pallet.answer?.details.dateData))),
    items,
    actText: 'save' as const,
    act: saveAndLeave,
  }
}
