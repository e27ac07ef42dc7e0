import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import type { OrchestrationResult } from '../../services/vesk.records'
import { leave, toldOf } from '../widgets/leave'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'
import { tellFailure } from './tell-failure'
import { veskGlobalPrintTaskService, type LastLabel } from './vesk-global-print-task.service'
import type { Markdown, MarkdownItem } from './vesk-markdown-item.service'

const { getPrinter, submitItemToOrchestration, printAgain } = veskGlobalPrintTaskService

/** What lies between the scanner and the last label. */
const steps: PlaceName[] = [
  'vesk-single-markdown',
  'vesk-get-price',
  'vesk-printer-setup',
  'vesk-multiple-scan-item',
]
export const backToScanner = () => void screens.backPast(steps)
export const backFromReprint = () => void screens.backPast(['vesk-printer-setup', 'vesk-reprint-last-label'])

/** Records the markdown of a form and prints its label, once a printer is linked. */
export async function goPrintLabel(
  screen: Screen,
  markdown: Markdown,
  whenFailed = () => void screens.back(),
) {
  if (!getPrinter()) return void $stateLoader.go('vesk-printer-setup', { markdown })
  const call = $oruLoading.during(submitItemToOrchestration(markdown))
  const outcome = await tellOutcome(screen, markdown.item, call)
  if (outcome === 'refused') return
  leave(screen, outcome === 'failed' ? whenFailed : () => leadOn(markdown, outcome.barcode))
}

/** Tells the associate what has become of a markdown. Only one that is done counts: it has a label. */
export async function tellOutcome(
  screen: Screen,
  item: MarkdownItem,
  call: Promise<OrchestrationResult>,
  failedMs?: number,
): Promise<{ barcode: string } | 'refused' | 'failed'> {
  let failure: unknown
  const result = await call.catch((thrown) => void (failure = thrown))
  $kvToastr.remove()
  const told = toldOf(item, screen)
  if (result?.statusCode === 200) $kvToastr.success(told('labelPrintedText'), 4000)
  else if (result?.statusCode === 300) await tellNotPrinted(told('veskLabelPrintingFailed'))
  else {
    tellFailure(told('veskMarkdownProcessFailed'), failure, 'markdownNotConfirmed', failedMs)
    return result ? 'refused' : 'failed'
  }
  return result
}

/** Prints so many of a label again, and leads back to where that was asked for. */
export async function reprint(screen: Screen, { label, quantity }: Reprint) {
  const isPrinted = await $oruLoading.during(printAgain(label, quantity)).then(
    () => true,
    () => false,
  )
  $kvToastr.remove()
  if (isPrinted) $kvToastr.success(text('labelPrintedText'), 4000)
  else
    await veskPopUp.showAlert({
      title: text('veskLabelPrintingFailed'),
      subTitle: text('printerConnectionFailed'),
    })
  leave(screen, backFromReprint)
}

export interface Reprint {
  label: LastLabel
  quantity: number
}

function leadOn({ units, ...markdown }: Markdown, barcode: string) {
  if (units)
    void $stateLoader.go('vesk-multiple-scan-item', { markdown: { ...markdown, units, labels: [barcode] } })
  else backToScanner()
}

const tellNotPrinted = (title: string) =>
  veskPopUp.showAlert({
    title,
    subTitle: `${text('markdownProcessCompleted')} ${text('printerConnectionFailed')}\n${text('errorLabelReprintScreen')}`,
  })
