/*
 * Changes what pallets hold: items are added, recounted or removed, and several pallets can be
 * combined into one. The first three operations share a helper that finds the pallet and passes it
 * on to be changed in place. Each operation makes its checks before its first change, so a failure
 * leaves the pallets as they were.
 */
import { aisleOperation, SERVICES } from '../back-end/aisle-operation.ts'
import { heldFrom, palletOf } from '../back-end/known.ts'
import { Failure } from '../back-end/operation.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import type { Pallet } from '../store/places.ts'

export const flags = ['@UA-MNG-PAL']

const withQuantities =
  'palletID? palletExpDate? UPCs(UPC(UPC quantity locationType relationshipType relationshipStatus)*)'

/** The operations on what pallets hold. */
export const operations = [
  change('ALAssignUPCsToPallet', withQuantities, (pallet, { palletExpDate, UPCs }, store) => {
    const joining = heldFrom(store, UPCs.UPC)
    // One item that is already on the pallet stops the whole request.
    if (joining.some(({ upc }) => heldOn(pallet, upc))) throw new Failure(-268, 'The item is there already')
    pallet.items.push(...joining)
    // A missing date keeps the old one, but an empty text replaces it.
    pallet.expirationDate = palletExpDate ?? pallet.expirationDate
  }),

  change('ALUpdatePalletUPCQuantities', withQuantities, (pallet, { palletExpDate, UPCs }, store) => {
    const counted = heldFrom(store, UPCs.UPC)
    if (!counted.every(({ upc }) => heldOn(pallet, upc))) throw new Failure(100, 'The item is not there')
    // The new quantity replaces the old one and is not added to it.
    for (const { upc, quantity } of counted) heldOn(pallet, upc)!.quantity = quantity
    pallet.expirationDate = palletExpDate ?? pallet.expirationDate
  }),

  change('ALRemoveUPCsFromPallet', 'palletID? isExpiredItem? UPCs(UPC(UPC)*)', (pallet, fields) => {
    // An unknown UPC leaves undefined in this list, which the next line looks for. The others are
    // the pallet's own objects, so the filter can compare them by identity.
    const leaving = (fields.UPCs.UPC as Fields[]).map(({ UPC }) => heldOn(pallet, UPC))
    if (leaving.includes(undefined)) throw new Failure(100, 'The item is not there')
    pallet.items = pallet.items.filter((held) => !leaving.includes(held))
    if (fields.isExpiredItem === 'true') pallet.expirationDate = ''
  }),

  aisleOperation('ALCombinePallets', {
    reply: 'anyName',
    action: SERVICES,
    request: 'sourcePalletIDList(sourcePalletID*) targetPalletID UserInfo(ProgramID UserID MenuID)',
    answer({ sourcePalletIDList: { sourcePalletID: ids }, targetPalletID }, store) {
      const target = palletOf(store, targetPalletID)
      const sources = (ids as string[]).map((id) => palletOf(store, id))
      // The target may not be a source, because the sources are removed from the store at the end.
      if (!sources.length || sources.includes(target)) throw new Failure(400, 'There is nothing to combine')
      for (const { upc, quantity, pickQuantity } of sources.flatMap(({ items }) => items)) {
        const held = heldOn(target, upc)
        // With 4 on the target and 3 on a source, the target ends with 7 and keeps its own
        // pickQuantity. The next source finds an item that an earlier one brought and adds to it.
        if (held) held.quantity += quantity
        else target.items.push({ upc, quantity, pickQuantity })
      }
      store.pallets = store.pallets.filter((pallet) => !sources.includes(pallet))
    },
  }),
]

/** An operation that changes the content of one pallet. */
function change(
  name: string,
  request: string,
  make: (pallet: Pallet, fields: Fields, store: Store) => object | void,
) {
  // The two request shapes differ only in the spelling of the user's fields, such as ProgramID and
  // programID.
  return aisleOperation(name, {
    reply: 'anyName',
    action: SERVICES,
    request: `${request} UserInfo(ProgramID UserID MenuID)`,
    gatewayRequest: `${request} UserInfo(programID userID menuID)`,
    answer: (fields, store) => make(palletOf(store, fields.palletID), fields, store),
  })
}

/**
 * Comparing as numbers ignores leading zeros, so '0012' finds '12'.
 */
const heldOn = ({ items }: Pallet, wanted: string) => items.find(({ upc }) => Number(upc) === Number(wanted))
