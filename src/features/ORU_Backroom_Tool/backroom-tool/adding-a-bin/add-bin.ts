import { reactive } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { failedWith } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { answerToChange, repeatable } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { showPopup } from '@/kit/dialogs/popup'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { SECTION } from '../capping-a-bin/usage'
import BackroomToolAddBinPopup from './backroom-tool-add-bin-popup.vue'
import { isComplete, nameOf, type NewBin } from './new-bin'

/** The message about the new bin shows for this long before the one about its label. */
const LABEL_MS = 3000

/** Shows a form for a new bin, then creates the bin and prints its label. */
export function showAddBin() {
  const bin: NewBin = reactive({ aisle: '', rack: '', slot: '' })
  const popup = showPopup({
    title: text('addBinTitle'),
    // A scan would open another screen, and the entries would be lost.
    holdsScans: true,
    contents: [{ component: BackroomToolAddBinPopup, props: { bin } }],
    buttons: [
      { text: text('cancel') },
      { text: text('save'), isDisabled: () => !isComplete(bin), onTap: save },
    ],
  })

  /** The form stays open for a correction if the bin exists already, or if no reply came. */
  async function save(event: Event) {
    event.preventDefault()
    const { binType, subType, ...place } = bin
    const asked = {
      ...place,
      binType: { code: binType! },
      subType: { code: subType! },
      AppID: 'Backroom_Tool',
    }
    const created = await answerToChange(
      repeatable(`${text('addBinTitle')} ${nameOf(bin)}`),
      () => logged(SECTION, AisleLocationServicesPublic.ALCreateBin, asked),
      (failure) => {
        const isThere = failedWith(failure, 500)
        const whyNot = text(isThere ? 'ALBinAlreadyExistsError' : 'ALCreateBinError')
        $kvToastr.error(inOneLine(whyNot, nameOf(bin)), 5000)
        if (!isThere) popup.close()
      },
    )
    if (!created) return
    popup.close()
    printNewBinLabel(nameOf(bin), created.answer.sglnNbr)
  }
}

function printNewBinLabel(bin: string, sgln: string) {
  const isLinked = !!$printerSetup.getCurrentSettings().printer
  const words = [text('ALCreateBinSuccess'), bin, isLinked ? text('newBinLabelPrinted') : '']
  $kvToastr.success(inOneLine(...words), 5000)
  if (isLinked) {
    const pause = new Promise((resolve) => setTimeout(resolve, LABEL_MS))
    // Signing out waits until the label has been sent.
    return void $oruLoading.quietly(pause).then(() => $printerSetup.printBin(sgln))
  }
  $kvBasicPopup.show({
    title: text('autoPrint'),
    msg: text('addAutoPrinter'),
    onTap: () => $printerSetup.show({ context: 'bin', id: sgln }),
  })
}

const inOneLine = (...words: string[]) =>
  words
    .map((word) => word.trim())
    .join(' ')
    .trim()
