import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import { quantityOf } from '@/core/formats/quantity'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { succeeds } from '@/kit/changes'
import { settled } from '@/kit/former-changes'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { nameOfPallet } from '@/shared/pallets/pallet-steps'
import { ManagePalletServices } from '../../services/managePallet.service'
import type { MessageHandler } from './message-handler'
import { unknownRow, type PalletItemRow } from './pallet-item'
import { isNew, type PalletItems } from './use-pallet-items'

interface MovedItems extends Change {
  about: string
  /** None when it was taken off the pallet. */
  moved: readonly { UPC: number; quantity?: number }[]
}

/** What is put on pallets or taken off them. */
const movedItems = changesInDoubt<MovedItems>({
  name: 'palletItems',
  async cameAbout({ about, moved }) {
    const held = (await $commonAisleServices.readPallet(about))?.itemData ?? []
    return moved.every(
      ({ UPC, quantity }) => !!quantity === held.some((item) => parseInt(item.UPC, 10) === UPC),
    )
  },
})

/** How the pallet on the screen differs from the store's. */
export function changesOf({ itemsOnPallet, itemsShown, expDate, storedDate }: PalletItems) {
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
  messages: MessageHandler
}

/** Sends the changes. What the store has taken is no change any more, all else remains one. */
export async function saveChanges({ palletId, items, messages }: PalletToSave) {
  const name = nameOfPallet(palletId)
  const former = await settled(name, movedItems, palletId)
  if (!former) return
  former.flatMap(({ moved }) => moved).forEach(heed)
  const { removed, added, updated, isDateChanged } = changesOf(items)
  const { expDate } = items
  const pallet = { user: user.getUser(), palletID: palletId }

  /** Only now it is clear that this came about, whatever was done with its row since. */
  function heed({ UPC, quantity }: MovedItems['moved'][number]) {
    const row = items.itemsOnPallet.find(({ upc }) => upc === UPC)
    if (row?.delete && !quantity) items.itemsOnPallet = items.itemsOnPallet.filter((other) => other !== row)
    else if (row) row.heldQuantity = quantity && (row.heldQuantity ?? quantity)
    else if (quantity) items.itemsOnPallet.push({ ...unknownRow(UPC, quantity), delete: true })
  }

  /** Nobody can give up half of a save. */
  const isTaken = (change: Promise<unknown>, ...whenRefused: TextKey[]) =>
    succeeds(name, change, () => whenRefused.forEach((key) => messages.addErrorMsg(text(key))), {
      canCancel: false,
    })

  const move = (moved: MovedItems['moved'], change: () => Promise<unknown>) =>
    movedItems.make({ about: palletId, moved }, change)

  /** The date goes with what is added, else with the quantities. */
  const withDate: TextKey[] = isDateChanged ? ['unableToUpdateExpDate'] : []

  function keepDate() {
    if (!isDateChanged) return
    messages.addSuccessMsg(text('expirationDateUpdated'))
    items.storedDate = expDate
  }

  async function remove() {
    const UPCList = removed.map(({ upc: UPC }) => ({ UPC }))
    const removal = move(UPCList, () =>
      ManagePalletServices.ALRemoveUPCsFromPallet({ ...pallet, UPCList, isExpiredItem: !expDate }),
    )
    if (!(await isTaken(removal, 'failedToRemoveItem'))) return
    messages.addSuccessMsg(counted(removed, 'palletRemoveItem', 'palletRemoveItems'))
    items.itemsOnPallet = items.itemsOnPallet.filter((row) => !removed.includes(row))
    // The pallet's date went with its last item that needs one.
    if (!expDate) items.storedDate = undefined
  }

  async function add() {
    const UPCList = added.map(asSent)
    const addition = move(UPCList, () =>
      ManagePalletServices.AlAssignUPCsToPallet({ ...pallet, palletExpDate: expDate, UPCList }),
    )
    if (!(await isTaken(addition, 'palletNotAssignedItem', ...withDate))) return
    messages.addSuccessMsg(counted(added, 'palletAssignItem', 'palletAssignItems'))
    added.forEach(settle)
    keepDate()
  }

  async function update() {
    const UPCList = updated.map(asSent)
    // A date that was entered for what could not be added stays off the pallet with it.
    const palletExpDate = added.length ? items.storedDate : expDate
    const change = ManagePalletServices.ALUpdatePalletUPCQuantities({ ...pallet, palletExpDate, UPCList })
    const refusals: TextKey[] = updated.length ? ['failedPalletQuantityUpdate'] : []
    if (!(await isTaken(change, ...refusals, ...(added.length ? [] : withDate)))) return
    if (updated.length)
      messages.addSuccessMsg(
        text('palletQuantityUpdate') + counted(updated, 'singleQtyUpdateSuccess', 'qtyUpdateSuccess'),
      )
    updated.forEach(settle)
    if (!added.length) keepDate()
  }

  await Promise.all([removed.length && remove(), added.length && add()])
  if (updated.length || (isDateChanged && !added.length)) await update()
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
