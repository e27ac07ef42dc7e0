import type { Item } from './item.ts'
import { locationNumber, type Bin, type Section } from './places.ts'

/** What is counted in the annual inventory: precounts by the store, then every tag by the counting service. */
export interface Inventory {
  tags: Tag[]
  precounts: Precount[]
  /** What the service passed by. */
  missed: MissedItem[]
  /** Which task is whose. */
  locks: Record<string, string>
}

/** A stretch of shelf with a tag of its own. */
export interface Tag {
  tag: number
  zoneName: string
  zoneLoc: 'SALESFLOOR' | 'BACKROOM'
  zoneType: string
  departmentId: string
  /** Whether the store recounts what the service counted: not at all, by and by, or done. */
  recount: 'NONE' | Progress
  recountedBy?: string
  /** Empty until the service has counted. */
  items: TagItem[]
}

interface TagItem {
  upc: string
  /** What the service counted, and the store after it. */
  service: number
  store: number
  /** The scans at which the service met the item. */
  sequence: number[]
}

interface MissedItem {
  upc: string
  departmentId: string
  fixtureType: string
  /** What the store counted, and at which tag, if the item stood near one. */
  counted?: { quantity: number; tag?: number }
}

/** Stock that was counted ahead, and has a label that says so. */
export interface Precount {
  barcodeId: string
  fixtureType: string
  location: string
  locationName: string
  locationType: 'SF' | 'BR'
  departmentId: string
  seqNbr: number
  status: Progress | 'DELETED'
  /** "Y": only the items of its list. "N": whatever stands at the place. */
  itemIndicator: 'Y' | 'N'
  /** The manager's note. */
  instrTxt?: string
  /** What was counted, and what its audit counted after that. */
  items: { upc: string; quantity: number; audited?: number }[]
}

type Progress = 'INITIAL' | 'INPROGRESS' | 'COMPLETED'

/** It stands in several places, each with a tag of its own. */
const STATIONERY = '12'

/** The service has been around: most tags are done, a few wait for their recount. */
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
        // The second one has been audited.
        items: items.map(({ upc, quantity }) => ({ upc, quantity, ...(place && { audited: quantity }) })),
      })),
      // What the managers have assigned, at the end of the sales floor: the last one has a list of items.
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

/** Every precount has a label of its own. */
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

/** Every fourth item was counted otherwise by the store. */
function counted({ upc, onHandQty, backroomQty }: Item, place: number): TagItem {
  const service = Math.max(0, Math.floor(onHandQty - backroomQty))
  return {
    upc,
    service,
    store: place % 4 ? service : service + 2,
    sequence: [place * 3 + 1, place * 3 + 40].slice(place % 2),
  }
}
