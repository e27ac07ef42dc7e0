import { daysFromNow, withCheckDigit, type Item } from './item.ts'

/** A bin of the backroom. `sgln` is its number at the back end, `barcode` the one on its label. */
export interface Bin {
  sgln: string
  /** Begins with a letter. */
  barcode: string
  aisle: string
  rack: string
  slot: string
  type: 'Case' | 'Pallet' | 'Each'
  location: string
  isAudited?: boolean
  /** Why the bin is to be capped: 4 section work, 7 price changes, 9 the daily count, any other code an audit. */
  capReasons?: number[]
  items: Held[]
}

export interface Pallet {
  id: string
  /** The section of a club that the pallet stands in. */
  sectionId?: string
  createDate: string
  expirationDate: string
  /** Whether the pallet was counted since it came to its section. */
  isAudited?: boolean
  items: Held[]
}

/** An item in a bin or on a pallet. */
export interface Held {
  upc: string
  quantity: number
  /** The quantity that is to be picked. */
  pickQuantity: number
}

/** The label of a zone, an aisle or a section carries its id. All three kinds share one range of ids. */
export interface Zone {
  id: string
  zone: string
  description: string
}

export interface Aisle {
  id: string
  zone: string
  aisle: string
}

export interface Section {
  id: string
  sgln: string
  zone: string
  aisle: string
  section: string
}

/** Enough bins for all items in the backroom, with three items in each. */
export function newBins(items: Item[]): Bin[] {
  const inBackroom = items.filter((item) => item.backroomQty > 0)
  return inGroups(inBackroom, 3).map((held, place) => {
    const names = [1 + Math.floor(place / 8), 1 + Math.floor((place % 8) / 4), 1 + (place % 4)]
    return { ...newBin(1000 + place, names), capReasons: toCap[place], items: held.map(kept) }
  })
}

const toCap: Record<number, number[]> = { 2: [9], 6: [7, 4], 9: [12] }

export function newBin(place: number, names: (string | number)[], type: Bin['type'] = 'Case'): Bin {
  const [aisle, rack, slot] = names.map((name) => String(name).padStart(3, '0')) as [string, string, string]
  // The bins of the newer racks have longer barcodes.
  const barcode = Number(aisle) === 2 ? `A${aisle}R${rack}S${slot}00100` : `B${aisle}${rack}${slot}`
  return { sgln: locationNumber(place), barcode, aisle, rack, slot, type, location: 'Backroom', items: [] }
}

/** The pallets of last night's delivery, and an old one with a short number. Each holds a few items. */
export const newPallets = (items: Item[]): Pallet[] =>
  inGroups(items.filter((item) => item.casePackQty > 1).slice(0, 16), 4).map((held, place) => ({
    id: place < 3 ? String(880001 + place) : '42',
    createDate: daysFromNow(-1),
    expirationDate: daysFromNow(90),
    items: held.map((item) => ({ upc: item.upc, quantity: item.casePackQty * 4, pickQuantity: 0 })),
  }))

/** Pallets above a club's aisles that are to be counted. One stands in an aisle where associates also count items. */
export const newPalletsToCount = (items: Item[], sections: Section[]): Pallet[] =>
  ['12-3', '12-3', '12-3', '1-1'].map((name, place) => ({
    id: String(860001 + place),
    sectionId: sections.find(({ aisle, section }) => `${aisle}-${section}` === name)!.id,
    createDate: daysFromNow(-9),
    expirationDate: daysFromNow(60),
    items: [items[place]!, items[place + 12]!].map(({ upc, casePackQty }) => ({
      upc,
      quantity: casePackQty * 2,
      pickQuantity: 0,
    })),
  }))

/**
 * Pallets that a club's sales floor needs: two with the same item, of which the older goes first, and two with
 * several.
 */
export function newPalletsToPick(items: Item[], sections: Section[]): Pallet[] {
  const [first, second] = sections.slice(-6)
  const cases = items.filter((item) => item.casePackQty > 1)
  return [
    { in: first, days: 2, held: cases.slice(0, 1) },
    { in: first, days: 9, held: cases.slice(0, 1) },
    { in: first, days: 5, held: cases.slice(4, 7) },
    { in: second, days: 3, held: cases.slice(7, 9) },
  ].map(({ in: section, days, held }, place) => ({
    id: String(870001 + place),
    sectionId: section?.id,
    createDate: daysFromNow(-days),
    expirationDate: '',
    items: held.map(({ upc, casePackQty }, at) => {
      const quantity = casePackQty * (8 - at)
      return { upc, quantity, pickQuantity: quantity }
    }),
  }))
}

export const newZones = (): Zone[] => [
  { id: '11', zone: 'A', description: 'Sales Floor' },
  { id: '12', zone: 'B', description: 'Sales Floor' },
]

export const newAisles = (sections: Section[]): Aisle[] =>
  [...new Set(sections.map(({ aisle }) => aisle))].map((aisle) => ({
    id: String(111 + Number(aisle)),
    zone: 'A',
    aisle,
  }))

/** The sections with the items' places, and some empty ones. */
export function newSections(items: Item[]): Section[] {
  const names = new Set(
    items.flatMap((item) => item.salesFloor.map((at) => `${at.zone} ${at.aisle} ${at.section}`)),
  )
  return [...names, 'A 12 1', 'A 12 2', 'A 12 3', 'A 5 3'].map((name, place) => {
    const [zone, aisle, section] = name.split(' ') as [string, string, string]
    return { id: String(40001 + place), sgln: locationNumber(5000 + place), zone, aisle, section }
  })
}

/** The store's global location number. A place in the store adds its own number to it. */
export const storeLocation = withCheckDigit('061414100001')
export const locationNumber = (place: number) => `${storeLocation}.${place}`

const kept = (item: Item): Held => ({
  upc: item.upc,
  quantity: item.binQty ?? item.backroomQty,
  pickQuantity: Math.min(item.pendingPickQty, item.backroomQty),
})

const inGroups = <T>(all: T[], size: number): T[][] =>
  all.length ? [all.slice(0, size), ...inGroups(all.slice(size), size)] : []

/** Sets the quantity of an item in a bin. If there is more than the books have, the on-hand quantity rises. */
export function hold({ items }: Bin, item: Item, quantity: number) {
  const held = items.find(isOf(item)) ?? { upc: item.upc, quantity: 0, pickQuantity: 0 }
  item.backroomQty += quantity - held.quantity
  item.onHandQty = Math.max(item.onHandQty, item.backroomQty)
  held.quantity = quantity
  if (!items.includes(held)) items.push(held)
  if (!quantity) items.splice(items.indexOf(held), 1)
}

export const isOf =
  (item: Item) =>
  ({ upc }: Held) =>
    upc === item.upc
