import { list } from '@/back-end/adapters/base'
import { withoutZeros } from '@/back-end/aisle-operation'

/** A place with pallets to count. */
interface PalletAuditLocation {
  zone: string
  aisle: string
  section: string
  sgln: string
}

export interface PalletAuditPallet {
  /** Without leading zeros. */
  palletID: string
  /** Of the item that stands for the pallet. */
  itemDesc?: string
}

export interface Reply {
  deptPalletAuditLoc?: unknown
  PalletList?: unknown
}

/** An answer without any entry is none: the back end says by an error that there is nothing to count. */
export const PalletCountAdapter = {
  adaptALGetDeptPalletAuditLoc({ deptPalletAuditLoc }: Reply): PalletAuditLocation[] {
    const places = some(deptPalletAuditLoc).map(({ locationId, zoneName, aisleName, sectionName }) => ({
      zone: zoneName,
      aisle: aisleName,
      section: sectionName,
      sgln: locationId,
    }))
    // The later entry of a place holds. Plain numbers come first, in their order.
    return Object.values(Object.fromEntries(places.map((place) => [place.sgln, place])))
  },

  adaptALGetDeptPalletAuditSummary: ({ PalletList }: Reply): PalletAuditPallet[] =>
    some(PalletList).map(({ palletId, primeItemDesc }) => ({
      palletID: withoutZeros(palletId!),
      itemDesc: primeItemDesc,
    })),
}

function some(entries: unknown): Record<string, string>[] {
  const found = list<Record<string, string>>(entries as Record<string, string>)
  if (!found.length) throw new Error('the reply holds no entry')
  return found
}
