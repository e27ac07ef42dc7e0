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
  /** The pallet's number, without leading zeros. */
  palletID: string
  /** The name of the pallet's main item. */
  itemDesc?: string
}

export interface Reply {
  deptPalletAuditLoc?: unknown
  PalletList?: unknown
}

export const PalletCountAdapter = {
  adaptALGetDeptPalletAuditLoc({ deptPalletAuditLoc }: Reply): PalletAuditLocation[] {
    const places = list(deptPalletAuditLoc as Entry[]).map(
      ({ locationId, zoneName, aisleName, sectionName }) => ({
        zone: zoneName,
        aisle: aisleName,
        section: sectionName,
        sgln: locationId,
      }),
    )
    // If a place is listed twice, the later entry is kept. Places with plain numbers come first, in numerical order.
    return Object.values(Object.fromEntries(places.map((place) => [place.sgln, place])))
  },

  /** Throws if the list is empty: without pallets to count, the back end reports an error instead. */
  adaptALGetDeptPalletAuditSummary: ({ PalletList }: Reply): PalletAuditPallet[] =>
    some(PalletList).map(({ palletId, primeItemDesc }) => ({
      palletID: withoutZeros(palletId!),
      itemDesc: primeItemDesc,
    })),
}

type Entry = Record<string, string>

function some(entries: unknown): Entry[] {
  const found = list(entries as Entry[])
  if (!found.length) throw new Error('the reply holds no entry')
  return found
}
