import { appScope } from '@/ORU_Mobile/core/app-scope'

/** The bin in hand, as screens pass it on in the cache entry "binObject". */
export interface BinSelection {
  /** As its label reads: "007/012/003" in a store, "A12-3" in a club. */
  bin: string
  type?: string
  location?: string
  /** How many items it holds; "A" stands for all. */
  skuQty?: string | number
  sgln: string
}

/** A bin as the back end's lists have it: a store's by aisle, rack and slot, a club's by zone, aisle and section. */
export interface ListedBin {
  sgln?: string
  SGLN?: string
  aisle?: string
  rack?: string
  slot?: string
  zone?: string
  section?: string
  type?: string
  location?: string
  objectTypeName?: string
  relationshipTypeName?: string
  skuQty?: string | number
}

/** Nothing for a bin whose place in the store is not known. */
export function binSelectionOf(listed: ListedBin): BinSelection | undefined {
  const sgln = (listed.SGLN ?? listed.sgln ?? '').trim()
  const { aisle, rack, slot, zone, section, skuQty } = listed
  if (appScope.isKorvoOrTallis === 'Tallis') {
    const { objectTypeName: type, relationshipTypeName: location } = listed
    return { bin: `${zone}${aisle}-${section}`, type, location, skuQty, sgln }
  }
  if (!aisle || !rack || !slot) return
  const bin = [aisle, rack, slot].map((part) => part.padStart(3, '0')).join('/')
  return { bin, type: listed.type, location: listed.location, skuQty, sgln }
}
