import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import type { LoggingSession } from '@/back-end/operations/logging'
import { failedWith, wasCancelled } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { $audio } from '@/core/device/audio'
import { on } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { report } from '@/kit/ask-back-end'
import { nofServices } from '@/shared/items/not-on-file'
import { asScanned, lookUpTyped } from '@/shared/items/typed-number'
import { $invAuditUtil } from '../inventory-audit-util.service'
import type { ItemDescription } from './audit-item'
import { inGroups } from './batches'

type OfferedItem = ItemDescription & { upc: number }

/** What happens if a UPC is unknown. */
export interface WhenUnknown {
  /**
   * Return an unknown item with its UPC alone. Without this option, a single unknown UPC discards the results of all
   * others.
   */
  hasToShowUpcOnFailure?: boolean
  /** Search for the item at the head office. */
  hasToShowNof?: boolean
  /** The associate typed the number, perhaps with its check digit. */
  isTyped?: boolean
}

/** Web views send at most 6 requests to a server at a time. Any others would have to wait, and might time out. */
const AT_ONCE = 6

/** The details of each UPC from the store's own offering. */
export async function describeByOffering(
  upcs: readonly number[],
  session: LoggingSession,
  whenUnknown: WhenUnknown,
): Promise<OfferedItem[]> {
  const found: OfferedItem[] = []
  try {
    for (const group of inGroups(upcs, AT_ONCE))
      found.push(...(await Promise.all(group.map((upc) => describe(upc, session, whenUnknown)))))
    return found
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    return []
  }
}

async function describe(
  upc: number,
  session: LoggingSession,
  whenUnknown: WhenUnknown,
): Promise<OfferedItem> {
  const ask = (number: number) =>
    session.callService(ItemLookupServicesPublic.GetProductOffering, { user: user.getUser(), upc: number })
  try {
    const offering = await (whenUnknown.isTyped ? lookUpTyped(upc, ask) : ask(upc))
    const { globalTradeItem, item, price, accountingDepartment, replenishment } = offering
    return {
      upc: Number(globalTradeItem.gtin),
      scannedUpc: upc,
      desc: globalTradeItem.description,
      price: price ? $invAuditUtil.roundVal(price.amount.value) : '',
      itemNbr: item.number,
      caseQty: replenishment.casePackQty,
      upcDeptNbr: Number(accountingDepartment?.number) || undefined,
      isAQ1: $invAuditUtil.isAQ1(accountingDepartment?.number),
    }
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    report(failure, () => $kvToastr.error(`${text('errUnableToFindItemDataForUpc')}: ${upc}`, 5000))
    $audio.error()
    if (whenUnknown.hasToShowNof && failedWith(failure, 400))
      searchHeadOffice((whenUnknown.isTyped && asScanned(upc)) || upc)
    if (!whenUnknown.hasToShowUpcOnFailure) throw failure
    return unknownItem(upc)
  }
}

const unknownItem = (upc: number): OfferedItem => ({
  upc,
  desc: /^70\d{5}$/.test(String(upc)) ? text('70TypeTxt') : undefined,
  type: 'Mismatch',
})

/** Only one search at the head office runs at a time. Clubs have no such search. */
let isSearching = false
on('nofPop', () => (isSearching = false))

function searchHeadOffice(upc: number) {
  if (isSearching || appScope.isKorvoOrTallis !== 'Korvo') return
  isSearching = true
  void nofServices.loadNofHOItem(String(upc))
}
