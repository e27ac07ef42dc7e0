import dayjs from 'dayjs'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { readTogether } from '@/back-end/read-together'
import { dateText } from '@/core/formats/dates'
import { quantityOf } from '@/core/formats/quantity'
import { explained } from '@/core/overlays/reason'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { repeatable, settled, succeeds, tellUnclear } from '@/kit/changes'
import { isStillTrue } from '@/kit/still-true'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { nameOfPallet, type PalletDetails } from '@/shared/pallets/pallet-steps'
import { ManagePalletServices } from '../../services/managePallet.service'
import type { MessageHandler } from './message-handler'
import { unknownRow, type PalletItemRow } from './pallet-item'
import { isNew, type PalletItems } from './use-pallet-items'

/** An item added to a pallet or removed from it, with its quantity before and after. */
interface MovedItem extends Change {
  palletId: string
  upc: number
}

const readPallet = readTogether($commonAisleServices.readPallet)

const movedItems = changesInDoubt<MovedItem>({
  name: 'palletItems',
  now: async ({ palletId, upc }) => heldOn(await readPallet(palletId), upc),
})

const movedOn = (palletId: string) => movedItems.all().filter((item) => item.palletId === palletId)

/** Whether an earlier save had no reply, so that it may have been recorded. */
export const isInDoubt = (palletId: string, { itemsOnPallet }: PalletItems) =>
  movedOn(palletId).length > 0 || itemsOnPallet.some(({ sentQuantity }) => sentQuantity !== undefined)

/** The associate leaves the pallet unsaved, so it no longer matters which changes were recorded. */
export const giveUpChanges = (palletId: string) =>
  movedItems.forget(...movedOn(palletId).map(({ about }) => about))

export function heldOn(pallet: PalletDetails | undefined, upc: number) {
  const held = pallet?.itemData.find(({ UPC }) => parseInt(UPC, 10) === upc)
  return held ? parseInt(held.quantity, 10) : 0
}

const isDateEntered = ({ expDate, storedDate }: PalletItems) => expDate !== storedDate

/**
 * Takes over the store's current expiration date, unless the associate has entered another one. The date is sent
 * along with the quantities, and an outdated one would undo a colleague's change.
 */
export function takeStoredDate(items: PalletItems, { palletExpDate }: PalletDetails) {
  const isEntered = isDateEntered(items)
  items.storedDate = palletExpDate ? dayjs(palletExpDate).toDate() : undefined
  if (!isEntered && (items.storedDate || !items.isExpDateRequired())) items.expDate = items.storedDate
}

/** The differences between the pallet on the screen and the store's records. */
export function changesOf({ itemsOnPallet, itemsShown, expDate, storedDate }: PalletItems) {
  const removed = itemsOnPallet.filter((row) => row.delete)
  const added = itemsShown.filter(isNew)
  const updated = itemsShown.filter(
    (row) =>
      !isNew(row) && (row.sentQuantity !== undefined || quantityOf(row.displayQuantity) !== row.heldQuantity),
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

/**
 * Finds out which changes of an earlier save without a reply were recorded. Returns false if that stays open; the
 * pallet can't be saved then.
 */
async function settleFormer({ palletId, items, messages }: PalletToSave): Promise<boolean> {
  const former = movedOn(palletId)
  if (!former.length) return true
  const reading = $commonAisleServices.findPallet(palletId)
  const pallet = await answerTo(reading, 'itemsInpalletNotFound', { isChange: true })
  const made = pallet && (await settled(movedItems, ...former.map(({ about }) => about)))
  if (!made) return false

  for (const { about, upc, after } of former) {
    const held = heldOn(pallet, upc)
    const known = items.itemsOnPallet.find((row) => row.upc === upc)
    // The associate has removed the item from the screen since that save.
    const row = known ?? { ...unknownRow(upc, held), delete: true }
    const isAsSent = (row.delete ? 0 : quantityOf(row.displayQuantity)) === after
    if (isAsSent && made.some((one) => one.about === about))
      Object.assign(row, { displayQuantity: held, delete: !held })
    row.heldQuantity = held || undefined
    if (row.delete && !held) items.itemsOnPallet = items.itemsOnPallet.filter((other) => other !== row)
    else if (!known) items.itemsOnPallet.push(row)
  }
  const removed = made.filter(({ after }) => !after)
  const added = made.filter(({ after }) => after)
  if (removed.length) messages.addSuccessMsg(counted(removed, 'palletRemoveItem', 'palletRemoveItems'))
  if (added.length) messages.addSuccessMsg(counted(added, 'palletAssignItem', 'palletAssignItems'))
  return true
}

/** Loads the pallet before a change. If that fails, the associate sees a message, and this function throws. */
export async function readBeforeChange(palletId: string, items: PalletItems) {
  const pallet = await $commonAisleServices.findPallet(palletId)
  if (!pallet) throw { aborted: true }
  takeStoredDate(items, pallet)
  return pallet
}

/**
 * Checks that the store's records are still the ones that the changes are based on. If not, takes over the new ones,
 * and drops changes that a colleague has already made.
 */
function isAsShown({ palletId, items }: PalletToSave): Promise<boolean> {
  const { removed, added, updated } = changesOf(items)
  const rows = [...removed, ...added, ...updated]
  const isEntered = isDateEntered(items)
  const dateReplaced = () => (isEntered ? items.storedDate?.getTime() : undefined)
  const shown = { held: rows.map(({ heldQuantity = 0 }) => heldQuantity), date: dateReplaced() }
  return isStillTrue({
    shown,
    async read() {
      const pallet = await readBeforeChange(palletId, items)
      const held = rows.map(({ upc, sentQuantity }, place) => {
        const now = heldOn(pallet, upc)
        return now === sentQuantity ? shown.held[place]! : now
      })
      // An earlier save without a reply may have recorded the date.
      const isDateAsEntered = isEntered && items.storedDate?.getTime() === items.expDate?.getTime()
      return { held, date: isDateAsEntered ? shown.date : dateReplaced() }
    },
    whenNew({ held, date }) {
      const news = rows.flatMap((row, place) => {
        const now = held[place]!
        if (now === shown.held[place]) return []
        row.heldQuantity = now || undefined
        return `${row.description}: ${now}`
      })
      items.itemsOnPallet = items.itemsOnPallet.filter((row) => !row.delete || row.heldQuantity)
      if (date !== shown.date)
        news.push(`${text('expiresToday')}: ${dateText(items.storedDate, 'MM/DD/YY', text('noneText'))}`)
      return news.join('\n')
    },
    whenFailed: 'itemsInpalletNotFound',
  })
}

/** Sends the changes. Those that fail remain unsaved changes on the screen. */
export async function saveChanges(wanted: PalletToSave) {
  const { palletId, items, messages } = wanted
  if (!(await settleFormer(wanted))) return
  const wasDateChanged = changesOf(items).isDateChanged
  if (!changesOf(items).areThere || !(await isAsShown(wanted))) return
  const { removed, added, updated, isDateChanged } = changesOf(items)
  const { expDate } = items
  const pallet = { user: user.getUser(), palletID: palletId }
  /** The store gets absolute quantities, so a save can be repeated without harm. */
  const words = repeatable(nameOfPallet(palletId))
  let isUnclear = false
  if (wasDateChanged && !isDateChanged) messages.addSuccessMsg(text('expirationDateUpdated'))

  /** A save consists of several requests and can't be cancelled halfway. */
  const isTaken = (change: () => Promise<unknown>, ...whenRefused: TextKey[]) =>
    succeeds(words, change, () => whenRefused.forEach((key) => messages.addErrorMsg(explained(text(key)))), {
      canCancel: false,
      tellUnclear: () => void (isUnclear = true),
    })

  const move = (rows: readonly PalletItemRow[], change: () => Promise<unknown>) => () =>
    movedItems.make(
      rows.map((row) => {
        const { upc, description, heldQuantity: before = 0 } = row
        const after = row.delete ? 0 : quantityOf(row.displayQuantity)!
        const name = `${words.name}: ${after} ${description}`
        return { about: `${palletId} ${upc}`, palletId, upc, name, before, after }
      }),
      change,
    )

  /** The date is sent with the added items. If there are none, it is sent with the quantities. */
  const withDate: TextKey[] = isDateChanged ? ['unableToUpdateExpDate'] : []

  function keepDate() {
    if (!isDateChanged) return
    messages.addSuccessMsg(text('expirationDateUpdated'))
    items.storedDate = expDate
  }

  async function remove() {
    const UPCList = removed.map(({ upc: UPC }) => ({ UPC }))
    const removal = move(removed, () =>
      ManagePalletServices.ALRemoveUPCsFromPallet({ ...pallet, UPCList, isExpiredItem: !expDate }),
    )
    if (!(await isTaken(removal, 'failedToRemoveItem'))) return
    messages.addSuccessMsg(counted(removed, 'palletRemoveItem', 'palletRemoveItems'))
    items.itemsOnPallet = items.itemsOnPallet.filter((row) => !removed.includes(row))
    // The store deletes the date along with the last item that needs one.
    if (!expDate) items.storedDate = undefined
  }

  async function add() {
    const UPCList = added.map(asSent)
    const addition = move(added, () =>
      ManagePalletServices.AlAssignUPCsToPallet({ ...pallet, palletExpDate: expDate, UPCList }),
    )
    if (!(await isTaken(addition, 'palletNotAssignedItem', ...withDate))) return
    messages.addSuccessMsg(counted(added, 'palletAssignItem', 'palletAssignItems'))
    added.forEach(settle)
    keepDate()
  }

  async function update() {
    const UPCList = updated.map(asSent)
    // The new date is sent with the added items. If they were refused, it must not be saved here instead.
    const palletExpDate = added.length ? items.storedDate : expDate
    const change = () =>
      ManagePalletServices.ALUpdatePalletUPCQuantities({ ...pallet, palletExpDate, UPCList })
    const refusals: TextKey[] = updated.length ? ['failedPalletQuantityUpdate'] : []
    if (!(await isTaken(change, ...refusals, ...(added.length ? [] : withDate)))) {
      if (isUnclear) updated.forEach(keepSent)
      return
    }
    if (updated.length)
      messages.addSuccessMsg(
        text('palletQuantityUpdate') + counted(updated, 'singleQtyUpdateSuccess', 'qtyUpdateSuccess'),
      )
    updated.forEach(settle)
    if (!added.length) keepDate()
  }

  await Promise.all([removed.length && remove(), added.length && add()])
  if (updated.length || (isDateChanged && !added.length)) await update()
  if (isUnclear) tellUnclear(words)
}

export const asSent = ({ upc: UPC, displayQuantity }: PalletItemRow) => ({
  UPC,
  quantity: quantityOf(displayQuantity)!,
})

function settle(row: PalletItemRow) {
  row.heldQuantity = quantityOf(row.displayQuantity)
  row.sentQuantity = undefined
}

/**
 * If the reply is lost, remembers the quantity sent. If the pallet holds that many later, nobody else has changed it.
 */
export const keepSent = (row: PalletItemRow) => (row.sentQuantity = quantityOf(row.displayQuantity))

type CountText = 'palletRemoveItem' | 'palletRemoveItems' | 'palletAssignItem' | 'palletAssignItems'
const counted = (
  { length }: readonly unknown[],
  one: CountText | 'singleQtyUpdateSuccess',
  more: CountText | 'qtyUpdateSuccess',
) => length + text(length > 1 ? more : one)
