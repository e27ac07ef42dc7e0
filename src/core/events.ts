/**
 * The application-wide events. They are synchronous: every listener has run when `broadcast` returns.
 * Whoever owns a record merges the events that carry it into the interface of those who hear them.
 */

/** Heard by the screen in front only, so that one scan or key press acts once. */
export interface FrontEvents {
  scanned: [value: string | undefined]
  scannedModal: [value: string | undefined]
  /** A search field in the screen's content hands over its term. */
  keySearch: [term: string]

  /** The bulk-add popup's new total, with the kind of its quantity. */
  qtyChanged: [quantity: Quantity, kind?: 'sf' | 'br']
  bulkAddComplete: []
  /** Opens the bulk-add popup of the quantity of this kind. */
  addMorePressed: [kind: 'sf' | 'br']
  /** Asks for an expiration date. */
  'exp-date-popup': [answered?: { done?: () => void; cancel?: () => void }]
  'exp-date-hide': []
  /** It lies in another bin now, and leaves the list from which it was moved. */
  itemMovedSuccess: [moved: { movedItem: { item: { upc: Quantity } } }]
}

/** News about data and the app: heard by every living screen, and by services. */
export interface NewsEvents {
  USER_CHANGED: []
  pic: [image: unknown]
  nofPop: []
  rerunSearch: [upc: string]

  // What happened to an item. Its number comes with the news, so that only its own screen takes it.
  totalOHQtyUpdated: [salesFloor: Quantity, backroom: Quantity, itemNbr?: string]
  salesFloorQtyUpdated: [
    qty: Quantity,
    approved?: boolean,
    former?: Quantity,
    upc?: Quantity,
    itemNbr?: string,
  ]
  shelfCapUpdated: [shelfCap: Quantity, former?: Quantity, upc?: Quantity, itemNbr?: string]
  refreshPickData: [pendingPickQty: Quantity, itemNbr?: string]
  statusUpdated: [carryStatus: string, itemNbr?: string]
  /** By an associate, or taken back. When that failed it may have come about, too. */
  manualOrderPlaced: [itemNbr: string]
  itemFeatureChanged: [isOnFeature: boolean, itemNbr: string]
  /** Or may have, in a way that only the store can tell: it is read anew. */
  itemChanged: [itemNbr: string]
  labelPrinted: [itemNbr?: string]
  storePriceChangeActivated: [upc?: Quantity]
  /** Counted or activated: lists of what still waits are out of date. What is known to be active leaves them at once. */
  priceChangesWorked: [active?: { itemNumber: string; workType: string; priceChangeId: string }]

  /** Of a fresh item, in one of its shifts. */
  freshItemProduced: [upc: Quantity, shiftId: Quantity, quantity: Quantity]
}

/** A number, or the text of one. */
type Quantity = number | string

/** Heard by services and by overlays. */
export interface ServiceEvents {
  /** They are still signed in: what they hold can be given back in their name. */
  associateLeaves: []
  backKeyPressed: []
  backKeyPressedModal: []
  CODE_PUSH_STATUS_UPDATE: [applying: boolean]
}

interface EventMap extends FrontEvents, NewsEvents, ServiceEvents {}
export type EventName = keyof EventMap
export type Listener<N extends EventName> = (...values: EventMap[N]) => void

const heardInFront: Record<keyof FrontEvents, true> = {
  scanned: true,
  scannedModal: true,
  keySearch: true,
  qtyChanged: true,
  bulkAddComplete: true,
  addMorePressed: true,
  'exp-date-popup': true,
  'exp-date-hide': true,
  binSelected: true,
  itemMovedSuccess: true,
}

export const isForTheScreenInFront = (name: EventName) => name in heardInFront

const listeners = new Map<string, Set<(...values: any[]) => void>>()

/** Listens until the returned function is called. Screens use their own `screen.on` instead. */
export function on<N extends EventName>(name: N, listener: Listener<N>): () => void {
  const own = listeners.get(name) ?? new Set()
  listeners.set(name, own.add(listener))
  return () => own.delete(listener)
}

export function broadcast<N extends EventName>(name: N, ...values: EventMap[N]): void {
  for (const listener of [...(listeners.get(name) ?? [])]) {
    try {
      listener(...values)
    } catch (error) {
      // One failing listener must not keep the others from hearing.
      console.error(`a listener of ${name} failed`, error)
    }
  }
}
