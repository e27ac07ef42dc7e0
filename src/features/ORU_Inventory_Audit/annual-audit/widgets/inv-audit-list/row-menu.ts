import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { wasCancelled } from '@/back-end/service-error'
import { hardwareKey } from '@/core/device/hardware-key'
import { quantityOf, typedNumber } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'
import { $bulkAddPopup } from '@/kit/quantity/ask-for-bulk-add'
import type { QtyInputModel } from '@/kit/quantity/quantity'
import { $itemDataCache } from '../../../common/item-data-cache.service'
import { loggedInAudit } from '../../../common/logged-in-audit'
import { refuse } from '../../../common/refuse'
import { setCount, type ItemRow } from './item-row'

/** The menu of a row. Items that came with the task can't be deleted, except in an audit. */
export function rowMenu(row: ItemRow, view: string, drop: (row: ItemRow) => void): MenuOption[] {
  const { isAQ1, autoAdded } = row.item
  const isRecount = view === 'recount'
  const remove = { desc: text('deleteItemTxt'), onTap: () => void deleteItem(row, drop) }
  if (isAQ1 && isRecount) return [{ desc: text('couldNotFindItem'), onTap: () => setCount(row, 0) }]
  if (isAQ1) return [remove]
  const canRemove = view === 'audit' || autoAdded === 'N'
  return [{ desc: text('addCases'), onTap: () => void countCases(row) }, ...(canRemove ? [remove] : [])]
}

/** A count of 0 is cleared first. The item then counts as uncounted until the associate has entered its cases. */
function countCases(row: ItemRow) {
  if (!counted(row)) setCount(row, '')
  return addCases(row)
}

const counted = ({ count }: ItemRow) => quantityOf(count) ?? 0

/** Adds whole cases to a row's count. */
export async function addCases(row: ItemRow) {
  if (row.count !== '' && typedNumber(row.count) === undefined)
    return refuse('errFixInvalidCountQty', '', 2000)
  const { item } = row
  item.caseQty ||= await casePackOf(item.upc)
  if (item.caseQty === undefined) return
  const before = counted(row)
  const { desc: description, itemNbr, upc, caseQty } = item
  // The dialog allows more than a valid count. The row then shows the sum as wrong, instead of silently lowering it.
  const limit = 99_999
  const sum: QtyInputModel = { qty: before, limit, itemInfo: { description, itemNbr, upc, caseQty } }
  hardwareKey.suspendForModal()
  await $bulkAddPopup.start(sum)
  const added = Number(sum.qty) - before
  // Scans may have arrived while the dialog was open. The cases are added to the new count.
  if (added) setCount(row, counted(row) + added)
}

/** The number of eaches in a case, or 1 if it is unknown. Resolves to undefined if the associate cancels. */
async function casePackOf(upc: number): Promise<number | undefined> {
  let whenUnknown: number | undefined
  const found = await answerTo(
    loggedInAudit(ItemLookupServicesPublic.GetProductOffering, { upc }),
    (failure) => void (whenUnknown = wasCancelled(failure) ? undefined : 1),
  )
  return found?.replenishment.casePackQty ?? whenUnknown
}

async function deleteItem(row: ItemRow, drop: (row: ItemRow) => void) {
  const { desc = '', upc } = row.item
  hardwareKey.suspendForModal()
  await $kvAdvPopup.show({
    title: `${text('deleteText')} ${desc}?`,
    leftText: text('cancel').toUpperCase(),
    rightText: text('delete'),
    rightType: 'bad',
    rightTap() {
      $itemDataCache.removeItemData(upc)
      drop(row)
      $kvToastr.success(`${desc} ${text('deletedTxt')}`, 3000)
    },
  })
}
