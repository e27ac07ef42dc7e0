/*
 * Simulates the back-end services for backroom work: what to pick from the bins, which bins to
 * audit, and what to do with an item just scanned or delivered. The two summaries choose
 * departments with `wantedOf` and filter bin items with `isFrom`, one grouping by department and
 * the other by bin. The item operations look the item up and weigh its quantity against the room
 * on the shelf. Only `stockNewFreight` changes the store; the others calculate their replies
 * afresh from it.
 */
import { DEPARTMENTS, isFrom, isToCap, isToPick, namesOf, wantedOf } from '../back-end/backroom.ts'
import { binAt, itemOf } from '../back-end/known.ts'
import { Failure, storeOperation } from '../back-end/operation.ts'
import { findItem, roomOnShelf } from '../store/item.ts'

export const flags = ['@UA-BR-TOOL']

/** The fresh departments: dairy, produce, meat, frozen and bakery. */
const FRESH = ['1', '3', '4', '5', '8', '94']

export const operations = [
  storeOperation({
    path: '/mobility/deptAuditPickSummary',
    account: 'inventory',
    service: 'DeptAuditPickSummary',
    action: '/StoreSystems/StoreServices/wsdl/DeptAuditPickSummary//1.0/soap11/DeptAuditPickSummary',
    request: `deptAuditPickSummary(input ${DEPARTMENTS})`,
    gateway: ['ORU', '/deptAuditPickSummary'],
    reply: 'deptAuditPickSummaryResponse',
    answer(wanted, store) {
      const { bins } = store
      const binList = wantedOf(wanted, store).map((deptNbr) => {
        // Makes a filter for this one department, so a bin with items from two departments can
        // count for both.
        const isMeant = isFrom(store, [deptNbr])
        // Items are counted singly, but a bin counts once, however many of its items belong to the
        // department. A zero becomes undefined, so a department with picks alone has no audit
        // count.
        return {
          dept: { deptNbr },
          skuQty: bins.flatMap(({ items }) => items.filter(isToPick).filter(isMeant)).length || undefined,
          binAuditCount: bins.filter((bin) => isToCap(bin) && bin.items.some(isMeant)).length || undefined,
        }
      })
      // Departments with neither picks nor audits are left out.
      return { binList: binList.filter(({ skuQty, binAuditCount }) => skuQty || binAuditCount) }
    },
  }),

  storeOperation({
    path: '/mobility/deptPickAuditBinSummary',
    account: 'inventory',
    service: 'DeptPickAuditBinSummary',
    action: '/StoreSystems/StoreServices/datatypes/DeptPickAuditBinSummary/1.0/',
    request: `deptPickAuditBinSummary(input ${DEPARTMENTS})`,
    gateway: ['ORU', '/deptPickAuditBinSummary'],
    reply: 'deptPickAuditBinSummaryResponse',
    answer(wanted, store) {
      // One filter covers all the wanted departments together, unlike the summary by department.
      const isMeant = isFrom(store, wantedOf(wanted, store))
      const bins = store.bins
        .filter(({ items }) => items.some(isMeant))
        .map((bin) => ({
          bin: { ...namesOf(bin), binBarCode: bin.barcode },
          skuQty: bin.items.filter(isToPick).filter(isMeant).length,
          binAuditReasonDetails: bin.capReasons?.map((auditCode) => ({ auditCode })),
        }))
      // A bin stays if it has something to pick or a reason for an audit. One with no picks but
      // one reason is listed with a `skuQty` of 0; an empty list of reasons does not keep it.
      return {
        deptBinPickSummary: bins.filter((bin) => bin.skuQty || bin.binAuditReasonDetails?.length),
      }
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
    /** The bin's quantity is the one that the associate counted, else that of the books, else one case. */
    answer({ bin: { SGLN }, UPC, currentUserInputQty, pickRuleSensitivity }, store) {
      const item = findItem(store.items, UPC)
      if (!item) throw new Failure(400, 'The item is not on file')
      const others = store.bins.filter(({ sgln }) => sgln !== SGLN)
      // Compares with the UPC on file, not with the code as it was scanned, which may be written
      // differently.
      const held = binAt(store, SGLN).items.find(({ upc }) => upc === item.upc)
      const quantity = Number(currentUserInputQty) || held?.quantity || item.casePackQty
      // Whole units only, and never below zero: room for 4.7 counts as 4, and an overfilled shelf
      // with -3 as 0.
      const room = Math.max(0, Math.floor(roomOnShelf(item)))
      // Picks no more than fits or than the bin has: room 4 and quantity 12 give 4. A sensitivity
      // of 0, or none at all, switches picking off.
      const need = Number(pickRuleSensitivity) ? Math.min(room, quantity) : 0
      // `need` decides the pick fields together: at 0 the level is -1 and no rule is named.
      // `addedToBinInd` is true when the bin did not hold the item before.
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
        applicationName: item.inWhseQty > 0 ? 'SUPPLIER' : undefined,
        lowestSuccessfulSensitivityLevel: need ? 1 : -1,
        pickableQty: need,
        pickedByOruRule: need ? { ruleNbr: 17, versionNbr: 2 } : undefined,
      }
    },
  }),

  storeOperation({
    path: '/mobility/processNewFreight',
    account: 'inventory',
    service: 'processNewFreight',
    request: 'processNewFreight(coreInput transactionID barCode applicationName)',
    gateway: ['ORU', '/processNewFreight'],
    reply: 'processNewFreightResponse',
    /** `returnQty` is the quantity that fits on the shelf and is to be stocked at once. */
    answer({ barCode }, store) {
      const item = findItem(store.items, barCode)
      // The app takes the UPC for the head office from this description.
      if (!item) throw new Failure(404, barCode)
      // Checked after the lookup, as the department comes from the item. Numbers are compared as
      // text, so they must be written as in `FRESH`.
      if (!FRESH.includes(item.acctDeptNbr)) throw new Failure(405, 'The item is not fresh')
      // With room for 5 the reply says `STOCK` and 5; with no room it says `BIN` and 0. Nothing is
      // booked here: the app reports what it stocked through `stockNewFreight`.
      const returnQty = Math.max(0, Math.floor(roomOnShelf(item)))
      return {
        binList: store.bins
          .filter(({ items }) => items.some(({ upc }) => upc === item.upc))
          .map(({ aisle, rack, slot }) => ({ aisle, rack, slot })),
        itemInfo: {
          acctDeptNbr: item.acctDeptNbr,
          casePackQty: item.casePackQty,
          itemDescription: item.description,
          itemNbr: item.itemNbr,
          retailPrice: { amount: { value: item.retail } },
          unitOfMeasure: item.uom,
          upc: item.upc.padStart(13, '0'),
        },
        evaluationResult: returnQty > 0,
        returnQty,
        message: returnQty > 0 ? 'STOCK' : 'BIN',
      }
    },
  }),

  storeOperation({
    path: '/mobility/stockNewFreight',
    account: 'inventory',
    service: 'stockNewFreight',
    request: 'stockNewFreight(coreInput item(itemNbr upcNbr) stockQty transactionID)',
    gateway: ['ORU', '/stockNewFreight'],
    answer({ item: { upcNbr }, stockQty }, store) {
      // Written as a negation so that text which is no number fails too: NaN > 0 is false, whereas
      // a test for `<= 0` would let it pass.
      if (!(Number(stockQty) > 0)) throw new Failure(400, `"${stockQty}" is no quantity`)
      // The conversion matters because the request carries text: 10 plus `4` would otherwise
      // become `104` instead of 14.
      itemOf(store, upcNbr).onHandQty += Number(stockQty)
    },
  }),
]
