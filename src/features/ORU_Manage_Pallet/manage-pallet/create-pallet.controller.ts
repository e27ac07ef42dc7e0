import { PalletCountServicesPublic } from '@/back-end/operations/pallet-count'
import { dateText } from '@/core/formats/dates'
import { quantityOf, sum } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerToChange } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { useItemsSent } from '@/shared/items/items-sent'
import { startAndFinishAudit } from './items-on-pallet/count-new-pallet'
import { askWhoLeaves, leaveWhenDone, toFormerScreen } from './items-on-pallet/leaving'
import { messageHandler } from './items-on-pallet/message-handler'
import { asSent } from './items-on-pallet/pallet-changes'
import { usePalletItems } from './items-on-pallet/use-pallet-items'

/** The message about the new pallet shows for this long before the one about its label. */
const UNTIL_PRINTED_MS = 3000

/** Creates a pallet from the scanned items. If the place is being counted, the new pallet is counted at once. */
export function CreatePalletController(screen: Screen<'createPallet'>) {
  const items = usePalletItems(screen)
  const name = text('createPalletTxt')
  // Without a reply the new pallet's number is unknown, so the app can't look up whether the pallet was created.
  const itemsSent = useItemsSent('newPallets', text('palletText'))
  let isDone = false

  screen.header(() => ({ title: name, actions: [items.searchButton()] }))

  async function create() {
    if (!items.areCounted()) return
    const entries = items.itemsOnPallet.map((row) => ({ ...row, quantity: quantityOf(row.displayQuantity) }))
    const recorded = await itemsSent.findRecorded(entries)
    if (!recorded) return
    if (recorded.size) return leaveOut(recorded)
    const wanted = {
      user: user.getUser(),
      items: items.itemsOnPallet.map(asSent),
      expDate: items.expDate,
    }
    const { words, change } = itemsSent.send(entries, () =>
      PalletCountServicesPublic.ALCreateAssignPallets(wanted),
    )
    const created = await answerToChange(words, change, inPopup('palletNotCreated'), { canCancel: false })
    if (!created) return

    isDone = true
    // Signing out waits until the pallet has been counted.
    await $oruLoading.quietly(goOnWith(created.answer!))
  }

  /** The associate says that these items are on a pallet already. Items scanned since then stay listed. */
  async function leaveOut(recorded: Map<number, number>) {
    for (const row of items.itemsOnPallet)
      row.displayQuantity = sum(row.displayQuantity!, -(recorded.get(row.upc) ?? 0))
    items.itemsOnPallet = items.itemsOnPallet.filter(({ displayQuantity }) => Number(displayQuantity) > 0)
    if (items.itemsOnPallet.length) return
    isDone = true
    await leaveWhenDone(screen)
    $kvToastr.success(text('palletCreatedSuccessTxt'))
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
    msg: () => itemsSent.warning() + text('confirmCancelBin'),
    name,
    decide(isYes, to) {
      if (isYes) itemsSent.giveUp()
      return isYes && toFormerScreen(screen, to)
    },
  })

  return {
    pallet: { palletId: text('newText'), created: dateText(new Date(), 'MM/DD/YY'), items, read: undefined },
    actText: 'create' as const,
    act: create,
  }
}

/** Has the label printed, and returns a function that shows the messages on the next screen. */
function announce(palletId: string) {
  const messages = messageHandler()
  messages.addSuccessMsg(text('palletCreatedSuccessTxt'))
  if ($printerSetup.getCurrentSettings().printer) {
    messages.addSuccessMsg(text('newPalletLabelPrinted'))
    const pause = new Promise((resolve) => setTimeout(resolve, UNTIL_PRINTED_MS))
    // Signing out waits until the label has been sent.
    void $oruLoading.quietly(pause).then(() => $printerSetup.printPallet(palletId))
    return messages.showMessages
  }
  const msg = text('addAutoPrinterForPallet', { '^^^': palletId })
  return () => {
    messages.showMessages()
    void $kvBasicPopup.show({
      title: text('autoPrint'),
      msg,
      onTap: () => $printerSetup.show({ context: 'pallet', id: palletId }),
    })
  }
}
