/*
 * Decides what a scan means while an item is being counted. A code of the same item adds one to
 * the count, if need be after a lookup that shows whose code it is. For a different item the
 * current count must be saved first; then the screen goes on with an item that is listed and of
 * the same department, or item info is offered instead.
 */
import { appCache } from '@/ORU_Mobile/core/app-cache'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import type { ProductOffering } from '@/ORU_SOAPClient/adapters/product-offering'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { shortenUpc } from '@/ORU_Widgets_Components/widgets/item-info-header/header-item'
import type { CountsListEntry } from '../department-counts/count-item'
import { offerItemInfo } from '../department-counts/open-scanned-item'
import { countOneMore, type Count } from './count'
import { getOffering } from './load-count'

interface Steps {
  /** Hands in what was counted so far, and tells whether the next item may come. */
  save: () => Promise<boolean>
  goOnWith: (next: ProductOffering, scanned: string) => void
}

/** On count screens a scan counts one more of the item, or leads to the next one. */
export async function countScanned(scanned: string, count: Count, { save, goOnWith }: Steps) {
  const { info } = count
  // Compared as numbers, so leading zeros do not matter: "00123" matches 123. A match here needs
  // no request.
  if ([info.itemNbr, info.upc].some((own) => Number(own) === Number(scanned))) return countOneMore(count)

  const offering = await findOffering(scanned)
  if (!offering) return
  const { item, globalTradeItem, accountingDepartment } = offering
  // Another code of the same item: the record takes over the UPC found, and the scan still counts
  // as one more.
  if (item.number === info.itemNbr) {
    info.upc = globalTradeItem.gtin
    shortenUpc(info)
    return countOneMore(count)
  }
  if (!(await save())) return
  const isOfDepartment = Number(accountingDepartment?.number) === Number(info.acctDeptNbr)
  if (isOfDepartment && isListed(item.primeItem)) return goOnWith(offering, scanned)
  offerItemInfo(isOfDepartment, scanned)
}

async function findOffering(scanned: string): Promise<ProductOffering | undefined> {
  try {
    // The await keeps a failed lookup inside this try. A code with anything but digits skips the
    // request and ends at the toast.
    if (/^\d+$/.test(scanned)) return await $oruLoading.during(getOffering(Number(scanned)))
  } catch (failure) {
    if (wasCancelled(failure)) return
  }
  $kvToastr.success(text('invalidUPCItemNbr'), 3000)
}

const isListed = (primeItemNbr?: string) =>
  !!appCache()
    .get<CountsListEntry[]>('countsList')
    ?.some((entry) => Number(entry.primeItemNbr) === Number(primeItemNbr))
