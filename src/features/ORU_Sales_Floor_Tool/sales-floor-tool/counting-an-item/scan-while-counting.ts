import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { wasCancelled } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { shortenUpc } from '@/shared/items/item-info-header/header-item'
import { upcOf } from '@/shared/items/typed-number'
import { isListed } from '../department-counts/counts-list'
import { offerItemInfo } from '../department-counts/open-scanned-item'
import { countOneMore, type Count } from './count'
import { getOffering } from './load-count'

interface Steps {
  /** Submits the current count. Resolves to true if the next item may take its place. */
  save: () => Promise<boolean>
  goOnWith: (scanned: string, next: ProductOffering) => void
}

/** A scan on a count screen counts one more unit of the current item, or switches to another item. */
export async function countScanned(scanned: string, count: Count | undefined, { save, goOnWith }: Steps) {
  if (count && isCodeOf(scanned, count)) return countOneMore(count)

  const offering = await findOffering(scanned)
  if (!offering) return
  const { item, globalTradeItem, accountingDepartment } = offering
  if (count && item.number === count.info.itemNbr) {
    count.info.upc = globalTradeItem.gtin
    shortenUpc(count.info)
    return countOneMore(count)
  }
  if (count && !(await save())) return
  const isOfDepartment = !count || Number(accountingDepartment?.number) === Number(count.info.acctDeptNbr)
  if (isOfDepartment && isListed(item.primeItem ?? item.number)) return goOnWith(scanned, offering)
  offerItemInfo(isOfDepartment, scanned)
}

const isCodeOf = (scanned: string, { info }: Count) =>
  isSameCode(scanned, info.itemNbr) || isSameCode(scanned, info.upc)

export const isSameCode = (scanned: string, own?: string | number) => Number(own) === Number(scanned)

async function findOffering(scanned: string): Promise<ProductOffering | undefined> {
  const upc = upcOf(scanned)
  if (upc) return answerTo(getOffering(upc), tellInvalid)
  tellInvalid()
}

function tellInvalid(failure?: unknown) {
  if (!wasCancelled(failure)) $kvToastr.error(text('invalidUPCItemNbr'), 3000)
}
