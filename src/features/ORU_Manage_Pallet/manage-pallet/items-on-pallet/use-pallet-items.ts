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
import { tellRefused } from '@/kit/quantity/refused-entry'
import { typeUpc } from '@/shared/bins/bin-work'
import { getMandatoryExpirationItems } from '@/shared/pallets/expiry-map'
import { rowOf, type PalletItemRow } from './pallet-item'

/** What the associate sees and changes of a pallet: its items, and its expiration date. */
export function usePalletItems(screen: Screen<any>, takesScans: () => boolean = () => true) {
  getMandatoryExpirationItems()
  /** Those that leave it, too. */
  const itemsOnPallet = ref<PalletItemRow[]>([])
  const expDate = ref<Date>()
  /** The expiration date that the store has. */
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
    // A label may name an item in other digits than the store does.
    const same = withUpc(row.upc)
    if (same) return again(same)
    if (row.needsExpiry && !(await askForExpDate())) return
    itemsOnPallet.value.push(row)
    $kvToastr.success(text('itemAdded'), 2000)
  }

  const withUpc = (wanted: number) => itemsOnPallet.value.find(({ upc }) => upc === wanted)

  async function again(row: PalletItemRow) {
    if (!row.delete) {
      if (tellRefused(row)) return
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
    // Only an item of the pallet itself takes the date along.
    if (itemsOnPallet.value.some((other) => other.needsExpiry)) broadcast('exp-date-hide')
    else expDate.value = storedDate.value
  }

  /** An emptied field is no quantity. */
  function areCounted() {
    if (itemsShown.value.some(tellRefused)) return false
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

/** The screen's field takes the date, and answers whether there is one. */
const askForExpDate = () =>
  new Promise<boolean>((resolve) =>
    broadcast('exp-date-popup', { done: () => resolve(true), cancel: () => resolve(false) }),
  )

/** Without an item in it, an answer is worth as much as none. */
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
