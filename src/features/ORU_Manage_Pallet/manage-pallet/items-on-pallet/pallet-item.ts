import type { UPCLocationInfo } from '@/back-end/adapters/aisle-location'
import { list } from '@/back-end/adapters/base'
import type { ShownQuantity } from '@/core/formats/quantity'
import { text } from '@/core/text'
import { needsExpiryDate } from '@/shared/pallets/expiry-map'

export interface PalletItemRow {
  description: string
  itemNbr: string
  upc: number
  retail: string
  /** The item's places on the sales floor, such as "A12-3,B4-10". */
  sellingBins: string
  displayQuantity?: ShownQuantity
  /** What was typed as a quantity and refused. */
  refusedEntry?: string
  /** How many the pallet holds according to the store's records. Undefined for an item that is being added. */
  heldQuantity?: number
  /** The last quantity sent, if no reply came. The pallet may hold that many now. */
  sentQuantity?: number
  needsExpiry: boolean
  /** Whether the next save removes the item from the pallet. */
  delete: boolean
}

export const rowOf = (info: UPCLocationInfo, heldQuantity?: number): PalletItemRow => ({
  description: info.itemNbrDescription,
  itemNbr: info.itemNbr,
  upc: parseInt(info.upcNbr, 10),
  retail: Number(info.sellPrice).toFixed(2),
  sellingBins: getSalesLoc(info),
  displayQuantity: heldQuantity ?? 1,
  heldQuantity,
  needsExpiry: needsExpiryDate(parseInt(info.itemCategory, 10)),
  delete: false,
})

/** An item that is on the pallet but not on file in the store. */
export const unknownRow = (upc: number, heldQuantity: number): PalletItemRow => ({
  description: text('itemNotFound'),
  itemNbr: '',
  upc,
  retail: '',
  sellingBins: 'NA',
  displayQuantity: heldQuantity,
  heldQuantity,
  needsExpiry: false,
  delete: false,
})

export const isKnown = ({ itemNbr }: PalletItemRow) => !!itemNbr

/** The item's places on the sales floor, such as "A12-3,B4-10". */
const getSalesLoc = ({ LocationList }: Pick<UPCLocationInfo, 'LocationList'>) =>
  LocationList
    ? list<{ zoneName: string; aisleName: string; sectionName: string }>(LocationList)
        .map(({ zoneName, aisleName, sectionName }) =>
          zoneName === 'ZoneName not found' ? 'NA' : `${zoneName}${aisleName}-${sectionName}`,
        )
        .join()
    : 'NA'
