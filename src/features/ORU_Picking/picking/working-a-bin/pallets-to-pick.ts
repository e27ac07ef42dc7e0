import dayjs from 'dayjs'
import type { ListedPallet } from '@/shared/pallets/pallet-list.vue'
import type { PalletInBin } from '../../services/adapters/picking-adapter.service'

/** If several pallets hold only the same item, lists just the oldest of them, which must be picked first. */
export function palletsToPick(pallets: readonly PalletInBin[]): ListedPallet[] {
  const rows = pallets.map(({ palletID, palletCreateDate, itemsOnPallet }) => ({
    palletID,
    itemDesc: mostOf(itemsOnPallet),
    isSingle: itemsOnPallet.length === 1,
    created: dayjs(palletCreateDate).valueOf() || 0,
  }))
  const isAlone = ({ itemDesc }: ListedPallet) => rows.filter((row) => row.itemDesc === itemDesc).length === 1
  const alike = rows.filter((row) => !isAlone(row))
  const singles = alike.filter(({ isSingle }) => isSingle).sort((one, other) => one.created - other.created)
  const oldest = singles.filter(
    ({ itemDesc }, place) => singles.findIndex((row) => row.itemDesc === itemDesc) === place,
  )
  return [...alike.filter(({ isSingle }) => !isSingle), ...rows.filter(isAlone), ...oldest]
}

/** The name of the item with the largest quantity, which stands for the pallet. */
function mostOf(items: PalletInBin['itemsOnPallet']): string {
  let [itemDesc, most] = ['', 0]
  for (const { item, itemQtyOnPallet } of items) {
    const quantity = parseInt(itemQtyOnPallet)
    if (item?.description && quantity > most) [itemDesc, most] = [item.description, quantity]
  }
  return itemDesc
}
