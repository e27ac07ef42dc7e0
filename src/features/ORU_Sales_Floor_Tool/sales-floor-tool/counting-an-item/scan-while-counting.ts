import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { wasCancelled } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { shortenUpc } from '@/shared/items/item-info-header/header-item'
import { upcOf } from '@/shared/items/typed-number'
import { isListed } from '../department-counts/counts-list'
import { offerItemInfo } from '../department-counts/open-scanned-item'
import { countOneMore, isPieceOf, type Count } from './count'
import { askToTryAgain } from './count-questions'
import { isOpen } from './count-rules'
import { getOffering } from './load-count'

interface Steps {
  /** Reads what the store has now of the current item. Undefined if there is no count to submit. */
  readAgain: () => Promise<ProductOffering> | undefined
  /** Submits the current count. Resolves to true if the next item may take its place. */
  save: (now?: Promise<ProductOffering>) => Promise<boolean>
  goOnWith: (scanned: string, next: ProductOffering) => void
}

/**
 * A scan on a count screen counts one more unit of the current item, or switches to another item. Resolves to false if
 * it did not count.
 */
export async function countScanned(
  scanned: string,
  count: Count | undefined,
  steps: Steps,
): Promise<boolean> {
  if (count && isCodeOf(scanned, count)) return countOneMore(count)
  const now = steps.readAgain()
  return $oruLoading.during(goOn(scanned, count, steps, now), { isChange: !!now, holdsScans: false })
}

/** The next item is looked up while the current one is read again, so that the associate waits only once. */
async function goOn(
  scanned: string,
  count: Count | undefined,
  { readAgain, save, goOnWith }: Steps,
  now?: Promise<ProductOffering>,
) {
  const offering = await findOffering(scanned)
  if (!offering) return false
  const { item, globalTradeItem, accountingDepartment } = offering
  if (count && item.number === count.info.itemNbr) {
    count.info.upc = globalTradeItem.gtin
    shortenUpc(count.info)
    return !isPieceOf(count, scanned) || countOneMore(count)
  }
  while (count && !(await save(now))) {
    if (!isOpen(count) || !(await askToTryAgain(globalTradeItem.description ?? scanned))) return false
    now = readAgain()
  }
  const isOfDepartment = !count || Number(accountingDepartment?.number) === Number(count.info.acctDeptNbr)
  const isCounted = isOfDepartment && isListed(item.primeItem ?? item.number)
  if (isCounted) goOnWith(scanned, offering)
  else offerItemInfo(isOfDepartment, scanned)
  return isCounted
}

const isCodeOf = (scanned: string, { info }: Count) =>
  isSameCode(scanned, info.itemNbr) || isSameCode(scanned, info.upc)

export const isSameCode = (scanned: string, own?: string | number) => Number(own) === Number(scanned)

async function findOffering(scanned: string): Promise<ProductOffering | undefined> {
  const upc = upcOf(scanned)
  if (upc) return answerTo(getOffering(upc), tellInvalid, { holdsScans: false })
  tellInvalid()
}

function tellInvalid(failure?: unknown) {
  if (!wasCancelled(failure)) $kvToastr.error(text('invalidUPCItemNbr'), 3000)
}
