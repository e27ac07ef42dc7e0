import type { WaitOptions } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { seenAt, succeeds } from '@/kit/changes'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'
import { markdowns, record } from './record'
import { isStillPriced } from './still-priced'
import { notMade, veskGlobalPrintTaskService, type LastLabel } from './vesk-global-print-task.service'
import type { Markdown } from './vesk-markdown-item.service'

const { getPrinter, submitItemToOrchestration, printAgain } = veskGlobalPrintTaskService

/** The screens between the scanner and the last printed label. */
const steps: PlaceName[] = [
  'vesk-single-markdown',
  'vesk-get-price',
  'vesk-printer-setup',
  'vesk-multiple-scan-item',
]
export const backToScanner = () => void screens.backPast(steps)
/** The form calculates the new price again. */
const backToForm = () => void screens.backPast(['vesk-get-price', 'vesk-printer-setup'])
const backFromReprint = () => void screens.backPast(['vesk-printer-setup', 'vesk-reprint-last-label'])

interface Printing {
  whenFailed?: () => void
  /** Given if the price of the item is being checked already. */
  isPriced?: Promise<boolean>
}

/** Records a markdown and prints its label. If no printer is linked, opens the printer setup first. */
export async function goPrintLabel(
  screen: Screen,
  markdown: Markdown,
  { whenFailed = () => void screens.back(), isPriced }: Printing = {},
) {
  if (!getPrinter()) return void $stateLoader.go('vesk-printer-setup', { markdown })
  if (!(await (isPriced ?? isStillPriced(markdown.item, 'veskMarkdownProcessFailed', backToForm)))) return
  const outcome = await markDown(markdown)
  if (!screen.inFront || outcome === 'stays') return
  if (outcome === 'failed') whenFailed()
  else leadOn(markdown, outcome.barcode)
}

/**
 * Records a markdown, prints its label and shows the outcome. The barcode is empty if the markdown was recorded but
 * its reply was lost. "stays" means that the form stays open and the associate can try again.
 */
export async function markDown(
  markdown: Markdown,
  { failedMs = 2000, ...wait }: WaitOptions & { failedMs?: number } = {},
): Promise<{ barcode: string } | 'stays' | 'failed'> {
  let outcome: 'stays' | 'failed' = 'stays'
  function send() {
    outcome = 'failed'
    return submitItemToOrchestration(markdown)
  }
  function tellRefused(failure: unknown) {
    if (failure === notMade) outcome = 'stays'
    $kvToastr.error(text('veskMarkdownProcessFailed'), failedMs)
  }
  const { item, quantity } = markdown
  const result = await record(markdowns, { item, quantity, send, whenRefused: tellRefused, wait })
  if (!result) return outcome
  if (result === 'known') return { barcode: '' }
  if (result.statusCode === 200) $kvToastr.success(text('labelPrintedText'), 4000)
  else await tellNotPrinted()
  return result
}

/** Prints more copies of a label, then leaves the reprint screens. */
export async function reprint(screen: Screen, { label, quantity }: Reprint) {
  let told: Promise<void> | undefined
  const tellFailed = () =>
    (told = veskPopUp.showAlert({
      title: text('veskLabelPrintingFailed'),
      subTitle: text('printerConnectionFailed'),
    }))
  const words = seenAt(`${quantity} ${label.description ?? label.upc}`, text('printerText'))
  if (await succeeds(words, () => printAgain(label, quantity), tellFailed, { canCancel: false }))
    $kvToastr.success(text('labelPrintedText'), 4000)
  await told
  if (screen.inFront) backFromReprint()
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

const tellNotPrinted = () =>
  veskPopUp.showAlert({
    title: text('veskLabelPrintingFailed'),
    subTitle: `${text('markdownProcessCompleted')} ${text('printerConnectionFailed')}\n${text('errorLabelReprintScreen')}`,
  })
