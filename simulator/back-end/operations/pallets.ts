/*
 * Reads and changes what pallets hold, merges and creates them, and runs counts of them. Requests
 * pass through a few helpers at the end: one finds the pallet, one turns the listed UPCs into
 * checked entries, and one finds an entry on a pallet. These throw a Failure on a bad request, and
 * the answers call them before they write, so a rejected request changes nothing. A count lives in
 * the store's audits from its beginning until it is finalized or cancelled, and is matched by
 * pallet and start time.
 */
import type { Store } from '../../store.ts'
import { findItem } from '../../store/item.ts'
import type { Held, Pallet } from '../../store/places.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { aisleOperation, SECOND_VERSION, SERVICES } from './aisle-operation.ts'

const withQuantities =
  'palletID? palletExpDate? UPCs(UPC(UPC quantity locationType relationshipType relationshipStatus)*)'

const audit = { account: 'inventory', service: 'FinalizeAudit' } as const

/** What pallets hold, and counts of it. */
export const operations = [
  aisleOperation('ALGetPalletUPCs', {
    action: SERVICES,
    request: 'palletID?',
    beside: 'UserInfo(ProgramID UserID MenuID)',
    gatewayBeside: 'UserInfo(programID userID menuID)',
    answer({ palletID }, store) {
      const { items, createDate: palletCreateDate, expirationDate } = palletOf(store, palletID)
      const UPC = items.map(({ upc, quantity }) => ({ UPC: upc, quantity }))
      // An empty expiration date becomes undefined rather than being sent as an empty value.
      return { UPCs: { UPC }, palletCreateDate, palletExpDate: expirationDate || undefined }
    },
  }),

  change('ALAssignUPCsToPallet', withQuantities, (pallet, { palletExpDate, UPCs }, store) => {
    const joining = heldFrom(store, UPCs.UPC)
    // One item that is already on the pallet rejects the whole request, including the items that
    // are new. Changing the quantity of a held item is left to ALUpdatePalletUPCQuantities.
    if (joining.some(({ upc }) => heldOn(pallet, upc))) throw new Failure(-268, 'The item is there already')
    pallet.items.push(...joining)
    pallet.expirationDate = palletExpDate ?? pallet.expirationDate
  }),

  change('ALUpdatePalletUPCQuantities', withQuantities, (pallet, { palletExpDate, UPCs }, store) => {
    const counted = heldFrom(store, UPCs.UPC)
    // All items are checked before the first quantity is written, so no update is left half done.
    // It also guarantees the match that the `!` in the loop relies on.
    if (!counted.every(({ upc }) => heldOn(pallet, upc))) throw new Failure(100, 'The item is not there')
    // Overwrites the quantity in the pallet's own entry: 8 held and 3 sent leaves 3.
    for (const { upc, quantity } of counted) heldOn(pallet, upc)!.quantity = quantity
    pallet.expirationDate = palletExpDate ?? pallet.expirationDate
  }),

  change('ALRemoveUPCsFromPallet', 'palletID? isExpiredItem? UPCs(UPC(UPC)*)', (pallet, fields) => {
    // Collects the pallet's own entries, not UPCs, so the filter below can compare by identity. A
    // UPC that is not on the pallet leaves an undefined in the list, which the next line looks
    // for.
    const leaving = (fields.UPCs.UPC as Fields[]).map(({ UPC }) => heldOn(pallet, UPC))
    if (leaving.includes(undefined)) throw new Failure(100, 'The item is not there')
    pallet.items = pallet.items.filter((held) => !leaving.includes(held))
    // The flag arrives as text. The date belongs to the pallet as a whole, so it is cleared even
    // when other items remain.
    if (fields.isExpiredItem === 'true') pallet.expirationDate = ''
  }),

  aisleOperation('ALCombinePallets', {
    action: SERVICES,
    request: 'sourcePalletIDList(sourcePalletID*) targetPalletID UserInfo(ProgramID UserID MenuID)',
    answer({ sourcePalletIDList: { sourcePalletID: ids }, targetPalletID }, store) {
      const target = palletOf(store, targetPalletID)
      // Looks up every source before anything is merged, so one unknown id stops the request with
      // the target untouched.
      const sources = (ids as string[]).map((id) => palletOf(store, id))
      // A target among its own sources would be added to itself and then removed with them at the
      // end.
      if (!sources.length || sources.includes(target)) throw new Failure(400, 'There is nothing to combine')
      // Adds up quantities of the same item: 4 on the target and 6 on a source make 10. An item
      // new to the target gets an entry of its own, which a further source with that item then
      // adds to.
      for (const { upc, quantity, pickQuantity } of sources.flatMap(({ items }) => items)) {
        const held = heldOn(target, upc)
        if (held) held.quantity += quantity
        else target.items.push({ upc, quantity, pickQuantity })
      }
      // The emptied sources go last, once their items have been read. Reassigning the list means
      // that an array taken from the store earlier still shows them.
      store.pallets = store.pallets.filter((pallet) => !sources.includes(pallet))
    },
  }),

  storeOperation({
    path: '/backroom/ALCreateAssignPallets',
    account: 'backroom',
    namespace: SERVICES,
    action: `${SERVICES}/ALCreateAssignPallets/1.0/`,
    request:
      'ALCreateAssignPallets(numberOfPallets palletExpDate? UPCs(UPC(UPC quantity)*) UserInfo(ProgramID UserID MenuID))',
    qualified: 'all',
    headers: SECOND_VERSION,
    gateway: ['ORU', '/ALCreateAssignPallets'],
    reply: 'ALCreateAssignPalletsResponse',
    answer({ palletExpDate: expirationDate = '', UPCs }, store) {
      const items = heldFrom(store, UPCs.UPC)
      if (!items.length) throw new Failure(400, 'A pallet holds something')
      // Ids are kept as text, so they are converted to find the highest: as numbers 12 is above 9,
      // while as text "9" would come last.
      const id = String(1 + Math.max(...store.pallets.map(({ id }) => Number(id))))
      store.pallets.push({ id, createDate: new Date().toISOString(), expirationDate, items })
      // The padded form is what a label carries. The counts below turn it back into the stored id
      // through `labelled`.
      return { Pallets: { Pallet: { PalletID: id.padStart(10, '0') } } }
    },
  }),

  storeOperation({
    path: '/backroom/ALValidPalToBeAudited',
    account: 'backroom',
    service: 'ALValidPalToBeAudited',
    action: '/StoreSystems/StoreServices/datatypes/ALValidPalToBeAudited/1.0/',
    request: 'ALValidPalToBeAudited(input palletId locationId deptNbr)',
    qualified: ['input/userId', 'input/languageCode'],
    gateway: ['ORU', '/ALValidPalToBeAudited'],
    gatewayRequest: 'ALValidPalToBeAudited(input palletId locationId? deptNbr*)',
    reply: 'ALValidPalToBeAuditedResponse',
    /** A new pallet may be counted anywhere. */
    answer({ palletId, locationId }, store) {
      const { sectionId } = labelled(store, palletId)
      const section = store.sections.find(({ id }) => id === sectionId)
      // Three things must hold to reject the pallet: a location was sent, the pallet's section is
      // found, and the section's sgln differs.
      if (locationId && section && section.sgln !== locationId)
        throw new Failure(409, 'The pallet belongs to another location')
    },
  }),

  storeOperation({
    ...audit,
    path: '/mobility/beginPalletAudit',
    request: 'beginPalletAudit(input palletID mobileFlag deviceId processId)',
    gateway: ['ORU', '/beginPalletAudit'],
    reply: 'beginAuditResponse',
    answer({ input, palletID }, store) {
      const { id } = labelled(store, palletID)
      const begun = store.palletAudits.find(({ pallet }) => pallet === id)
      // An audit blocks other users only. The same user passes and gets the running audit back.
      if (begun && begun.userId !== input.userId)
        throw new Failure(402, `The audit is in progress by ${begun.userId}`)
      const auditStartTime = begun?.auditStartTime ?? new Date().toISOString()
      // Stored only when none is running, so beginning twice leaves a single audit for `end` to
      // find.
      if (!begun) store.palletAudits.push({ pallet: id, userId: input.userId, auditStartTime })
      return { auditStartTime }
    },
  }),

  storeOperation({
    ...audit,
    path: '/mobility/finalizePalletAudit',
    action: '/StoreSystems/StoreServices/datatypes/FinalizeAudit/1.0/',
    request:
      'finalizePalletAudit(input auditStartTime palletID palletExpDate? itemsInBin(item(itemNbr upc primeItemNbr primeUpc) auditQty)*)',
    qualified: ['itemsInBin', 'item'],
    gateway: ['ORU', '/finalizePalletAudit'],
    reply: 'finalizePalletAuditResponse',
    answer({ auditStartTime, palletID, palletExpDate, itemsInBin }, store) {
      const pallet = labelled(store, palletID)
      const counted = (itemsInBin as Fields[]).map(({ item, auditQty }) => ({
        UPC: item.upc,
        quantity: auditQty,
      }))
      // A bad UPC or quantity throws here, while the audit is still open and the pallet unchanged.
      const items = heldFrom(store, counted)
      end(store, pallet, auditStartTime)
      const expirationDate = palletExpDate ?? pallet.expirationDate
      // Replaces the held items with fresh entries, so their pickQuantity starts again at 0.
      Object.assign(pallet, { items, expirationDate, isCounted: true })
    },
  }),

  storeOperation({
    ...audit,
    path: '/mobility/cancelPalletAudit',
    request: 'cancelPalletAudit(input palletID auditStartTime)',
    gateway: ['ORU', '/cancelPalletAudit'],
    reply: 'cancelPalletAuditResponse',
    // Drops the audit and leaves the pallet's items and date alone.
    answer: ({ palletID, auditStartTime }, store) => end(store, labelled(store, palletID), auditStartTime),
  }),
]

/** An operation that changes what one pallet holds. */
function change(
  name: string,
  request: string,
  make: (pallet: Pallet, fields: Fields, store: Store) => object | void,
) {
  // The pallet is found before `make` runs, so an unknown id fails with 100 and `make` can count
  // on a real pallet. The two request shapes differ only in the capitals of the user fields.
  return aisleOperation(name, {
    action: SERVICES,
    request: `${request} UserInfo(ProgramID UserID MenuID)`,
    gatewayRequest: `${request} UserInfo(programID userID menuID)`,
    answer: (fields, store) => make(palletOf(store, fields.palletID), fields, store),
  })
}

/** Counts take the number as its label has it. */
const labelled = (store: Store, label: string) => palletOf(store, String(Number(label)), 404)

/**
 * The id must match as text, so "0000000013" does not find "13" unless `labelled` has stripped the
 * zeros first. The default code suits the aisle operations, while counts ask for 404. The result
 * is the store's own object, so changes to it last.
 */
function palletOf(store: Store, id: string, code = 100) {
  const pallet = store.pallets.find((pallet) => pallet.id === id)
  if (!pallet) throw new Failure(code, 'There is no such pallet')
  return pallet
}

/**
 * Matches by number, so leading zeros do not matter. It returns the entry itself, which callers
 * change in place.
 */
const heldOn = ({ items }: Pallet, wanted: string) => items.find(({ upc }) => Number(upc) === Number(wanted))

/**
 * Builds new entries and touches no pallet, so callers can run it as a check before they write.
 * The first bad entry throws and discards the whole list.
 */
const heldFrom = ({ items }: Store, upcs: Fields[]): Held[] =>
  upcs.map(({ UPC, quantity }) => {
    const item = findItem(items, UPC)
    if (!item) throw new Failure(100, 'There is no such item')
    // Takes whole numbers from 1 upwards: "12" passes, while "0", "07", "1.5" and "-3" are
    // rejected.
    if (!/^[1-9]\d*$/.test(quantity)) throw new Failure(400, `"${quantity}" is no quantity`)
    // Keeps the UPC as the item on file has it, not as it was sent.
    return { upc: item.upc, quantity: Number(quantity), pickQuantity: 0 }
  })

function end(store: Store, { id }: Pallet, auditStartTime: string) {
  // The start time must be the very text that beginning the audit returned. The same moment
  // written differently matches nothing.
  const others = store.palletAudits.filter(
    (audit) => audit.pallet !== id || audit.auditStartTime !== auditStartTime,
  )
  // Thrown before the list is replaced, so finalizing or cancelling a second time fails with 404
  // and changes nothing.
  if (others.length === store.palletAudits.length) throw new Failure(404, 'No such audit is under way')
  store.palletAudits = others
}
