import { text, type TextKey } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { askForScan } from '@/kit/scanning/ask-for-scan'
import { upcOf } from '@/shared/items/typed-number'
import type { ComparedItemInfo } from '../../../common/counted-items'
import { $invAuditScanItem } from '../../../common/inventory-audit-scan-item.service'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { refuse } from '../../../common/refuse'
import type { CountDetails } from '../../precount-view/count-details'
import { findRow, type CountRow } from '../inv-audit-discrepancy-edit/rows'
import { $addRecount } from './inv-audit-add-recount.service'

/**
 * The texts by kind of task: the request to scan an item, the request for its count, and the message for an item that
 * is already listed.
 */
const texts: Record<string, readonly [scan: TextKey, count: TextKey, isListed: TextKey]> = {
  recount: ['scanItemToAddRecount', 'recountAddTxt', 'itemExistsDetailsTxt'],
  recountDesc: ['scanItemToAddDesc', 'recountDescAddTxt', 'itemExistsDetailsTxt'],
  audit: ['scanItemToAddAudit', 'auditsAddTxt', 'precountItemExistsDetailsTxt'],
}

/** Asks for an item that is missing in a task, and for its count. Resolves to undefined if there is none to add. */
export async function missingItem(
  { view, task }: CountDetails,
  rows: readonly CountRow[],
): Promise<ComparedItemInfo | undefined> {
  const [scanText, countText, listedText] = texts[view]!
  const scanned = await nextScan(text(scanText))
  if (!scanned) return
  const upc = upcOf(scanned)
  if (!upc) return refuse('errInvalidNumberScanned2', '', 5000)
  if (findRow(rows, upc)) return explain('itemExistsTxt', listedText)
  if ($invAuditUtil.isShelfLabel(upc)) return explain('invalidScan', 'errScannedShelfLabel')

  const found = await answerTo($invAuditScanItem.getItemInfo([upc], { isAutoAdded: 'N' }), () => {})
  const item = found?.[0]
  if (!item) return
  if (!item.casePackMulti) return refuse('errUnableToFindItemDataForUpc', `: ${upc}`, 5000)
  // The item may already be listed under another UPC of its chain.
  if (findRow(rows, item.upc)) return explain('itemExistsTxt', listedText)
  const count = await $addRecount.start(item, countText)
  if (!count) return
  return {
    ...item,
    type: undefined,
    gtin: $invAuditUtil.withCheckDigit(item.upc),
    upcDeptNbr: item.upcDeptNbr || Number(task.departmentId),
    first: {},
    second: { inventoryCount: count, financialCount: count },
    countSequence: [],
  }
}

/** Resolves to undefined if the associate declines. */
async function nextScan(title: string): Promise<string | undefined> {
  let answer: string | undefined
  const question = askForScan({
    title,
    onScanned(scanned) {
      answer = scanned
      question.close()
    },
  })
  await question
  return answer
}

function explain(title: TextKey, msg: TextKey): undefined {
  void $kvBasicPopup.show({ title: text(title), msg: text(msg) })
}
