/*
 * Reads the last printed label from the print task service and offers its quantity as the number
 * of copies. With a printer linked, the label is printed directly. Otherwise the request travels
 * to the printer setup as a parameter and is printed from there.
 */
import { ref } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { reprint } from '../services/print-label'
import { veskGlobalPrintTaskService } from '../services/vesk-global-print-task.service'
import { isBetweenUnits, more } from '../widgets/more'
import { oneAtATime } from '@/kit/one-at-a-time'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'

/** Prints the last markdown label again, with at most as many copies as before. */
export function VeskReprintLastLabel(screen: Screen<'vesk-reprint-last-label'>) {
  const label = veskGlobalPrintTaskService.getLastPrintedItem()
  const quantity = ref<ShownQuantity | undefined>(label?.quantity)

  screen.header(() => ({
    title: `${text('pelkText')} - ${text('reprintLastLabelText')}`,
    menu: !isBetweenUnits(),
    actions: [more('connectPrinterText')],
  }))

  const onClickPrintLabel = oneAtATime(async () => {
    // Comes before the check for an empty quantity, so that a refused entry isn't also reported as
    // missing.
    if (tellRefusedEntry(screen)) return
    const entered = quantityOf(quantity.value)
    // Zero is treated like an empty field.
    if (!entered) return veskPopUp.showAlert({ subTitle: text('qtyIsRequired') })
    const wanted = { label: label!, quantity: entered }
    if (veskGlobalPrintTaskService.getPrinter()) await reprint(screen, wanted)
    else void $stateLoader.go('vesk-printer-setup', { reprint: wanted })
  })

  return { label, quantity, onClickPrintLabel, leave: () => void screens.back() }
}
