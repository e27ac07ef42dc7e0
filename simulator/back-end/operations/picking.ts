/*
 * Answers the requests around picks: goods an associate brings from a backroom bin or pallet to
 * refill the shelf. addPick opens a pick by raising the item's pending quantity and marking a bin
 * entry that holds it. The bin listing reads that mark, and the operations for working or
 * finalizing a pick bring it down again. They all end in take, which keeps the bin entry, the
 * item's backroom quantity and its pending quantity in step, so a new way of picking should go
 * through it too.
 */
import type { Store } from '../../store.ts'
import { roomOnShelf, type Item } from '../../store/item.ts'
import { hold, type Bin, type Held } from '../../store/places.ts'
import { binAt, itemOf } from '../known.ts'
import { Failure, storeOperation } from '../operation.ts'

/**
 * Two operations below spread these fields, since they share a path and a service. They differ in
 * their request: one names a pallet and carries toldBy, the other names a bin and an item.
 */
const workUserPick = {
  path: '/mobility/workUserPick',
  account: 'inventory',
  service: 'workUserPick',
  reply: 'workUserPickResponse',
} as const

export const operations = [
  storeOperation({
    path: '/mobility/getOruItemInfoForUpc',
    account: 'inventory',
    service: 'GetBinItemInformation',
    action: '/StoreSystems/StoreServices/wsdl/GetBinItemInformation/1.0/getOruItemInfoForUpc',
    request: 'getOruItemInfoForUpcRequest(coreInput upc)',
    gateway: ['ORU', '/getOruItemInfoForUpc'],
    reply: 'getOruItemInfoForUpcResponse',
    // The sales floor quantity is not stored but derived: 10 on hand with 4 in the backroom gives
    // 6 on the floor. The UPC is filled with zeros on the left to 13 characters, and a longer one
    // stays as it is.
    answer({ upc }, store) {
      const item = itemOf(store, upc)
      return {
        oruItemInfo: {
          upc: item.upc.padStart(13, '0'),
          itemNbr: item.itemNbr,
          primeItemNbr: item.primeItemNbr,
          primeUpcNbr: item.primeUpcNbr,
          description: item.description,
          acctDeptNbr: item.acctDeptNbr,
          retail: item.retail.toFixed(2),
          casePackQty: item.casePackQty,
          size: item.size,
          color: item.color,
        },
        OnHandQty: quantity(item.onHandQty),
        backRoomQty: quantity(item.backroomQty),
        salesFloorQty: quantity(item.onHandQty - item.backroomQty),
        shelfCapQty: quantity(item.shelfCapacityQty),
      }
    },
  }),

  storeOperation({
    path: '/mobility/oruMightPick',
    account: 'inventory',
    service: 'OruMightPick',
    request:
      'oruMightPick(input item(itemNbr? upc? primeItemNbr? primeUpc?) pickRuleSensitivity totalItemQty applicationName? bin(SGLN)?)',
    gateway: ['ORU', '/oruMightPick'],
    reply: 'oruMightPickResponse',
    /** The pick is worth it if the backroom has `totalItemQty` pieces and the shelf has room for them. */
    answer({ item: { itemNbr, upc }, totalItemQty }, store) {
      // The item number wins if both are given, and the UPC counts only when there is no item
      // number.
      const item = itemOf(store, itemNbr ?? upc)
      // The smaller of the two limits decides. With 12 pieces in the backroom and room for 5, a
      // request for 6 fails because 5 is less than 6, and pickNeed is then 0 rather than 5.
      const fits = Math.min(item.backroomQty, roomOnShelf(item)) >= Number(totalItemQty)
      return fits ? { pickNeed: totalItemQty, lowestSuccessfulSensitivity: 1 } : { pickNeed: 0 }
    },
  }),

  storeOperation({
    path: '/storemgmttools/createPick',
    account: 'storeManagement',
    namespace: '/DemandChain/StoreOperations/datatypes/MaintainPick/1.0/',
    action: '/DemandChain/StoreOperations/wsdl/MaintainPick/1.0//soap11/MaintainPick/createPick',
    request:
      'createPickRequest(pick(item(number) quantity(amount) user(credentials(userID) usertype(type))))',
    qualified: 'all',
    gateway: ['ORU', '/createPick'],
    // The amount is turned into a number here because addPick adds it with +=, which would join
    // text instead of summing it.
    answer: ({ pick }, store) =>
      addPick(store, itemOf(store, pick.item.number), Number(pick.quantity.amount)),
  }),

  storeOperation({
    ...workUserPick,
    toldBy: 'palletID',
    request: 'workUserPick(coreInput palletID)',
    // workPallet returns nothing, so success has no content of its own and every problem arrives
    // as a Failure.
    answer: ({ palletID }, store) => workPallet(store, palletID),
  }),

  storeOperation({
    ...workUserPick,
    request:
      'workUserPick(coreInput bin(SGLN) UPC currentUserInputQty pickQty pickableQtyFromBin pickedByOruRule(ruleNbr? versionNbr?))',
    gateway: ['ORU', '/workUserPick'],
    /** If the associate is counting the bin, their count replaces the quantity in the books before the pick. */
    answer({ coreInput, bin: { SGLN }, UPC, currentUserInputQty, pickQty }, store) {
      const bin = binAt(store, SGLN)
      const item = itemOf(store, UPC)
      // The count is used only if this very user has an audit open on this very bin. An audit by a
      // colleague, or on another bin, leaves the books as they are.
      const isCounting = store.binAudits.some(
        ({ sgln, userId }) => sgln === SGLN && userId === coreInput.userId,
      )
      // This has to come before the pick, so that take starts from the counted quantity. If the
      // books say 10, the count is 8 and 3 are picked, 5 remain to be displayed.
      if (isCounting) hold(bin, item, Number(currentUserInputQty))
      const held = heldIn(bin, item.upc)
      take(store, held, Number(pickQty))
      return { itemQtyToDisplay: Math.max(0, held.quantity) }
    },
  }),

  storeOperation({
    path: '/mobility/getBinItemInformation',
    account: 'inventory',
    service: 'GetBinItemInformation',
    request: 'getBinItemInformationRequest(input bin(SGLN) allDept deptList*)',
    gateway: ['ORU', '/getBinItemInformation'],
    reply: 'getBinItemInformationResponse',
    answer({ bin, allDept, deptList }, store) {
      // The list holds open picks, not the whole content of the bin, so entries without a pick
      // quantity drop out first.
      const toPick = binAt(store, bin.SGLN).items.filter(({ pickQuantity }) => pickQuantity > 0)
      // Each entry is copied when its item is joined to it, which keeps the item out of the
      // store's own record. The department filter is skipped only if allDept is the text 'true'.
      // Both split quantities count pieces: 14 to pick with 6 in a case gives casePickQty 12 and
      // eachPickQty 2.
      const itemsInBin = toPick
        .map((held) => ({ ...held, item: itemOf(store, held.upc) }))
        .filter(({ item }) => allDept === 'true' || deptList.includes(item.acctDeptNbr))
        .map(({ item, pickQuantity }) => ({
          item: {
            itemNbr: item.itemNbr,
            upc: item.upc,
            primeItemNbr: item.primeItemNbr,
            primeUpcNbr: item.primeUpcNbr,
            description: item.description,
            acctDeptNbr: item.acctDeptNbr,
            retail: item.retail,
            size: item.size,
            color: item.color,
            uom: item.uom,
            easInd: item.hasEASTag,
            epcInd: false,
          },
          casePackQty: item.casePackQty,
          binPickQty: pickQuantity,
          eachPickQty: pickQuantity % item.casePackQty,
          casePickQty: pickQuantity - (pickQuantity % item.casePackQty),
        }))
      // If nothing is left to pick, the reply carries an empty list and is not a failure.
      return { currentBin: { itemsInBin } }
    },
  }),

  storeOperation({
    path: '/mobility/finalizePick',
    account: 'inventory',
    service: 'FinalizePick',
    request: 'finalizePickRequest(input bin(SGLN) primeItemNbr qtyPicked itemScanned)',
    gateway: ['ORU', '/finalizePick'],
    answer({ bin, qtyPicked, itemScanned }, store) {
      // The scanned code decides which entry is meant. It goes through itemOf first because bin
      // entries are found by the item's own upc.
      const held = heldIn(binAt(store, bin.SGLN), itemOf(store, itemScanned).upc)
      // Being in the bin is not enough, since finalizing needs a pick that is still open.
      if (!held.pickQuantity) throw new Failure(404, 'There is no pick for the item')
      // Picking fewer than asked leaves the rest open: 4 of a pick of 6 leaves a pick quantity of
      // 2.
      take(store, held, Number(qtyPicked))
    },
  }),
]

const quantity = (amount: number) => ({ quantity: { amount } })

/**
 * The pending quantity grows even if no bin holds the item. Otherwise the first bin entry found
 * gets the whole quantity, without a split over several bins or a look at how much it holds. Picks
 * add up, so two of 3 make one of 6. Pallets are not searched.
 */
export function addPick({ bins }: Store, item: Item, quantity: number) {
  item.pendingPickQty += quantity
  const held = bins.flatMap(({ items }) => items).find(({ upc }) => upc === item.upc)
  if (held) held.pickQuantity += quantity
}

function workPallet(store: Store, label: string) {
  // Only digits pass, because the next step turns the label into a number and back to drop leading
  // zeros: '000123' finds the pallet with id '123'. An unknown pallet and one without picks end in
  // the same 404.
  if (!/^\d+$/.test(label)) throw new Failure(400, 'That is no pallet number')
  if (!pickPallet(store, String(Number(label)))) throw new Failure(404, 'There is nothing to pick')
}

/** Picks all that is to be picked from a pallet, which then leaves its section. Returns false if there was nothing. */
export function pickPallet(store: Store, id: string): boolean {
  const pallet = store.pallets.find((pallet) => pallet.id === id)
  // An unknown id gives an empty list here, which leads to false at the end instead of an error.
  const toPick = pallet?.items.filter((held) => held.pickQuantity) ?? []
  for (const held of toPick) take(store, held, held.pickQuantity)
  // A non-empty list proves that the pallet was found, hence the assertion. The pallet itself
  // stays in the store with whatever it still holds.
  if (toPick.length) delete pallet!.sectionId
  return toPick.length > 0
}

/** Moves a quantity, or what is left of it, from the backroom to the sales floor. The on-hand quantity stays. */
function take(store: Store, held: Held, quantity: number) {
  const item = itemOf(store, held.upc)
  // Stock falls only by what is there, while the pick quantities below fall by the full request.
  // With 4 held and a pick of 6, the entry and the backroom lose 4, but the pick and the pending
  // quantity lose 6, so a short bin still closes its pick.
  const taken = Math.min(quantity, held.quantity)
  held.quantity -= taken
  held.pickQuantity = Math.max(0, held.pickQuantity - quantity)
  // The item's totals are kept apart from the bin entries and may be lower than what is taken, so
  // both stop at zero.
  item.backroomQty = Math.max(0, item.backroomQty - taken)
  item.pendingPickQty = Math.max(0, item.pendingPickQty - quantity)
}

/**
 * Returns the entry itself and not a copy, because take writes to it. The comparison is exact, so
 * callers pass the upc of a looked-up item.
 */
function heldIn(bin: Bin, upc: string): Held {
  const held = bin.items.find((held) => held.upc === upc)
  if (!held) throw new Failure(404, 'The item is not in the bin')
  return held
}
