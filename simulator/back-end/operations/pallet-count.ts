/*
 * Runs the count of a pallet from the check of its location to its end, and creates new pallets.
 * Beginning a count stores an audit with the pallet, the user and a start time. Finalizing or
 * cancelling must send that same start time, because pallet and time together identify the audit.
 * Finalizing also replaces what the pallet holds, while cancelling only drops the audit.
 */
import type { Store } from '../../store.ts'
import type { Pallet } from '../../store/places.ts'
import { SECOND_VERSION, SERVICES } from '../aisle-operation.ts'
import { heldFrom, palletLabelled } from '../known.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'

const audit = { account: 'inventory', service: 'FinalizeAudit' } as const

export const operations = [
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
    /** A pallet that has no section yet may be counted anywhere. */
    answer({ palletId, locationId }, store) {
      const { sectionId } = palletLabelled(store, palletId, 404)
      const section = store.sections.find(({ id }) => id === sectionId)
      // The location sent is compared with the section's sgln, not its id. The check is skipped
      // when no location is sent, as the gateway's request allows.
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
      const { id } = palletLabelled(store, palletID, 404)
      // Looks up by the id from the store rather than the label as sent, so a pallet has one audit
      // however its label was written.
      const begun = store.palletAudits.find(({ pallet }) => pallet === id)
      // The user who began the audit may begin again and resume it. Anyone else is told who has
      // it.
      if (begun && begun.userId !== input.userId)
        throw new Failure(402, `The audit is in progress by ${begun.userId}`)
      // A resumed audit keeps its first start time. A fresh one would match no stored audit, and
      // finalizing with it would fail with 404.
      const auditStartTime = begun?.auditStartTime ?? new Date().toISOString()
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
    answer({ auditStartTime, palletID, palletExpDate, itemsInBin }, store) {
      const pallet = palletLabelled(store, palletID, 404)
      // Renames the counted fields to the UPC and quantity that heldFrom is given elsewhere.
      const counted = (itemsInBin as Fields[]).map(({ item, auditQty }) => ({
        UPC: item.upc,
        quantity: auditQty,
      }))
      // Comes before the audit is ended, so if heldFrom throws, the audit stays open and the count
      // can be sent again.
      const items = heldFrom(store, counted)
      // Throws when no audit matches, which keeps the pallet from being changed without one.
      end(store, pallet, auditStartTime)
      const expirationDate = palletExpDate ?? pallet.expirationDate
      // The count replaces the whole list: an item that was on the pallet but was not counted is
      // gone afterwards. Without a new date the old one stays.
      Object.assign(pallet, { items, expirationDate, isAudited: true })
    },
  }),

  storeOperation({
    ...audit,
    path: '/mobility/cancelPalletAudit',
    request: 'cancelPalletAudit(input palletID auditStartTime)',
    gateway: ['ORU', '/cancelPalletAudit'],
    answer: ({ palletID, auditStartTime }, store) =>
      end(store, palletLabelled(store, palletID, 404), auditStartTime),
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
      // Takes the highest id plus one, not the number of pallets, so gaps do no harm: ids 7 and 12
      // give 13.
      const id = String(1 + Math.max(...store.pallets.map(({ id }) => Number(id))))
      store.pallets.push({ id, createDate: new Date().toISOString(), expirationDate, items })
      // The reply pads the id to ten digits, so "13" goes out as "0000000013", while the store
      // keeps it without zeros.
      return { Pallets: { Pallet: { PalletID: id.padStart(10, '0') } } }
    },
  }),
]

function end(store: Store, { id }: Pallet, auditStartTime: string) {
  // Keeps an audit that differs in pallet or in start time, so only one that matches in both is
  // dropped.
  const others = store.palletAudits.filter(
    (audit) => audit.pallet !== id || audit.auditStartTime !== auditStartTime,
  )
  // An equal length means that nothing was dropped, so there was no such audit.
  if (others.length === store.palletAudits.length) throw new Failure(404, 'No such audit is under way')
  store.palletAudits = others
}
