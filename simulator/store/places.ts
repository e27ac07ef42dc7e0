import { daysFromNow, withCheckDigit, type Item } from './item.ts'

/** Location numbers are what the back end knows a place by; labels carry a barcode of their own. */
export interface Bin {
  sgln: string
  /** Begins with a letter, as bin labels do. */
  barcode: string
  aisle: string
  rack: string
  slot: string
  type: 'Case' | 'Pallet' | 'Each'
  location: string
  isAudited?: boolean
  items: Held[]
}

export interface Pallet {
  id: string
  createDate: string
  expirationDate: string
  items: Held[]
}

/** What a bin or a pallet holds of an item. */
export interface Held {
  upc: string
  quantity: number
  /** How much of it is to be picked. */
  pickQuantity: number
}

export interface Section {
  /** The number on the section's label. */
  id: string
  sgln: string
  zone: string
  aisle: string
  section: string
  isAudited?: boolean
}

/** The backroom: three items to a bin, until every item's backroom stock has its place. */
export function newBins(items: Item[]): Bin[] {
  const inBackroom = items.filter((item) => item.backroomQty > 0)
  return inGroups(inBackroom, 3).map((held, place) => {
    const [aisle, rack, slot] = [1 + Math.floor(place / 8), 1 + Math.floor((place % 8) / 4), 1 + (place % 4)]
    const label = [aisle, rack, slot].map((part) => String(part).padStart(3, '0'))
    return {
      sgln: locationNumber(1000 + place),
      barcode: 'B' + label.join(''),
      aisle: label[0]!,
      rack: label[1]!,
      slot: label[2]!,
      type: 'Case',
      location: 'Backroom',
      items: held.map(kept),
    }
  })
}

/** The pallets that came last night, each with a few items of a case each. */
export const newPallets = (items: Item[]): Pallet[] =>
  inGroups(items.filter((item) => item.casePackQty > 1).slice(0, 12), 4).map((held, place) => ({
    id: String(880001 + place),
    createDate: daysFromNow(-1),
    expirationDate: daysFromNow(90),
    items: held.map((item) => ({ upc: item.upc, quantity: item.casePackQty * 4, pickQuantity: 0 })),
  }))

export function newSections(items: Item[]): Section[] {
  const names = new Set(
    items.flatMap((item) => item.salesFloor.map((at) => `${at.zone} ${at.aisle} ${at.section}`)),
  )
  return [...names].map((name, place) => {
    const [zone, aisle, section] = name.split(' ') as [string, string, string]
    return { id: String(40001 + place), sgln: locationNumber(5000 + place), zone, aisle, section }
  })
}

/** The global location number of the store, then that of a place in it. */
export const storeLocation = withCheckDigit('061414100001')
export const locationNumber = (place: number) => `${storeLocation}.${place}`

const kept = (item: Item): Held => ({
  upc: item.upc,
  quantity: item.backroomQty,
  pickQuantity: Math.min(item.pendingPickQty, item.backroomQty),
})

const inGroups = <T>(all: T[], size: number): T[][] =>
  all.length ? [all.slice(0, size), ...inGroups(all.slice(size), size)] : []
