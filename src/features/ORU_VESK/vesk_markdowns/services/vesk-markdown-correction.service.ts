/*
 * Takes back a markdown by sending the corrected quantity and the prices before and after it. The
 * request is built first, then sent and logged through toldCalls, and at last the status in the
 * reply's body decides whether the correction counts as done. A caller therefore gets either true
 * or an error.
 */
import { round10 } from '@/core/formats/helpers'
import type { MarkdownCorrectionRequest } from '../../services/vesk.records'
import { VeskServices } from '../../services/vesk.services'
import { amountFor, itemEntry } from './item-entry'
import { failUnlessDone } from './record'
import { toldCalls } from './told-calls'
import type { MarkdownItem } from './vesk-markdown-item.service'

/**
 * For an item scanned by its markdown label, both prices are totals for the label's quantity and
 * are sent unchanged. Otherwise amountFor works out the amounts from them and qtyCorrected.
 */
export interface CorrectionConfig {
  qtyCorrected: number
  newPrevPrice: number
  newCurrentPrice: number
}

export const VeskMarkdownCorrectionService = {
  /** Takes a markdown back. */
  async correctItem(item: MarkdownItem, correctionConfig: CorrectionConfig): Promise<true> {
    const data = correctionRequest(item, correctionConfig)
    const { qtyCorrected, newPrevPrice, newCurrentPrice } = correctionConfig
    // toldCalls logs a reply that arrives as 200 and "Success". The last argument overwrites both
    // fields if the body reports a refusal.
    const reply = await toldCalls()(
      VeskServices.correctMarkdown,
      { data },
      {
        appPortion: 'VeskMarkdownCorrection',
        createTimestamp: data.createTimestamp,
        iteration: data.iteration,
        // The usage log expects these two misspelt names.
        coorectedQuantity: qtyCorrected,
        eventCodede: data.eventCode,
        newPreviousQuantity: newPrevPrice,
        sellPrice: newCurrentPrice,
        itemNumber: data.originalItemNumber,
        deptNumber: data.department,
        requestURL: '/Vesk-Orchestration-Service/services/markdownCorrection',
        requestData: { ...item, correctionConfig },
      },
      (reply) =>
        Number(reply.status) === 200 ? {} : { responseStatus: reply.errorCode, responseMessage: reply },
    )
    // Has to follow the call, so that a refusal is in the usage log before this throws.
    failUnlessDone(reply)
    return true
  },
}

function correctionRequest(
  item: MarkdownItem,
  { qtyCorrected, newPrevPrice, newCurrentPrice }: CorrectionConfig,
): MarkdownCorrectionRequest {
  const { veskBarcodeData: label, configDetails } = item
  const entry = itemEntry(item, qtyCorrected)
  // The prices on a label are for the whole quantity that it covers.
  const amount = (price: number) => (label ? price : amountFor(item, price, qtyCorrected))
  // The label's iteration goes out unchanged, while a new markdown sends the next number. For
  // variableQty, a former price of 7.50 and a catalogue price of 3.00 give a weight of 2.5.
  return {
    ...entry,
    iteration: label?.iteration ?? 1,
    eventCode: entry.country === 'UK' ? 5625 : 1815,
    originalPrice: amount(newPrevPrice),
    sellPrice: amount(newCurrentPrice),
    printerName: '',
    priceEmbeddedBarcode: item.isPriceEmbedded,
    pricePerLb: item.pricePerLb,
    // Without a price in the catalogue, the weight on the label is not known.
    ...(label &&
      configDetails.variableWeight &&
      item.retail > 0 && { variableQty: round10(newPrevPrice / item.retail, -2) }),
  }
}
