/*
 * Runs the screen on which the associate confirms or changes the suggested price of a markdown.
 * The field starts with that price as text. The footer button parses the text, and refusalOf
 * either accepts the number or gives the alert to show. An accepted price goes on with the
 * markdown to goPrintLabel.
 */
import { ref } from 'vue'
import { $audio } from '@/core/device/audio'
import { typedNumber } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { text, type TextKey } from '@/core/text'
import { oneAtATime } from '@/kit/one-at-a-time'
import { howToWrite } from '@/kit/quantity/refused-entry'
import { amountFor } from '../services/item-entry'
import { goPrintLabel } from '../services/print-label'
import { VeskMarkDownItem } from '../services/vesk-markdown-item.service'
import { more } from '../widgets/more'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'
import { priceBounds } from './price-bounds'

/** Shows the new price of an item, which may be changed within its bounds. */
export function VeskGetPriceController(screen: Screen<'vesk-get-price'>) {
  const markdown = screen.params.markdown!
  const { item, quantity, newMarkdownPrice } = markdown
  const price = ref(String(newMarkdownPrice))
  const canChange = ref(false)

  screen.header(() => ({
    title: `${text('pelkText')} - ${text('getPriceText')}`,
    actions: [more('connectPrinterText')],
  }))
  // Nothing can be scanned here, so a scan only gives the error sound.
  screen.on('scanned', $audio.error)

  const onClickFooter = oneAtATime(async () => {
    // Text that can't be read becomes NaN, which refusalOf must catch before its comparisons,
    // since these are all false for NaN.
    const entered = typedNumber(price.value) ?? NaN
    const refusal = refusalOf(entered)
    // The price is passed on even if it is unchanged. The request later leaves out an override
    // that equals newMarkdownPrice.
    if (!refusal) return goPrintLabel(screen, { ...markdown, newOverridePrice: entered })
    const [title, subTitle] = refusal
    await veskPopUp.showAlert({ title: title && text(title), subTitle })
    // A number with two meanings, such as 1.500, stays, so that the associate can correct it.
    if (!Number.isNaN(entered) || !/\d/.test(price.value)) price.value = ''
  })

  // Returns undefined if the price is accepted. The checks run from the plainest mistake to the
  // narrowest rule, so the first that applies picks the message.
  function refusalOf(entered: number): [title: TextKey | undefined, subTitle: string] | undefined {
    if (!price.value) return [undefined, text('errorNewPriceIsRequired')]
    if (Number.isNaN(entered))
      return ['errorInvalidNewPrice', howToWrite(price.value) || text('errorPositiveNumber')]
    const current = amountFor(item, VeskMarkDownItem.getItemPrice(item), quantity)
    if (entered > current) return ['errorInvalidNewPrice', text('errorShouldBeLessThan')]
    // Both ends of the range are allowed: with bounds of 3.60 and 4.40, an entry of 4.40 passes
    // and 4.41 is refused.
    const { lowest, highest } = priceBounds(item.configDetails, newMarkdownPrice, current)
    if (entered < lowest || entered > highest)
      return ['veskPriceOverrideTooHigh', `${lowest} ${text('toText')} ${highest} ${text('allowedText')}`]
  }

  return { item, quantity, price, canChange, onClickFooter }
}
