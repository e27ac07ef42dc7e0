/*
 * Takes a bin from the beginning of its audit to its cancellation or completion, and works out the
 * quantities to show for an item scanned on the way. The open audits in the store link the steps:
 * beginning adds one, and the other two find it by bin and start time and remove it. Completion
 * then writes the count into the bin. The item request only reads the store, so it can be repeated
 * without effect on the audit.
 */
import type { Store } from '../../store.ts'
import { findItem, roomOnShelf, type Item } from '../../store/item.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { binAt, hold } from './bin-content.ts'
import { itemOf } from './item-lookup.ts'

const audit = { account: 'inventory', service: 'FinalizeAudit' } as const
/**
 * Kept in one place because the direct and the gateway form of beginAudit both contain these
 * optional fields.
 */
const ofInventory = 'mode? isStoreInAnnualInv? locationID?'

export const operations = [
  storeOperation({
    ...audit,
    path: '/mobility/beginAudit',
    action: '/StoreSystems/StoreServices/wsdl/FinalizeAudit/1.0/beginAudit',
    request: `beginAudit(input auditBin(SGLN) mobileFlag deviceId processId ${ofInventory} eventID?)`,
    gateway: ['ORU', '/beginAudit'],
    gatewayRequest: `beginAudit(input auditBin(SGLN) mobileFlag deviceId processId ${ofInventory} eventId?)`,
    reply: 'beginAuditResponse',
    answer({ input, auditBin: { SGLN: sgln }, isStoreInAnnualInv, mode }, store) {
      // Called for its check only, ahead of the push, so that a bin it rejects gets no open audit.
      binAt(store, sgln)
      const begun = store.binAudits.find((other) => other.sgln === sgln)
      if (begun && begun.userId !== input.userId)
        throw new Failure(402, `The audit is in progress by ${begun.userId}`)
      // An audit that the same user has already begun is resumed with its old start time, which
      // end later compares exactly.
      const auditStartTime = begun?.auditStartTime ?? new Date().toISOString()
      if (!begun) store.binAudits.push({ sgln, userId: input.userId, auditStartTime, mode })
      // The warning needs all three: a store in annual inventory, a mode other than AUDIT and a
      // bin on the precount list. It does not stop the audit, which is already open.
      const isPrecounted = isStoreInAnnualInv === 'true' && mode !== 'AUDIT' && store.precounts.includes(sgln)
      return {
        auditStartTime,
        error: isPrecounted && { code: 401, description: 'The bin is precounted', success: true },
      }
    },
  }),

  storeOperation({
    ...audit,
    path: '/mobility/cancelAudit',
    action: '/StoreSystems/StoreServices/wsdl/FinalizeAudit/1.0/cancelAudit',
    request: 'cancelAudit(input auditBin(SGLN) auditStartTime precountDeletedFlag?)',
    gateway: ['ORU', '/cancelAudit'],
    reply: 'cancelAuditResponse',
    answer({ input, auditBin, auditStartTime }, store) {
      // Only a different user is turned away here. Whether an audit exists at all is left to end.
      if (store.binAudits.some(({ sgln, userId }) => sgln === auditBin.SGLN && userId !== input.userId))
        throw new Failure(402, 'The audit is somebody else’s')
      end(store, auditBin.SGLN, auditStartTime)
    },
  }),

  storeOperation({
    ...audit,
    path: '/mobility/finalizeAudit',
    request:
      'finalizeAudit(input auditStartTime bin(SGLN) itemsInBin(item(itemNbr upc primeItemNbr primeUpc) auditQty)* isStoreInAnnualInv? deleteCompletedPreCount?)',
    qualified: ['itemsInBin', 'item'],
    gateway: ['ORU', '/finalizeAudit'],
    reply: 'finalizeAuditResponse',
    /** Whatever else the books had in the bin is not there. */
    answer({ auditStartTime, bin: { SGLN }, itemsInBin }, store) {
      const bin = binAt(store, SGLN)
      // Runs through all entries before the audit is closed, so after a failure the associate can
      // correct the count and send it again with the same start time.
      const counted = (itemsInBin as Fields[]).map(({ item, auditQty }) => {
        if (!(Number(auditQty) > 0)) throw new Failure(400, `"${auditQty}" is no quantity`)
        return { item: itemOf(store, item.upc), quantity: Number(auditQty) }
      })
      // Must succeed before the bin is changed; the record it returns is the only source of the
      // mode here.
      const { mode } = end(store, SGLN, auditStartTime)
      // Items that the books have but the count lacks are set to 0 first, and then the counted
      // quantities are written. An item in both lists is only written once.
      const missing = bin.items.filter(({ upc }) => !counted.some(({ item }) => item.upc === upc))
      for (const { upc } of missing) hold(bin, itemOf(store, upc), 0)
      for (const { item, quantity } of counted) hold(bin, item, quantity)
      // PRECOUNT adds the bin to the list that beginAudit consults, while AUDIT notes the new
      // count beside the earlier one.
      if (mode === 'PRECOUNT') store.precounts.push(SGLN)
      if (mode === 'AUDIT') auditPrecount(store, SGLN, counted)
      bin.isAudited = true
      bin.capReasons = []
      // Takes the first audit of the store for the event ID; with no audits the ID is undefined.
      const [running] = store.audits
      return { status: 0, barCode: bin.barcode, eventID: running?.id, locationID: SGLN, mode }
    },
  }),

  storeOperation({
    path: '/mobility/getOruItemInfoCheckBinPick',
    account: 'inventory',
    service: 'getOruItemInfoCheckBinPick',
    request:
      'getOruItemInfoCheckBinPick(coreInput bin(SGLN) UPC currentUserInputQty pickRuleSensitivity? itemScannedIndicator)',
    gateway: ['ORU', '/getOruItemInfoCheckBinPick'],
    reply: 'getOruItemInfoCheckBinPickResponse',
    /** What the associate has counted stands; before that, what the books say, or a case. */
    answer({ bin: { SGLN }, UPC, currentUserInputQty, pickRuleSensitivity }, store) {
      const item = findItem(store.items, UPC)
      if (!item) throw new Failure(400, 'The item is not on file')
      // Leaves out the scanned bin, so that holding the item there does not count as being in
      // another bin.
      const others = store.bins.filter(({ sgln }) => sgln !== SGLN)
      const held = binAt(store, SGLN).items.find(({ upc }) => upc === item.upc)
      // Uses || so that 0 or an unreadable number falls through to the next source. With an input
      // of 0, 6 on the books and a case of 12 the result is 6; if the bin does not hold the item,
      // it is 12.
      const quantity = Number(currentUserInputQty) || held?.quantity || item.casePackQty
      // Whole units only, and not below zero: room for 3.7 becomes 3, and an overfull shelf at -2
      // becomes 0.
      const room = Math.max(0, Math.floor(roomOnShelf(item)))
      // A sensitivity of 0 or none at all switches the pick off. Otherwise room for 4 and a
      // quantity of 6 give a need of 4.
      const need = Number(pickRuleSensitivity) ? Math.min(room, quantity) : 0
      // The need steers the last fields together: 0 gives the level -1 and zeros for the rule,
      // more gives level 1 with rule 17 and version 2. The quantity to display may come from the
      // associate, but currentBinQty is what the books hold.
      return {
        itemInfo: {
          acctDeptNbr: item.acctDeptNbr,
          casePackQty: item.casePackQty,
          description: item.description,
          easInd: item.hasEASTag,
          epcInd: false,
          itemNbr: item.itemNbr,
          primeItemNbr: item.primeItemNbr,
          primeUpcNbr: item.primeUpcNbr,
          retail: item.retail,
          size: item.size,
          upc: item.upc.padStart(13, '0'),
          uom: item.uom,
        },
        itemQtyToDisplay: quantity,
        inAnotherBinInd: others.some(({ items }) => items.some(({ upc }) => upc === item.upc)),
        addedToBinInd: !held,
        binDefaultQty: item.casePackQty,
        currentBinQty: held?.quantity ?? 0,
        applicationName: item.inWhseQty > 0 ? 'SUPPLIER' : 'NONE',
        lowestSuccessfulSensitivityLevel: need ? 1 : -1,
        pickableQty: need,
        pickedByOruRule: { ruleNbr: need && 17, versionNbr: need && 2 },
      }
    },
  }),
]

/**
 * Closes an open audit and hands its record back. Bin and start time must both match, and a second
 * call for the same audit fails because the record is gone.
 */
function end(store: Store, sgln: string, auditStartTime: string) {
  const ended = store.binAudits.find(
    (other) => other.sgln === sgln && other.auditStartTime === auditStartTime,
  )
  if (!ended) throw new Failure(404, 'No such audit is under way')
  store.binAudits = store.binAudits.filter((other) => other !== ended)
  return ended
}

/** What was counted of a bin that was counted ahead of the annual inventory. */
function auditPrecount({ inventory }: Store, sgln: string, counted: { item: Item; quantity: number }[]) {
  // A bin without such a precount is passed over. Only items of the precount are updated: if it
  // lists A and B and the audit finds 3 of A and 1 of C, A gets 3, B gets 0 and C is ignored.
  const precount = inventory.precounts.find(({ location }) => location === sgln)
  for (const precounted of precount?.items ?? [])
    precounted.audited = counted.find(({ item }) => item.upc === precounted.upc)?.quantity ?? 0
}
