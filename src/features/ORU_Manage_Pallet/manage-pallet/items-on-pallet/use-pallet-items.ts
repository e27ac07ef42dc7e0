import { computed, reactive, ref } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { wasCancelled } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { quantityOf, sum } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { HeaderAction, Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import type { RowAction } from '@/kit/lists/row-action'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { typeUpc } from '@/shared/bins/bin-work'
import { getMandatoryExpirationItems } from '@/shared/pallets/expiry-map'
import { rowOf, type PalletItemRow } from './pallet-item'

/** The items of a pallet and its expiration date, as the associate sees and changes them. */
export function usePalletItems(screen: Screen<any>, takesScans: () => boolean = () => true) {
  getMandatoryExpirationItems()
  /** Includes the items that the next save removes. */
  const itemsOnPallet = ref<PalletItemRow[]>([])
  const expDate = ref<Date>()
  /** The expiration date in the store's records. */
  const storedDate = ref<Date>()

  const itemsShown = computed(() => {
    const staying = itemsOnPallet.value.filter((row) => !row.delete)
    return [...staying.filter(isNew), ...staying.filter((row) => !isNew(row))]
  })
  const isExpDateRequired = () => itemsShown.value.some(({ needsExpiry }) => needsExpiry)

  screen.on('scanned', scan)

  async function scan(upc = '') {
    if (!upc || !takesScans()) return
    const known = withUpc(parseInt(upc, 10))
    if (known) return again(known)
    const [info] = (await lookUp(upc)) ?? []
    if (!info) return
    const row = rowOf(info)
    // The scanned barcode may differ from the UPC under which the store lists the item.
    const same = withUpc(row.upc)
    if (same) return again(same)
    if (row.needsExpiry && !(await askForExpDate())) return
    itemsOnPallet.value.push(row)
    $kvToastr.success(text('itemAdded'), 2000)
  }

  const withUpc = (wanted: number) => itemsOnPallet.value.find(({ upc }) => upc === wanted)

  async function again(row: PalletItemRow) {
    if (!row.delete) {
      if (tellRefusedEntry(row)) return
      row.displayQuantity = sum(quantityOf(row.displayQuantity) ?? 0, 1)
      $kvToastr.success(text('itemUpdatedQuantity') + row.displayQuantity, 2000)
    } else if (!row.needsExpiry || (await askForExpDate())) {
      row.delete = false
      $kvToastr.success(text('itemAddedBack') + (row.displayQuantity ?? ''), 2000)
    }
  }

  function remove(row: PalletItemRow) {
    if (isNew(row)) itemsOnPallet.value = itemsOnPallet.value.filter((other) => other !== row)
    else row.delete = true
    if (!row.needsExpiry || isExpDateRequired()) return
    // If the last item that needs a date is removed, the date is removed too. If only a newly scanned one is removed,
    // the pallet keeps its former date.
    if (itemsOnPallet.value.some((other) => other.needsExpiry)) broadcast('exp-date-hide')
    else expDate.value = storedDate.value
  }

  /** Every item needs a quantity; an empty field has none. */
  function areCounted() {
    if (itemsShown.value.some((row) => tellRefusedEntry(row))) return false
    const isCounted = itemsShown.value.every(({ displayQuantity }) => quantityOf(displayQuantity))
    if (!isCounted) $kvToastr.error(text('errQuantityInvalid'), 5000)
    return isCounted
  }

  return reactive({
    itemsOnPallet,
    itemsShown,
    expDate,
    storedDate,
    isExpDateRequired,
    askForExpDate,
    areCounted,
    searchButton: (): HeaderAction => ({
      label: text('searchText'),
      icon: 'search',
      onTap: () => typeUpc().then(scan),
    }),
    actions: (row: PalletItemRow): RowAction[] => [
      { name: text('removePalletText'), isBad: true, onTap: () => remove(row) },
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc: row.upc }) },
    ],
  })
}

export type PalletItems = ReturnType<typeof usePalletItems>

export const isNew = ({ heldQuantity }: PalletItemRow) => heldQuantity === undefined

/** The date field on the screen shows the dialog. Resolves to whether a date was entered. */
const askForExpDate = () =>
  new Promise<boolean>((resolve) =>
    broadcast('exp-date-popup', { done: () => resolve(true), cancel: () => resolve(false) }),
  )

/** A reply without an item counts as a failure. */
async function lookUp(UPC: string) {
  const refuse = () => void $kvToastr.error(UPC + text('errItemDetailsUPC'), 3000)
  if (!/^\d+$/.test(UPC)) return refuse()
  const found = await answerTo(
    AisleLocationServicesPublic.ALGetUPCAndLocationInfo({ user: user.getUser(), UPCList: [{ UPC }] }),
    (failure) => (wasCancelled(failure) ? undefined : refuse()),
  )
  if (found && !found.length) refuse()
  return found
}
