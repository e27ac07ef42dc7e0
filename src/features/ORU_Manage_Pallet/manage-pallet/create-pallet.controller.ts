import { PalletCountServicesPublic } from '@/back-end/operations/pallet-count'
import { wasRefused } from '@/back-end/service-error'
import { dateText } from '@/core/formats/dates'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { startAndFinishAudit } from './items-on-pallet/count-new-pallet'
import { leaveWhenDone, staysBehind } from './items-on-pallet/leaving'
import { messageHandler } from './items-on-pallet/message-handler'
import { asSent } from './items-on-pallet/pallet-changes'
import { usePalletItems } from './items-on-pallet/use-pallet-items'

/** The message of a new pallet comes first, and that of its label after it. */
const UNTIL_PRINTED_MS = 3000

/** Makes a pallet of what is scanned. One for a counted place is counted at once. */
export function CreatePalletController(screen: Screen<'createPallet'>) {
  const items = usePalletItems(screen)
  let isCreating = false
  let isDone = false

  screen.header(() => ({ title: text('createPalletTxt'), actions: [items.searchButton()] }))

  async function create() {
    if (!items.areCounted()) return
    isCreating = true
    const creator = user.getUser()
    const { itemsShown, expDate } = items
    const creation = PalletCountServicesPublic.ALCreateAssignPallets({
      user: creator,
      items: items.itemsOnPallet.map(asSent),
      expDate,
    })
    const palletId = await answerTo(
      creation,
      (failure) => {
        const reason = wasRefused(failure) ? 'palletNotCreated' : 'palletNotConfirmed'
        void $kvBasicPopup.show({ msg: text(reason) })
      },
      { canCancel: false },
    )
    isCreating = false
    if (!palletId) return

    const tell = announce(String(palletId))
    isDone = true
    await leaveWhenDone(screen)
    tell()
    const { location } = screen.params
    if (location) void startAndFinishAudit({ user: creator, palletId, items: itemsShown, expDate, location })
  }

  screen.onBeforeLeave(async ({ state }) => {
    if (isCreating) return false
    const isEmpty = !items.itemsOnPallet.length && !items.expDate
    if (isDone || isEmpty || (screen.inFront && staysBehind(state))) return true
    const title = text(screen.inFront ? 'updatesNotSavedTitle' : 'createPalletTxt')
    if (!(await askYesOrNo(title, text('scanNoSave') + text('confirmCancelBin')))) return false
    return (screen.inFront && screens.behind) || true
  })

  return {
    pallet: { palletId: text('newText'), created: dateText(new Date(), 'MM/DD/YY'), items },
    actText: 'create' as const,
    act: create,
  }
}

/** Has the label printed, and answers how to say so on the next screen. */
function announce(palletId: string) {
  const messages = messageHandler()
  messages.addSuccessMsg(text('palletCreatedSuccessTxt'))
  if ($printerSetup.getCurrentSettings().printer) {
    messages.addSuccessMsg(text('newPalletLabelPrinted'))
    setTimeout(() => void $printerSetup.printPallet(palletId), UNTIL_PRINTED_MS)
    return messages.showMessages
  }
  const msg = text('addAutoPrinter', { '^^^': palletId })
  return () => {
    messages.showMessages()
    void $kvBasicPopup.show({
      title: text('autoPrint'),
      msg,
      onTap: () => $printerSetup.show({ context: 'pallet', id: palletId }),
    })
  }
}
