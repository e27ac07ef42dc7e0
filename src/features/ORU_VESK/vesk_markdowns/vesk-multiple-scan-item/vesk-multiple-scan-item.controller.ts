import { computed, ref } from 'vue'
import { round10 } from '@/core/formats/helpers'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { backToScanner, tellOutcome } from '../services/print-label'
import { veskGlobalPrintTaskService } from '../services/vesk-global-print-task.service'
import { VeskMarkDownItem, type MarkdownItem } from '../services/vesk-markdown-item.service'
import { VeskScannerHelper } from '../services/vesk-scanner-helper.service'
import {
  askForHierarchy,
  findMarkdownItem,
  OtherItem,
  tellNotFound,
} from '../vesk-item-scanner/find-markdown-item'
import { more } from '../widgets/more'
import { oneAtATime } from '../widgets/one-at-a-time'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'

/** Marks down the other units of an item whose units carry their own price: each is scanned, and gets its label. */
export function VeskMultipleScanItem(screen: Screen<'vesk-multiple-scan-item'>) {
  const first = screen.params.markdown!
  const printing = ref<MarkdownItem>()
  const isDone = () => first.labels.length >= first.units
  let isOver = false

  screen.header(() => ({
    title: text('variableWeightMarkdownTxt'),
    back: exit,
    isClosing: true,
    menu: false,
    actions: [more('reprintLastLabelText', 'connectPrinterText')],
  }))
  screen.onEntered(() => void (isDone() ? backToScanner() : askForHierarchy()))
  screen.onDestroyed(() => (isOver = true))

  const scan = oneAtATime(async (value: string) => {
    if (isDone()) return
    const unit = await find(value)
    if (unit) await printLabel(unit)
  })
  screen.on('scanned', (value = '') => void scan(value))

  async function find(value: string) {
    if (!VeskScannerHelper.isNumeric(value)) return tellNotFound()
    if (first.labels.includes(value.trim())) return void tellAlreadyDone()
    const isLeft = screens.whetherLeft()
    try {
      return await findMarkdownItem(value.trim(), false, first.item.itemNbr)
    } catch (failure) {
      if (isLeft()) return
      if (failure instanceof OtherItem) void tellOtherItem(failure.message)
      else tellNotFound()
    }
  }

  const tellAlreadyDone = () =>
    veskPopUp.showAlert({
      title: text('veskErrorMarkdownNotAllowed'),
      subTitle: text('veskItemDoesNotNeedMarkdown'),
    })

  const tellOtherItem = (description: string) =>
    veskPopUp.showAlert({
      title: text('Incorrectitemscanned'),
      subTitle: text('scannedOnlyScanning', { '^^^': description, '###': first.item.description ?? '' }),
    })

  async function printLabel(item: MarkdownItem) {
    const price = VeskMarkDownItem.getItemPrice(item)
    const newMarkdownPrice = round10(price - (price * first.markdownPercentage) / 100, -2)
    const markdown = { ...first, item, newMarkdownPrice }
    // What was said of the former unit must not be taken for this one.
    $kvToastr.remove()
    printing.value = item
    const call = veskGlobalPrintTaskService.submitItemToOrchestration(markdown)
    const outcome = await tellOutcome(
      screen,
      item,
      call.finally(() => (printing.value = undefined)),
      3000,
    )
    if (typeof outcome === 'string') return
    first.labels.push(outcome.barcode)
    if (isOver || !isDone()) return
    $kvToastr.success(text('markdownCompleteTxt'), 8000)
    if (screen.inFront) backToScanner()
  }

  async function exit() {
    const isMeant = await veskPopUp.showConfirmPopup({
      title: text('exitMarkdownMsg'),
      subTitle: text('exitMultipleMDMsg', { '^^^': first.labels.length, '###': first.units }),
      okText: text('exitText'),
    })
    if (isMeant) backToScanner()
  }

  return {
    item: first.item,
    printing,
    /** Which unit it is the turn of. */
    turn: computed(() => `${Math.min(first.labels.length + 1, first.units)}/${first.units}`),
  }
}
