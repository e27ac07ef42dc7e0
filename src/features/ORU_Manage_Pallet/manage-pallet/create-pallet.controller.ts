import { changesInDoubt } from '@/back-end/former-doubts'
import { PalletCountServicesPublic } from '@/back-end/operations/pallet-count'
import { dateText } from '@/core/formats/dates'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { succeeds } from '@/kit/changes'
import { settled } from '@/kit/former-changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { startAndFinishAudit } from './items-on-pallet/count-new-pallet'
import { askWhoLeaves, leaveWhenDone, toFormerScreen } from './items-on-pallet/leaving'
import { messageHandler } from './items-on-pallet/message-handler'
import { asSent } from './items-on-pallet/pallet-changes'
import { usePalletItems } from './items-on-pallet/use-pallet-items'

/** The message of a new pallet comes first, and that of its label after it. */
const UNTIL_PRINTED_MS = 3000

/** By their items. Only the answer tells a new pallet's number, so nobody finds one without it. */
const newPallets = changesInDoubt({
  name: 'newPallets',
  cameAbout: () => Promise.reject(new Error('nobody can tell')),
})

/** Makes a pallet of what is scanned. One for a counted place is counted at once. */
export function CreatePalletController(screen: Screen<'createPallet'>) {
  const items = usePalletItems(screen)
  const name = text('createPalletTxt')
  let isDone = false

  screen.header(() => ({ title: name, actions: [items.searchButton()] }))

  async function create() {
    if (!items.areCounted()) return
    const about = items.itemsOnPallet.map(({ upc }) => upc)
    if (!(await settled(name, newPallets, ...about))) return
    const wanted = {
      user: user.getUser(),
      items: items.itemsOnPallet.map(asSent),
      expDate: items.expDate,
    }
    const creation = newPallets.make({ about }, () => PalletCountServicesPublic.ALCreateAssignPallets(wanted))
    if (!(await succeeds(name, creation, inPopup('palletNotCreated'), { canCancel: false }))) return

    isDone = true
    // Nobody else takes over before it is counted.
    await $oruLoading.quietly(goOnWith((await creation)!))
  }

  async function goOnWith(palletId: number) {
    const { itemsShown, expDate } = items
    const tell = announce(String(palletId))
    await leaveWhenDone(screen)
    tell()
    const { location } = screen.params
    if (location) await startAndFinishAudit({ palletId, items: itemsShown, expDate, location })
  }

  askWhoLeaves(screen, {
    isThere: () => !isDone && (!!items.itemsOnPallet.length || !!items.expDate),
    title: 'updatesNotSavedTitle',
    msg: () => text('scanNoSave') + text('confirmCancelBin'),
    name,
    decide: (isYes, to) => isYes && toFormerScreen(screen, to),
  })

  return {
    pallet: { palletId: text('newText'), created: dateText(new Date(), 'MM/DD/YY'), items, read: undefined },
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
    const pause = new Promise((resolve) => setTimeout(resolve, UNTIL_PRINTED_MS))
    // The associate stays signed in until the label is sent.
    void $oruLoading.quietly(pause).then(() => $printerSetup.printPallet(palletId))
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
