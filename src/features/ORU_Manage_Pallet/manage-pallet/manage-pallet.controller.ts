import { broadcast } from '@/core/events'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { leaveWhenDone, staysBehind, titleOfQuestion } from './items-on-pallet/leaving'
import { messageHandler } from './items-on-pallet/message-handler'
import { changesOf, saveChanges } from './items-on-pallet/pallet-changes'
import { usePallet } from './items-on-pallet/use-pallet'

/** Shows what a pallet holds, and lets the associate change it. */
export function ManagePalletController(screen: Screen<'managePallet'>) {
  const back = () => void screens.back()
  const pallet = usePallet(screen, {
    title: 'managePalletTitle',
    leave: back,
    whenItemsUnread: back,
    hidesUnknown: true,
  })
  const { palletId, items } = pallet
  const messages = messageHandler()
  const changes = () => changesOf(items, pallet.storedDate)
  let isSaving = false
  let isDone = false
  /** What became of the changes of the associate who leaves. */
  let outcome: 'saved' | 'givenUp' | undefined

  /** Answers whether there was something to send. */
  async function save(): Promise<boolean> {
    if (!items.areCounted()) return false
    isSaving = true
    pallet.storedDate = await saveChanges({ palletId, items, storedDate: pallet.storedDate, messages })
    isSaving = false
    return true
  }

  async function saveAndLeave() {
    const { areThere } = changes()
    const mayLeave = areThere ? await save() : await askYesOrNo(text('msgText'), text('noChangesMade'))
    if (!mayLeave) return
    isDone = areThere
    await leaveWhenDone(screen)
    isDone = false
    messages.showMessages()
  }

  screen.onBeforeLeave(async ({ state }) => {
    outcome = isDone ? 'saved' : undefined
    if (isSaving) return false
    if (isDone || !changes().areThere || (screen.inFront && staysBehind(state))) return true
    const title = titleOfQuestion(screen, palletId, 'updatesNotSavedTitle')
    const isWanted = await askYesOrNo(title, text('updatesNotSavedText'))
    if (isWanted === undefined || (isWanted && !(await save()))) return false
    outcome = isWanted ? 'saved' : 'givenUp'
    return true
  })
  screen.onLeft(() => {
    messages.showMessages()
    if (outcome === 'saved') broadcast('palletChanged', palletId)
    if (outcome === 'givenUp') pallet.readAgain()
  })
  screen.onDestroyed(messages.showMessages)

  return { pallet, actText: 'save' as const, act: saveAndLeave }
}
