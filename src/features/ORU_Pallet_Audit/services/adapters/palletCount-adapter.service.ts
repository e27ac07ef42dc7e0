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
    // The later entry of a place holds. Plain numbers come first, in their order.
    return Object.values(Object.fromEntries(places.map((place) => [place.sgln, place])))
  },

  /** An answer without any pallet is none: the back end says by an error that there is nothing to count. */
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
