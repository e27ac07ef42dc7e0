/*
 * Takes the percentage of a markdown that is already planned and applies it to further units, one
 * scan at a time. A scan is looked up by find, priced and printed by printLabel, and counted by
 * adding the barcode to first.labels. When that list is as long as first.units, the screen returns
 * to the scanner. Until then, leaving calls for a confirmation.
 */
import { computed } from 'vue'
import { round10 } from '@/core/formats/helpers'
import { currency } from '@/core/formats/number-formats'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import {
  askForHierarchy,
  findMarkdownItem,
  OtherItem,
  tellNotFound,
  tellWhyNotFound,
} from '../services/find-markdown-item'
import { backToScanner, markDown } from '../services/print-label'
import { VeskMarkDownItem, type MarkdownItem } from '../services/vesk-markdown-item.service'
import { VeskScannerHelper } from '../services/vesk-scanner-helper.service'
import { more } from '../widgets/more'
import { oneAtATime } from '@/kit/one-at-a-time'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'

/**
 * Marks down the other units of an item whose units have a price in their barcode. The associate scans each unit, and
 * each gets its own label.
 */
export function VeskMultipleScanItem(screen: Screen<'vesk-multiple-scan-item'>) {
  const first = screen.params.markdown!
  // The length of first.labels is the progress counter, which turn and the exit question read as
  // well. With 2 of 3 units done, turn shows "3/3", and it stays there after the last label
  // instead of showing "4/3".
  const isDone = () => first.labels.length >= first.units
  /** The unit that the associate scans next, such as "2/3". */
  const turn = computed(() => `${Math.min(first.labels.length + 1, first.units)}/${first.units}`)

  screen.header(() => ({
    title: text('variableWeightMarkdownTxt'),
    back: backToScanner,
    isClosing: true,
    menu: false,
    actions: [more('reprintLastLabelText', 'connectPrinterText')],
  }))
  screen.unfinished({ isThere: () => !isDone(), ask: askToExit })
  screen.onEntered(askForHierarchy)

  const scan = oneAtATime(async (value: string) => {
    // A scan that comes in after the last label is ignored.
    if (!isDone()) await $oruLoading.during(markUnitDown(value), { isChange: true })
  })
  screen.on('scanned', (value = '') => void scan(value))

  async function markUnitDown(value: string) {
    const unit = await find(value)
    if (unit) await printLabel(unit)
  }

  async function find(value: string) {
    if (!VeskScannerHelper.isNumeric(value)) return tellNotFound()
    // The list holds the barcodes that markDown returned for the finished units, so a value among
    // them gets no second label.
    if (first.labels.includes(value.trim())) return void tellAlreadyDone()
    try {
      // Passing the first item makes the lookup reject a unit of another one with OtherItem, whose
      // message is used as the description of what was scanned.
      return await findMarkdownItem(value.trim(), false, first.item)
    } catch (failure) {
      if (failure instanceof OtherItem) void tellOtherItem(failure.message)
      else tellWhyNotFound(failure)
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
    // Units have prices of their own but share the percentage. A unit of 8.49 at 30 percent gives
    // 5.943, which is rounded to 5.94.
    const newMarkdownPrice = round10(price - (price * first.markdownPercentage) / 100, -2)
    // A message about the previous unit must not seem to be about this one.
    $kvToastr.remove()
    const title = () => `${text('printingLabelTxt')} ${turn.value} · ${currency(item.retail)}`
    const outcome = await markDown({ ...first, item, newMarkdownPrice }, { title, failedMs: 3000 })
    // A string means that there is no label, so the unit isn't counted and can be scanned again.
    if (typeof outcome === 'string') return
    first.labels.push(outcome.barcode)
    if (!isDone()) return
    $kvToastr.success(text('markdownCompleteTxt'), 8000)
    if (screen.inFront) backToScanner()
  }

  function askToExit() {
    return veskPopUp.showConfirmPopup({
      title: text('exitMarkdownMsg'),
      subTitle: text('exitMultipleMDMsg', { '^^^': first.labels.length, '###': first.units }),
      okText: text('exitText'),
    })
  }

  return { item: first.item, turn }
}
