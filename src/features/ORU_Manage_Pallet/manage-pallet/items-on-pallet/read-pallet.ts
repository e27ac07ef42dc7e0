/*
 * Turns a pallet's ID, or details already at hand, into those details plus one row for each item
 * line. Descriptions and prices come from a second request, whose reply is matched to the lines by
 * UPC.
 */
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { user } from '@/core/user'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import type { PalletDetails } from '@/shared/pallets/pallet-steps'
import { rowOf, unknownRow } from './pallet-item'

/** Loads a pallet with its items. If it doesn't exist, shows a message and resolves to nothing. */
export async function readPallet(palletId: string, known?: PalletDetails | null) {
  const details = known ?? (await $commonAisleServices.findPallet(palletId))
  return details && { details, rows: await readRows(details) }
}

async function readRows({ itemData: UPCList }: PalletDetails) {
  if (!UPCList.length) return []
  const infos = await AisleLocationServicesPublic.ALGetUPCAndLocationInfo({ user: user.getUser(), UPCList })
  return UPCList.map(({ UPC, quantity }) => {
    const upc = parseInt(UPC, 10)
    // Both sides are compared as numbers, so "01234" matches "1234" despite the leading zero.
    const info = infos.find(({ upcNbr }) => parseInt(upcNbr, 10) === upc)
    const held = parseInt(quantity, 10)
    return info ? rowOf(info, held) : unknownRow(upc, held)
  })
}
