import type { UPCLocationInfo } from '@/back-end/adapters/aisle-location'
import { list } from '@/back-end/adapters/base'
import { appCache } from '@/core/app-cache'
import type { ShownQuantity } from '@/core/formats/quantity'
import { text } from '@/core/text'

export interface PalletItemRow {
  description: string
  itemNbr: string
  upc: number
  retail: string
  /** Its places on the sales floor. */
  sellingBins: string
  displayQuantity?: ShownQuantity
  /** What was typed in its place and not taken. */
  refusedEntry?: string
  /** How many the pallet holds as far as the store knows; nothing for an item that joins it on this screen. */
  heldQuantity?: number
  /** What was sent last, if no answer came: the pallet may hold so many by now. */
  sentQuantity?: number
  needsExpiry: boolean
  /** It leaves the pallet with the next save. */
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
  needsExpiry: isItemNeedsExpDate(parseInt(info.itemCategory, 10)),
  delete: false,
})

/** An item of the pallet of which the store knows no more than that. */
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

/** As in "A12-3,B4-10". */
const getSalesLoc = ({ LocationList }: Pick<UPCLocationInfo, 'LocationList'>) =>
  LocationList
    ? list<{ zoneName: string; aisleName: string; sectionName: string }>(LocationList)
        .map(({ zoneName, aisleName, sectionName }) =>
          zoneName === 'ZoneName not found' ? 'NA' : `${zoneName}${aisleName}-${sectionName}`,
        )
        .join()
    : 'NA'

const isItemNeedsExpDate = (category: number) =>
  !!appCache().get<Record<string, true>>('expiryMap')?.[category]
