/**
 * The application-wide events. They are synchronous: every listener has run when `broadcast` returns.
 * A feature declares its own events by merging them into one of the interfaces below.
 */

/** Heard by the screen in front only, so that one scan or key press acts once. */
export interface FrontEvents {
  scanned: [value: string | undefined]
  scannedModal: [value: string | undefined]
  /** The associate has submitted a search field in the content of the screen. */
  keySearch: [term: string]

  /** The new total from the bulk-add popup. The kind is "sf" for the sales floor, "br" for the backroom. */
  qtyChanged: [quantity: Quantity, kind?: 'sf' | 'br']
  bulkAddComplete: []
  /** Opens the bulk-add popup for the quantity of this kind. */
  addMorePressed: [kind: 'sf' | 'br']
  /** Asks for an expiration date. */
  'exp-date-popup': [answered?: { done?: () => void; cancel?: () => void }]
  'exp-date-hide': []
  /** An item was moved into another bin. The screen of its former bin takes it off the list. */
  itemMovedSuccess: [moved: { movedItem: { item: { upc: Quantity } } }]
}

/** News about data and the app. Every screen hears them, covered ones too, and so do services. */
export interface NewsEvents {
  USER_CHANGED: []
  pic: [image: unknown]
  /** The dialogs about a UPC that is not on file have ended. */
  nofPop: []
  /** This UPC was not on file. It can be looked up now. */
  rerunSearch: [upc: string]

  // Changes to an item. They carry the item number, so that only the screens of this item react.
  salesFloorQtyUpdated: [
    qty: Quantity,
    approved?: boolean,
    former?: Quantity,
    upc?: Quantity,
    itemNbr?: string,
  ]
  refreshPickData: [pendingPickQty: Quantity, itemNbr?: string]
  itemFeatureChanged: [isOnFeature: boolean, itemNbr: string]
  /** The item has changed, or may have changed. Its screens read it again. */
  itemChanged: [itemNbr: string]
  labelPrinted: [itemNbr?: string]
  storePriceChangeActivated: [upc?: Quantity]
}

/** A number, or the text of one. */
type Quantity = number | string

/** Heard by services and by overlays. */
export interface ServiceEvents {
  /** The associate is about to leave but still signed in, so screens can give back locks in their name. */
  associateLeaves: []
  backKeyPressed: []
  backKeyPressedModal: []
  /** A part of the app could not be loaded, such as a screen or a language. */
  partNotLoaded: []
  /** A request to the back end has got through. */
  backEndAnswered: []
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

/** Screens use their own `screen.on` instead of this `on`. */
export const { on, broadcast } = channel<EventMap>()

/** Publishes what is named in `Events`, with the values that each name has there. */
export function channel<Events extends { [Name in keyof Events]: unknown[] }>() {
  const listeners = new Map<keyof Events, Set<(...values: any[]) => void>>()
  return {
    /** Listens until the returned function is called. A listener hears a name once, however often it is added. */
    on<Name extends keyof Events>(name: Name, listener: (...values: Events[Name]) => void): () => void {
      const own = listeners.get(name) ?? new Set()
      listeners.set(name, own.add(listener))
      return () => own.delete(listener)
    },

    broadcast<Name extends keyof Events>(name: Name, ...values: Events[Name]): void {
      for (const listener of [...(listeners.get(name) ?? [])]) {
        try {
          listener(...values)
        } catch (error) {
          // The other listeners must hear it even if one of them throws.
          console.error(`a listener of ${String(name)} failed`, error)
        }
      }
    },

    /** Ends all subscriptions. */
    clear: () => listeners.clear(),
  }
}
