/*
 * Collects two prices and a quantity and sends them as the correction of one markdown. The fields
 * start from the scanned label if there is one, otherwise from the item with a quantity of 1. A
 * press of the footer checks the prices, then the quantity, then asks for confirmation, and only
 * then does correct hand the request to record.
 */
import { computed, ref, watch } from 'vue'
import { $audio } from '@/core/device/audio'
import { currency } from '@/core/formats/number-formats'
import { typedNumber, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { corrections, record } from '../services/record'
import {
  VeskMarkdownCorrectionService,
  type CorrectionConfig,
} from '../services/vesk-markdown-correction.service'
import { VeskMarkDownItem } from '../services/vesk-markdown-item.service'
import { enteredQuantity } from '../widgets/entered-quantity'
import { oneAtATime } from '@/kit/one-at-a-time'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'

/** Takes a markdown back. The associate confirms the price before it, the price after it and the quantity. */
export function VeskMarkdownCorrection(screen: Screen<'vesk-markdown-correction'>) {
  const item = screen.params.item!
  const { veskBarcodeData: label, configDetails, retail } = item
  const previousPrice = ref(priceText(VeskMarkDownItem.getPrevPrice(item)))
  const currentPrice = ref(label ? String(VeskMarkDownItem.getItemPrice(item)) : '')
  const quantity = ref<ShownQuantity | undefined>(label ? label.totalQuantity : 1)

  screen.header(() => ({ title: text('markdownCorrectionText') }))
  screen.on('scanned', $audio.error)

  const holdBelowRetail = oneAtATime(async () => {
    // Applies just to items without a label. With a retail price of 5, an entry of 6 is reported
    // and becomes 5. An empty field counts as 0 and passes.
    if (label || !(Number(previousPrice.value) > retail)) return
    await veskPopUp.showAlert({
      title: text('invalidEntry'),
      subTitle: `${text('prevPriceMoreThanretail')} = ${currency(retail)}`,
    })
    // This change triggers the watcher again, but a price equal to retail passes the check, so the
    // message doesn't repeat.
    previousPrice.value = String(retail)
  })
  watch(previousPrice, () => void holdBelowRetail())

  const onClickFooter = oneAtATime(async () => {
    const refusal = refusalOf(previousPrice.value, currentPrice.value)
    if (refusal) return veskPopUp.showAlert({ title: text('invalidEntry'), subTitle: text(refusal) })
    const qtyCorrected = await enteredQuantity(screen, quantity, 1)
    // Without a quantity or a confirmation, nothing is sent.
    if (!qtyCorrected || !(await isMeant())) return
    await correct({
      qtyCorrected,
      newPrevPrice: Number(previousPrice.value),
      newCurrentPrice: Number(currentPrice.value),
    })
  })

  async function correct(correction: CorrectionConfig) {
    const send = () => VeskMarkdownCorrectionService.correctItem(item, correction)
    const whenRefused = () => $kvToastr.error(text('veskMarkdownProcessFailed'), 2000)
    // The request goes along as a function, so record decides when it runs. The success message
    // depends on its result, but the form closes either way.
    if (await record(corrections, { item, quantity: correction.qtyCorrected, send, whenRefused }))
      $kvToastr.success(text('markdownCorrectedText'), 2500)
    if (screen.inFront) void screens.back()
  }

  return {
    item,
    label,
    previousPrice,
    currentPrice,
    quantity,
    variableWeight: configDetails.variableWeight,
    isValid: computed(() => isPrice(previousPrice.value) && isPrice(currentPrice.value)),
    onClickFooter,
  }
}

/** The price is NaN if the catalogue has none. */
const priceText = (price: number) => (Number.isNaN(price) ? '' : String(price))

/** An empty price counts as valid here, because the footer button reports it. */
export const isPrice = (entered: string) => !entered || (typedNumber(entered) ?? 0) > 0

/**
 * The empty checks come first because Number('') is 0 and would be compared as a price. Equal
 * prices are refused too: 4 after 4 gives 'currentMustBeLower'. Number is needed because, as
 * strings, "10" sorts before "9".
 */
function refusalOf(previous: string, current: string): TextKey | undefined {
  if (!previous) return 'previousPriceRequired'
  if (!current) return 'currentPriceRequired'
  if (Number(current) >= Number(previous)) return 'currentMustBeLower'
}

const isMeant = () =>
  veskPopUp.showConfirmPopup({
    title: text('markdownCorrectionText'),
    subTitle: text('confirmMarkdownCorrection'),
  })
