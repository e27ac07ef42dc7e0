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

/** The item to count, as the screen behind passes it on. */
export interface CountedForPrice {
  itemNumber: string
  upc: string
  description: string
  /** Missing until the item is loaded. */
  acctDeptNbr?: string
  priceChangeId: string
  /** The quantity that the store has. Undefined if it is unknown. */
  priceChangeQuantity?: number | string
  priceChangeStatus?: string
  countReason?: string
  /** Whether the item is counted by scanning its weighed labels, not by hand. */
  isScanCountItem: boolean
  /** Whether the price change was created on this device. */
  isSipc?: boolean
}

const ofApp = { application_name: 'ORU' }

interface SaveOptions {
  isFinal: boolean
  /** Called before the total replaces the one in the store. */
  mayReplace?: () => Promise<boolean>
  whenFailed: TextKey
}

/** Saves the whole total, and resolves to true if the store has it. An entry that isn't a number is not sent. */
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
  const save = () =>
    toldOfPrices(
      PriceChangesActivitiesWebService.updatePriceChangeQuantity,
      { upc, ...count },
      { ...ofApp, ...count, isScanCountItem },
    )
  const lookAgain = () => (item.priceChangeQuantity = undefined)
  const words = repeatable(`${priceChangeQty} ${item.description}`)
  const isSaved = await succeeds(words, save, () => tellFailure(whenFailed), { lookAgain })
  if (isSaved) item.priceChangeQuantity = priceChangeQty
  return isSaved
}

/**
 * Counts the weighed packages that are scanned on a screen. Each adds its weight to the total, and gets a new label.
 */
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

  /** If the associate has emptied the field, adding a weight to it would lose what others have counted. */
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
    const wait = { title: () => text('printingVmlLabel'), canCancel: false }
    return succeeds(
      seenAt(`${weight} ${item.description}`, text('printerText')),
      () => toldOfPrices(PrinterServicesPublic.PrintVmlItem, label, { ...ofApp, ...label, isReprint }),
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
    // The associate may have lowered the total by hand in the meantime.
    const next = quantityOf(total.qty) === undefined ? undefined : Math.max(0, sum(total.qty!, -weight))
    const isSaved = await saveCount(item, next, {
      isFinal: isSubmitted,
      whenFailed: 'failedToUpdateFinancialCount',
    })
    if (!isSaved) return
    weights.pop()
    // Nobody has entered a zero, so the field is emptied instead.
    total.qty = next || undefined
    $kvToastr.success(`${text('updatedFinancialCount')} ${text('pleaseDisposeOfOldLabel')}`, 4000)
  }

  return { add, reprint, undo }
}

const notPrinted = 'failedToPrintNewLabelSelectReprintLastVmlOnTopRightMenuToTryAgain'
