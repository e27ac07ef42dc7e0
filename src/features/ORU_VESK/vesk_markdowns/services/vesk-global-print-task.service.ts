/*
 * Sends a markdown to the back end, which records it and prints its label, and has the last label
 * printed again on request. The app cache holds the two values that these calls share: the
 * printer's name and the last label. A printer must be set before either request is built, because
 * its address is part of the data. A submitted markdown leaves its label in the cache, from where
 * it can be read and passed to printAgain with a new number of copies. Both requests go through
 * toldCalls, which logs them.
 */
import dayjs from 'dayjs'
import { fiveDigits } from '@/back-end/transport/addresses'
import { appCache } from '@/core/app-cache'
import { round10 } from '@/core/formats/helpers'
import { locale } from '@/core/formats/number-formats'
import { settings } from '@/core/settings'
import { user } from '@/core/user'
import type {
  MarkdownOrchestrationRequest,
  OrchestrationResult,
  RemotePrintRequest,
} from '../../services/vesk.records'
import { VeskServices } from '../../services/vesk.services'
import { amountFor, itemEntry } from './item-entry'
import { toldCalls } from './told-calls'
import { VeskMarkDownItem, type Markdown } from './vesk-markdown-item.service'

/** The label of the last markdown, whether it was printed or not. */
export interface LastLabel {
  description?: string
  upc: number
  /** How many copies were printed. */
  quantity: number
  /**
   * The cached value can lack this field after a refused markdown, so read the label through
   * getLastPrintedItem, which filters out that case.
   */
  rawCPCL: string
}

/**
 * The reply once status 400 is ruled out, so callers can read its fields without checking the
 * status again.
 */
type MadeMarkdown = Exclude<OrchestrationResult, { statusCode: 400 }>

/**
 * Stands for a definite refusal. It carries an errorCode, which the error for an unclear reply
 * lacks.
 */
export const notMade = { errorCode: '400', errorDesc: 'The markdown was not made' }

const PRINTER = 'veskPrinterMacAddress'
const LAST_LABEL = 'VESK_LAST_PRINT_LABEL'

/** The app never talks to a label printer: it names the printer, and the back end prints. */
export const veskGlobalPrintTaskService = {
  getPrinter: () => appCache().get<string>(PRINTER),

  /** The printer's name becomes part of a host name. Returns false if it contains anything that a host name can't. */
  setPrinter(macAddress: string): boolean {
    // The pattern covers the whole text and needs at least one character, so an empty name fails
    // too. A name that fails leaves the former printer in the cache.
    const isName = /^[a-z\d:.-]+$/i.test(macAddress)
    if (isName) appCache().add(PRINTER, macAddress)
    return isName
  },

  // Needs a stored printer: without one, toLowerCase throws. In a submission this happens while
  // the data is prepared, before any request is sent.
  preparePrinterAddress() {
    const { site, country } = user.getUser()
    return settings.markdownPrinter
      .replace('{printer}', appCache().get<string>(PRINTER)!.toLowerCase())
      .replace('{store}', fiveDigits(site))
      .replace('{country}', country.toLowerCase())
  },

  /** Records a markdown and prints its label. Throws unless the back end says that it did so. */
  async submitItemToOrchestration(markdown: Markdown): Promise<MadeMarkdown> {
    const data = prepareItemData(markdown)
    const result = await toldCalls()(
      VeskServices.submitToOrchestrationService,
      { data },
      {
        appPortion: 'VeskOrchestration',
        department: data.department,
        printerName: data.printerName,
        itemNumber: data.originalItemNumber,
        damageEntry: data.damageEntry,
        requestURL: '/Vesk-Orchestration-Service/services/orchestration',
        requestData: data,
      },
    )
    // This comes before the status check on purpose: a refused markdown replaces the former label
    // with one that has no print commands, so an older label can't pass for the last one. If the
    // request itself throws, this line isn't reached and the former label stays.
    appCache().add(LAST_LABEL, {
      description: markdown.item.description,
      upc: data.originalUPC,
      quantity: data.totalQuantity,
      rawCPCL: result.statusCode === 400 ? undefined : result.rawCPCL,
    })
    // A reply can arrive normally and still carry status 400, so toldCalls doesn't throw for it
    // and the check has to be made here.
    if (result.statusCode === 400) throw result.isUnclear ? { errorDesc: 'The reply has no status' } : notMade
    return result
  },

  /** Returns undefined if the last markdown made no label. */
  getLastPrintedItem(): LastLabel | undefined {
    const last = appCache().get<LastLabel>(LAST_LABEL)
    return last?.rawCPCL ? last : undefined
  },

  printAgain(label: LastLabel, quantity: number) {
    const { userid, country } = user.getUser()
    const data: RemotePrintRequest = {
      printerName: veskGlobalPrintTaskService.preparePrinterAddress(),
      printerPort: 6101,
      quantity,
      rawCPCL: getRawCPCL(label, quantity),
      createdBy: userid,
      facility: 'DGTC',
      country,
    }
    return toldCalls()(
      VeskServices.printVeskBarcode,
      { data },
      { appPortion: 'VeskLabelPrint', requestURL: '/PrintLabelService/RemotePrint', requestData: data },
    )
  },
}

/**
 * Builds the request from the fields of itemEntry and adds or replaces what is specific to a
 * markdown.
 */
function prepareItemData({ item, quantity, ...markdown }: Markdown): MarkdownOrchestrationRequest {
  const { veskBarcodeData: label, configDetails, isPriceEmbedded, pricePerLb, wasPrice } = item
  const { variableWeight, replenishedByUnit, uom } = configDetails
  const { newMarkdownPrice, newOverridePrice } = markdown
  const entry = itemEntry(item, quantity)
  const originalPrice = amountFor(item, VeskMarkDownItem.getItemPrice(item), quantity)
  // Sent as wasPrice only if it is higher than originalPrice. A comparison with NaN is false, so
  // an amount that is NaN is left out as well.
  const formerPrice = amountFor(item, wasPrice, quantity)
  // Such an item counts as one piece whatever quantity was passed in, so its totalQuantity is set
  // to 1 below.
  const isOne = !variableWeight && isPriceEmbedded && !replenishedByUnit && uom === 'EA'
  // The order matters: later fields replace those of entry, as totalQuantity does. A label with
  // iteration 2 gives 3, and an item without a label gives 1. For a weighed item with no price in
  // its barcode, 2.48 per unit of weight and a quantity of 1.5 give a pricePerLb of 3.72.
  return {
    ...entry,
    languageCode: locale(),
    iteration: Number(label?.iteration ?? 0) + 1,
    eventCode: entry.country === 'UK' ? 1625 : 1815,
    expirationDate: dayjs().add(markdown.expiryDays, 'day').format(),
    originalPrice,
    sellPrice: newMarkdownPrice,
    itemQty: item.onHandQty,
    ...(isOne && { totalQuantity: 1 }),
    printerName: veskGlobalPrintTaskService.preparePrinterAddress(),
    priceEmbeddedBarcode: isPriceEmbedded,
    percentage: markdown.markdownPercentage,
    uom,
    pricingModel: markdown.pricingModel,
    pricePerLb: isPriceEmbedded ? pricePerLb : variableWeight ? round10(pricePerLb * quantity, -2) : null,
    damageEntry: markdown.damageEntry,
    ...(newOverridePrice !== undefined &&
      newOverridePrice !== newMarkdownPrice && { overridePrice: newOverridePrice }),
    ...(formerPrice > originalPrice && { wasPrice: formerPrice }),
  }
}

/** The first line of a label's print commands ends in the number of copies. */
function getRawCPCL({ rawCPCL, quantity: printed }: LastLabel, quantity: number) {
  if (quantity === printed) return rawCPCL
  const [header = '', ...lines] = rawCPCL.split('\n')
  // Replaces what follows the last space of the first line: with 3 copies wanted, a header that
  // ends in " 1" then ends in " 3".
  return [header.slice(0, header.lastIndexOf(' ') + 1) + quantity, ...lines].join('\r\n')
}
