import { appCache } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { formatAisleFromObj } from '@/core/formats/helpers'

/** A bin that was found or chosen. */
export interface BinSelection {
  /** As its label reads: "007/012/003" in a store, "A12-3" in a club. */
  bin: string
  type?: string
  location?: string
  /** How many items it holds, or are to be picked from it; "A" when it is only to be capped. */
  skuQty?: string | number
  sgln: string
  /** How many picks wait in it. */
  nbrOfPicks?: number
  /** On the label by which it was found. */
  binBarcode?: string
  /** Why it is to be picked from, and why it is to be counted. */
  pickReasonDesc?: string
  auditReasonDesc?: string
}

/** A bin as the back end's lists have it: a store's by aisle, rack and slot, a club's by zone, aisle and section. */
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
  /** Of the item whose bins are listed. */
  qty?: number
  nbrOfPicks?: string | number
  pickReasonDesc?: string
  auditReasonDesc?: string
}

const IN_HAND = 'binObject'

/** The bin that the associate works, as one screen hands it to the next. */
export const binInHand = () => appCache().get<BinSelection>(IN_HAND)
/** That of a screen, to which the associate may come back after they have taken another one. */
export function binOn({ params: { sgln } }: { params: { sgln?: string } }) {
  const bin = binInHand()
  return bin?.sgln === sgln ? bin : undefined
}
export const takeInHand = (bin: BinSelection) => appCache().add(IN_HAND, bin)
export const layDown = () => appCache().remove(IN_HAND)

/** A bin without a location number is none that could be worked. */
export const isListed = ({ sgln }: BinSelection, bins: readonly ListedBin[] = []) =>
  !!sgln && bins.some((listed) => binSelectionOf(listed)?.sgln === sgln)

/** Nothing for a bin whose place in the store is not known. */
export function binSelectionOf(listed: ListedBin): BinSelection | undefined {
  const sgln = (listed.SGLN ?? listed.sgln ?? '').trim()
  const { aisle, rack, slot, skuQty, nbrOfPicks, pickReasonDesc, auditReasonDesc } = listed
  // A club's backroom tool lists bins like a store's.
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
    /** A bin that was found for the screen behind the search. */
    binSelected: [bin: BinSelection]
  }
}
