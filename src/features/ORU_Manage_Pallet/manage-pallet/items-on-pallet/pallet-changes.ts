import { wasUnanswered } from '@/back-end/service-error'
import { quantityOf } from '@/core/formats/quantity'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { succeeds } from '@/kit/ask-back-end'
import { ManagePalletServices } from '../../services/managePallet.service'
import type { MessageHandler } from './message-handler'
import type { PalletItemRow } from './pallet-item'
import { isNew, type PalletItems } from './use-pallet-items'

/** How the pallet on the screen differs from the store's. */
export function changesOf({ itemsOnPallet, itemsShown, expDate }: PalletItems, storedDate?: Date) {
  const removed = itemsOnPallet.filter((row) => row.delete)
  const added = itemsShown.filter(isNew)
  const updated = itemsShown.filter(
    (row) => !isNew(row) && quantityOf(row.displayQuantity) !== row.heldQuantity,
  )
  const isDateChanged = !!expDate && expDate.getTime() !== storedDate?.getTime()
  return {
    removed,
    added,
    updated,
    isDateChanged,
    areThere: !!(removed.length || added.length || updated.length) || isDateChanged,
  }
}

interface PalletToSave {
  palletId: string
  items: PalletItems
  storedDate?: Date
  messages: MessageHandler
}

/**
 * Sends the changes, and answers the date that the store has then. What it has taken is no change any more;
 * what it refused remains one.
 */
export async function saveChanges({ palletId, items, storedDate, messages }: PalletToSave) {
  const { removed, added, updated, isDateChanged } = changesOf(items, storedDate)
  const { expDate } = items
  const pallet = { user: user.getUser(), palletID: palletId }
  let savedDate = storedDate
  let isAnyUnanswered = false

  /** Nobody can give up half of a save. */
  const isTaken = (change: Promise<unknown>) =>
    succeeds(change, (failure) => void (isAnyUnanswered ||= wasUnanswered(failure)), { canCancel: false })

  /** The date goes with what is added, else with the quantities. */
  function tellDate(isSaved: boolean) {
    if (isSaved) savedDate = expDate
    if (isSaved) messages.addSuccessMsg(text('expirationDateUpdated'))
    else messages.addErrorMsg(text('unableToUpdateExpDate'))
  }

  async function remove() {
    const UPCList = removed.map(({ upc: UPC }) => ({ UPC }))
    const removal = ManagePalletServices.ALRemoveUPCsFromPallet({
      ...pallet,
      UPCList,
      isExpiredItem: !expDate,
    })
    if (!(await isTaken(removal))) return messages.addErrorMsg(text('failedToRemoveItem'))
    messages.addSuccessMsg(counted(removed, 'palletRemoveItem', 'palletRemoveItems'))
    items.itemsOnPallet = items.itemsOnPallet.filter((row) => !removed.includes(row))
    // The pallet's date went with its last item that needs one.
    if (!expDate) savedDate = undefined
  }

  async function add() {
    const change = { ...pallet, palletExpDate: expDate, UPCList: added.map(asSent) }
    const isDone = await isTaken(ManagePalletServices.AlAssignUPCsToPallet(change))
    if (isDone) {
      messages.addSuccessMsg(counted(added, 'palletAssignItem', 'palletAssignItems'))
      added.forEach(settle)
    } else messages.addErrorMsg(text('palletNotAssignedItem'))
    if (isDateChanged) tellDate(isDone)
  }

  async function update() {
    const change = { ...pallet, palletExpDate: expDate, UPCList: updated.map(asSent) }
    const isDone = await isTaken(ManagePalletServices.ALUpdatePalletUPCQuantities(change))
    if (updated.length && isDone) {
      const told = counted(updated, 'singleQtyUpdateSuccess', 'qtyUpdateSuccess')
      messages.addSuccessMsg(text('palletQuantityUpdate') + told)
      updated.forEach(settle)
    } else if (updated.length) messages.addErrorMsg(text('failedPalletQuantityUpdate'))
    if (isDateChanged && !added.length) tellDate(isDone)
  }

  await Promise.all([removed.length && remove(), added.length && add()])
  if (updated.length || (isDateChanged && !added.length)) await update()
  if (isAnyUnanswered) messages.addErrorMsg(text('palletMayBeChanged'))
  return savedDate
}

export const asSent = ({ upc: UPC, displayQuantity }: PalletItemRow) => ({
  UPC,
  quantity: quantityOf(displayQuantity)!,
})

const settle = (row: PalletItemRow) => (row.heldQuantity = quantityOf(row.displayQuantity))

type CountText = 'palletRemoveItem' | 'palletRemoveItems' | 'palletAssignItem' | 'palletAssignItems'
const counted = (
  { length }: readonly unknown[],
  one: CountText | 'singleQtyUpdateSuccess',
  more: CountText | 'qtyUpdateSuccess',
) => length + text(length > 1 ? more : one)
