/*
 * Submits markdowns, prints their labels and moves the associate on according to the result.
 * goPrintLabel needs a linked printer, submits the markdown, lets tellOutcome show a message and
 * then picks the next screen from the outcome. A markdown with units leads to the screen for
 * scanning several items, any other back to the scanner. reprint handles a further copy of an
 * earlier label and submits no markdown.
 */
import type { PlaceName } from '@/ORU_Mobile/core/screens/place'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import type { OrchestrationResult } from '../../services/vesk.records'
import { leave } from '../widgets/leave'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'
import { tellFailure } from './tell-failure'
import { veskGlobalPrintTaskService, type LastLabel } from './vesk-global-print-task.service'
import type { Markdown } from './vesk-markdown-item.service'

/**
 * Taken off the service object, these are called without it as `this`.
 */
const { getPrinter, submitItemToOrchestration, printAgain } = veskGlobalPrintTaskService

/** What lies between the scanner and the last label. */
const steps: PlaceName[] = [
  'vesk-single-markdown',
  'vesk-get-price',
  'vesk-printer-setup',
  'vesk-multiple-scan-item',
]
export const backToScanner = () => void screens.backPast(steps)

/** Records the markdown of a form and prints its label, once a printer is linked. */
export async function goPrintLabel(
  screen: Screen,
  markdown: Markdown,
  whenFailed = () => void screens.back(),
) {
  // Nothing has been submitted at this point; the markdown goes along as a parameter to the setup
  // screen.
  if (!getPrinter()) return void $stateLoader.go('vesk-printer-setup', { markdown })
  const outcome = await tellOutcome($oruLoading.during(submitItemToOrchestration(markdown)))
  // The back end answered but did not accept, so the associate stays on the form.
  if (outcome === 'refused') return
  leave(screen, outcome === 'failed' ? whenFailed : () => leadOn(markdown))
}

/** Tells the associate what has become of a markdown. Only one that is done counts. */
export async function tellOutcome(
  call: Promise<OrchestrationResult>,
  failedMs?: number,
): Promise<'done' | 'refused' | 'failed'> {
  let failure: unknown
  // The catch keeps the error and yields undefined, so a missing `result` later means that the
  // call failed, while a present one means that an answer came.
  const result = await call.catch((thrown) => void (failure = thrown))
  $kvToastr.remove()
  if (result?.statusCode === 200) $kvToastr.success(text('labelPrintedText'), 4000)
  else if (result?.statusCode === 300) await tellNotPrinted()
  else {
    tellFailure(failure, 'markdownNotConfirmed', failedMs)
    return result ? 'refused' : 'failed'
  }
  return 'done'
}

/** Prints so many of a label again, and leads back to where that was asked for. */
export async function reprint(screen: Screen, { label, quantity }: Reprint) {
  // Both handlers turn the call into a plain boolean, so a failed print does not throw and the way
  // back below is taken either way.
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
  leave(screen, () => void screens.backPast(['vesk-printer-setup', 'vesk-reprint-last-label']))
}

export interface Reprint {
  label: LastLabel
  quantity: number
}

function leadOn({ units, ...markdown }: Markdown) {
  // The label just printed is the first of the units: with units 5 the next screen gets units 5
  // and labelled 1. Without units, or with 0, there is nothing more to label.
  if (units)
    void $stateLoader.go('vesk-multiple-scan-item', { markdown: { ...markdown, units, labelled: 1 } })
  else backToScanner()
}

const tellNotPrinted = () =>
  veskPopUp.showAlert({
    title: text('veskLabelPrintingFailed'),
    subTitle: `${text('markdownProcessCompleted')} ${text('printerConnectionFailed')}\n${text('errorLabelReprintScreen')}`,
  })
