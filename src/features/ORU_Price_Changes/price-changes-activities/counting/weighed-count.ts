import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { repeatable, seenAt, succeeds } from '@/kit/changes'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { tell, tellFailure, tellNone, toldOfPrices } from '../../services/telling'
import { PriceChangesActivitiesWebService } from '../../services/web-services/price-changes-activities.web-service'
import { takeCountOfOthers } from './counted-by-others'

/** An item as the screen that lists it hands it over. */
export interface CountedForPrice {
  itemNumber: string
  upc: string
  description: string
  priceChangeId: string
  /** What the store has of the count. Nothing where nobody knows. */
  priceChangeQuantity?: number | string
  priceChangeStatus?: string
  countReason?: string
  /** By its weighed labels, not by hand. */
  isScanCountItem: boolean
  /** For a price change that was created on this device. */
  isSipc?: boolean
}

const ofApp = { application_name: 'ORU' }

interface SaveOptions {
  isFinal: boolean
  /** Asked before the total replaces the one in the store. */
  mayReplace?: () => Promise<boolean>
  whenFailed: TextKey
}

/** Saves the total, whole, and tells whether the store has it. What is no number is not sent. */
export async function saveCount(
  item: CountedForPrice,
  total: ShownQuantity | undefined,
  { isFinal, mayReplace, whenFailed }: SaveOptions,
): Promise<boolean> {
  const priceChangeQty = quantityOf(total)
  if (priceChangeQty === undefined) {
    tellFailure('invalidQtyText')
    return false
  }
  if (mayReplace && !(await mayReplace())) return false
  const { upc, priceChangeId, isScanCountItem } = item
  const count = { priceChangeId, priceChangeQty, finalizeAction: isFinal }
  const saved = toldOfPrices(
    PriceChangesActivitiesWebService.updatePriceChangeQuantity,
    { upc, ...count },
    { ...ofApp, ...count, isScanCountItem },
  )
  const lookAgain = () => (item.priceChangeQuantity = undefined)
  const words = repeatable(`${priceChangeQty} ${item.description}`)
  const isSaved = await succeeds(words, saved, () => tellFailure(whenFailed), { lookAgain })
  if (isSaved) item.priceChangeQuantity = priceChangeQty
  return isSaved
}

/** The weighed packages that were scanned on a screen: each adds to the total, and gets a new label. */
export function useWeighedCount(item: CountedForPrice, total: { qty?: ShownQuantity }) {
  const weights: number[] = []
  const isSubmitted = item.priceChangeStatus === 'PCCOUNTED'

  async function add(weight: number) {
    if (!(await takeCountOfOthers(item, total))) return
    const next = canAdd() ? sum(quantityOf(total.qty) ?? 0, weight) : undefined
    if (!(await saveCount(item, next, { isFinal: false, whenFailed: 'failedToSaveFinancialCount' }))) return
    total.qty = next
    weights.push(weight)
    const tellUnprinted = () => $kvToastr.error(`${text('updatedFinancialCount')} ${text(notPrinted)}`, 5000)
    if (await print(weight, tellUnprinted)) tell('updatedFinancialCountSuccessfullyPrintedNewLabel')
  }

  /** Onto an emptied field the total of the others would be lost. */
  const canAdd = () =>
    quantityOf(total.qty) !== undefined || (!weights.length && !Number(item.priceChangeQuantity))

  function print(weight: number, tellUnprinted: () => void, isReprint = false): Promise<boolean> {
    const label = {
      itemNumber: item.itemNumber,
      upc: item.upc,
      priceChangeId: item.priceChangeId,
      priceChangeQuantity: weight,
      printerMacAdress: $printerSetup.getCurrentSettings().printer,
    }
    const printed = toldOfPrices(PrinterServicesPublic.PrintVmlItem, label, { ...ofApp, ...label, isReprint })
    const wait = { title: () => text('printingVmlLabel'), canCancel: false }
    return succeeds(
      seenAt(`${weight} ${item.description}`, text('printerText')),
      printed,
      tellUnprinted,
      wait,
    )
  }

  async function reprint() {
    const [weight] = weights.slice(-1)
    if (weight === undefined) return tellNone('noItemsToReprint')
    if (!$printerSetup.getCurrentSettings().printer) return tellFailure('pleaseLinkPrinterBeforeReprinting')
    if (!(await askYesOrNo(text('reprintLastVmlQuestion'), `${text('reprintLastVml')} ${weight}`))) return
    if (await print(weight, () => tellFailure(notPrinted, 3000), true)) tell('labelReprinted', 3000)
  }

  async function undo() {
    const [weight] = weights.slice(-1)
    if (weight === undefined) return tellNone('noScansToUndo')
    if (!(await askYesOrNo(text('undoLastScanQuestion'), `${text('undoLastScan')} ${weight}`))) return
    if (!(await takeCountOfOthers(item, total))) return
    // The total may have been lowered by hand since.
    const next = quantityOf(total.qty) === undefined ? undefined : Math.max(0, sum(total.qty!, -weight))
    const isSaved = await saveCount(item, next, {
      isFinal: isSubmitted,
      whenFailed: 'failedToUpdateFinancialCount',
    })
    if (!isSaved) return
    weights.pop()
    // Nobody has entered a zero.
    total.qty = next || undefined
    $kvToastr.success(`${text('updatedFinancialCount')} ${text('pleaseDisposeOfOldLabel')}`, 4000)
  }

  return { add, reprint, undo }
}

const notPrinted = 'failedToPrintNewLabelSelectReprintLastVmlOnTopRightMenuToTryAgain'
