import { appCache } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { formatAisleFromObj } from '@/core/formats/helpers'

/** A bin that the associate has found or chosen. */
export interface BinSelection {
  /** The text on the bin's label: "007/012/003" in a store, "A12-3" in a club. */
  bin: string
  type?: string
  location?: string
  /** The number of items in the bin, or of items to pick from it. "A" means that the bin is only to be capped. */
  skuQty?: string | number
  sgln: string
  /** The number of picks in the bin. */
  nbrOfPicks?: number
  /** The barcode on the label, if the bin was found by a scan. */
  binBarcode?: string
  /** Why items are to be picked from the bin. `auditReasonDesc` tells why it is to be counted. */
  pickReasonDesc?: string
  auditReasonDesc?: string
}

/** A bin in the back end's lists. A store's bin has aisle, rack and slot; a club's has zone, aisle and section. */
export interface ListedBin {
  sgln?: string
  SGLN?: string
  aisle?: string
  rack?: string
  slot?: string
  zone?: string
  section?: string | { sectionId?: string }
  type?: string
  location?: string
  objectTypeName?: string
  relationshipTypeName?: string
  skuQty?: string | number
  /** The quantity in this bin, if the list is for one item. */
  qty?: number
  nbrOfPicks?: string | number
  pickReasonDesc?: string
  auditReasonDesc?: string
}

const IN_HAND = 'binObject'

/** The bin that the associate is working on. One screen passes it to the next. */
export const binInHand = () => appCache().get<BinSelection>(IN_HAND)
/** The current bin, unless the associate has chosen another since this screen was opened. */
export function binOn({ params: { sgln } }: { params: { sgln?: string } }) {
  const bin = binInHand()
  return bin?.sgln === sgln ? bin : undefined
}

/** Hands a bin to the next screens, which read it by `binInHand`. */
export const takeInHand = (bin: BinSelection) => appCache().add(IN_HAND, bin)
export const layDown = () => appCache().remove(IN_HAND)

/** Whether a list has this bin. A bin without a location number can't be worked, so it is never found. */
export const isListed = ({ sgln }: BinSelection, bins: readonly ListedBin[] = []) =>
  !!sgln && bins.some((listed) => binSelectionOf(listed)?.sgln === sgln)

/** Converts a bin of a list. Returns undefined if the list doesn't tell where the bin is. */
export function binSelectionOf(listed: ListedBin): BinSelection | undefined {
  const sgln = (listed.SGLN ?? listed.sgln ?? '').trim()
  const { aisle, rack, slot, skuQty, nbrOfPicks, pickReasonDesc, auditReasonDesc } = listed
  // In a club, the backroom tool lists bins with aisle, rack and slot, as in a store.
  if (appScope.isKorvoOrTallis === 'Tallis' && listed.zone) {
    const { objectTypeName: type, relationshipTypeName: location } = listed
    return { bin: formatAisleFromObj(listed), type, location, skuQty, sgln }
  }
  if (!aisle || !rack || !slot) return
  return {
    bin: binText({ aisle, rack, slot }),
    type: listed.type,
    location: listed.location,
    skuQty,
    sgln,
    nbrOfPicks: parseInt(String(nbrOfPicks)) || undefined,
    pickReasonDesc,
    auditReasonDesc,
  }
}

export const binText = ({ aisle, rack, slot }: { aisle: string; rack: string; slot: string }) =>
  [aisle, rack, slot].map((part) => part.padStart(3, '0')).join('/')

declare module '@/core/events' {
  interface FrontEvents {
    /** The associate has found a bin for the screen behind the search. */
    binSelected: [bin: BinSelection]
  }
}
