import type { Item } from './item.ts'
import { locationNumber, type Bin, type Section } from './places.ts'

/** The annual inventory. The store counts the precounts first, then the counting service counts every tag. */
export interface Inventory {
  tags: Tag[]
  precounts: Precount[]
  /** Items that the counting service missed. */
  missed: MissedItem[]
  /** The user who has locked each task. */
  locks: Record<string, string>
}

/** A stretch of shelf that is counted as one, with a numbered tag on it. */
export interface Tag {
  tag: number
  zoneName: string
  zoneLoc: 'SALESFLOOR' | 'BACKROOM'
  zoneType: string
  departmentId: string
  /** The state of the store's recount. 'NONE' means that the tag needs no recount. */
  recount: 'NONE' | Progress
  recountedBy?: string
  /** Empty until the counting service has counted the tag. */
  items: TagItem[]
}

interface TagItem {
  upc: string
  /** The quantity by the counting service, and by the store's recount. */
  service: number
  store: number
  /** The numbers of the counting service's scans that were this item. */
  sequence: number[]
}

interface MissedItem {
  upc: string
  departmentId: string
  fixtureType: string
  /** The store's count of the item, and the tag where it was found, if there was one. */
  counted?: { quantity: number; tag?: number }
}

/** A place whose stock the store counts ahead of the annual inventory. A label at the place says so. */
export interface Precount {
  barcodeId: string
  fixtureType: string
  location: string
  locationName: string
  locationType: 'SF' | 'BR'
  departmentId: string
  seqNbr: number
  status: Progress | 'DELETED'
  /** "Y": only the listed items are counted. "N": everything at the place is. */
  itemIndicator: 'Y' | 'N'
  /** The manager's instruction. */
  instrTxt?: string
  /** The quantity that was counted, and the one that the audit found. */
  items: { upc: string; quantity: number; audited?: number }[]
}

type Progress = 'INITIAL' | 'INPROGRESS' | 'COMPLETED'

/** This department stands in several places, each with its own tag. */
const STATIONERY = '12'

/** An inventory in which the counting service has counted every tag. Some still wait for the store's recount. */
export function newInventory(items: Item[], sections: Section[], bins: Bin[]): Inventory {
  const departments = [...new Set(items.map(({ acctDeptNbr }) => acctDeptNbr))]
  const newTag = (
    tag: number,
    departmentId: string,
    recount: Tag['recount'],
    zoneName = `Aisle ${departmentId}`,
  ): Tag => ({
    tag,
    zoneName,
    zoneLoc: 'SALESFLOOR',
    zoneType: zoneName.includes('Topstock') ? 'SALESFLOOR_NON_SHELVABLE' : 'OTHERS',
    departmentId,
    recount,
    items: items.filter(({ acctDeptNbr }) => acctDeptNbr === departmentId).map(counted),
  })
  return {
    locks: {},
    tags: [
      ...departments
        .filter((departmentId) => departmentId !== STATIONERY)
        .map((departmentId, place) =>
          newTag(
            5072 + place,
            departmentId,
            (['COMPLETED', 'INITIAL', 'NONE'] as const)[place % 3]!,
            departmentId === '5' ? 'Frozen Topstock' : undefined,
          ),
        ),
      newTag(120, STATIONERY, 'INITIAL', 'Stationery Topstock'),
      newTag(7, STATIONERY, 'INITIAL'),
      newTag(45, STATIONERY, 'INITIAL', 'Checkout 3'),
      newTag(12, STATIONERY, 'NONE'),
    ],
    missed: items
      .filter((_, place) => place % 9 === 8)
      .map(({ upc, acctDeptNbr }) => ({ upc, departmentId: acctDeptNbr, fixtureType: 'OTHER' })),
    precounts: [
      ...fixtures.map(([fixtureType, locationName, departmentId], place) => ({
        ...newPrecount(place),
        fixtureType,
        location: locationNumber(7000 + place),
        locationName,
        departmentId,
        status: 'COMPLETED' as const,
        items: items
          .filter(({ acctDeptNbr }) => acctDeptNbr === departmentId)
          .slice(0, 3)
          .map(({ upc, casePackQty }) => ({ upc, quantity: casePackQty })),
      })),
      ...[bins[0]!, bins.find(({ aisle }) => aisle === '002')!].map(({ sgln, items }, place) => ({
        ...newPrecount(fixtures.length + 3 + place),
        fixtureType: 'BIN',
        location: sgln,
        locationType: 'BR' as const,
        departmentId: '0',
        status: 'COMPLETED' as const,
        // The second bin has been audited.
        items: items.map(({ upc, quantity }) => ({ upc, quantity, ...(place && { audited: quantity }) })),
      })),
      // Precounts that managers have assigned, at the end of the sales floor. The last one has a list of items.
      ...sections.slice(-4, -1).map(({ sgln, zone, aisle, section }, place) => ({
        ...newPrecount(fixtures.length + place),
        fixtureType: 'ENDCAP',
        location: sgln,
        locationName: `${zone}${aisle}-${section}`,
        departmentId: '92',
        itemIndicator: place === 2 ? ('Y' as const) : ('N' as const),
        instrTxt: place === 0 ? 'Count the hanging strips, too' : undefined,
        items: items.slice(0, place === 2 ? 3 : 0).map(({ upc }) => ({ upc, quantity: 0 })),
      })),
    ],
  }
}

/** A new precount with its own label number. */
export const newPrecount = (place: number): Precount => ({
  barcodeId: `IAF${String(place + 1).padStart(4, '0')}`,
  fixtureType: 'OTHER',
  location: '',
  locationName: '',
  locationType: 'SF',
  departmentId: '',
  seqNbr: 1,
  status: 'INITIAL',
  itemIndicator: 'N',
  items: [],
})

const fixtures: [fixtureType: string, locationName: string, departmentId: string][] = [
  ['ENDCAP', 'A2-5', '92'],
  ['ENDCAP', 'A10-2', '16'],
  ['TOPSTOCK', 'A13-1', '13'],
]

/** The store's recount differs for every fourth item. */
function counted({ upc, onHandQty, backroomQty }: Item, place: number): TagItem {
  const service = Math.max(0, Math.floor(onHandQty - backroomQty))
  return {
    upc,
    service,
    store: place % 4 ? service : service + 2,
    sequence: [place * 3 + 1, place * 3 + 40].slice(place % 2),
  }
}
