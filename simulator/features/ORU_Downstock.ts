import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Failure, restOperation, storeOperation, type Operation } from '../back-end/operation.ts'
import { settings } from '../back-end/settings.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import { newAssortment } from '../store/assortment.ts'
import { daysFromNow, findItem, withCheckDigit, type Item } from '../store/item.ts'
import { Refusal } from '../types.ts'

/** An item that a scan of the shelves found out of stock or low, while there is more of it in topstock. */
export interface ShelfFinding {
  department: string
  category: number
  modSection: number
  catgDesc: string
  UPC: string
  itemNbr: string
  session: string
  topstock: ShelfSpot
  finding: ShelfSpot & { code: string }
  /** The associate's decision. Without it, the finding is open. */
  status?: 'CLOSED' | 'REJECTED'
}

/** A rectangle in the picture of a section, in pixels. */
interface ShelfSpot {
  zone: string
  aisle: number
  section: number
  x: number
  y: number
  width: number
  height: number
  timestamp: string
}

declare module '../store.ts' {
  interface Store {
    /** Items that are out of stock or low on the shelf, while topstock has them. */
    shelfFindings: ShelfFinding[]
    /** When the store's server last received pictures of the shelves. Empty in a store without pictures. */
    shelfPicturesTaken: string
  }
}

export const flags = ['@UA-DWN']

export const records = (): Pick<Store, 'shelfFindings' | 'shelfPicturesTaken'> => ({
  shelfFindings: newShelfFindings(newAssortment()),
  shelfPicturesTaken: daysFromNow(0),
})

const pictures = join(import.meta.dirname, '../store/pictures')

/** An operation of the shelf service, which checks only the app's key. */
const operation = (
  method: 'GET' | 'POST',
  path: string,
  answer: (fields: Fields, store: Store) => object | string | void,
  domain: 'Downstock' | 'DownstockImageFailover' = 'Downstock',
): Operation =>
  restOperation({
    domain,
    takes: 'nothing',
    headers: () => ({ 'kvt-api-key': settings.downstockApiKey, 'kvt-svc-hash': undefined }),
    method,
    path: `store/:site/${path}`,
    answer(fields, store) {
      if (fields.site !== store.site)
        throw new Refusal(`This is store ${store.site}, not ${fields.site}`, 403)
      return answer(fields, store)
    },
  })

export const operations: Operation[] = [
  operation('GET', 'downstock', (_, store) => byDepartment(openFindings(store))),

  operation('GET', 'downstock/department/:deptNbr', ({ deptNbr }, store) =>
    byDepartment(openFindings(store).filter(({ department }) => department === deptNbr)),
  ),

  operation('GET', 'getStoreDepts', (_, { departments }) =>
    departments.map(({ number, description }) => ({ deptNbr: Number(number), deptDesc: description })),
  ),

  operation('GET', 'items', ({ item }, { items }) =>
    (JSON.parse(item) as string[]).flatMap((itemNbr) => {
      const known = findItem(items, itemNbr)
      return (known?.salesFloor ?? []).map(({ zone, aisle, section, modular }) => ({
        upc: withCheckDigit(known!.upc),
        itemNbr,
        zone,
        aisle: Number(aisle),
        section: Number(section),
        itemDesc: known!.description,
        capacity: known!.shelfCapacityQty,
        locationId: modular?.position,
      }))
    }),
  ),

  operation('POST', 'findings/zone/:zone/aisle/:aisle', ({ site: _, zone, aisle, ...posted }, store) => {
    for (const { status, feedback, resolveTime, x, y, section, session } of Object.values(posted)) {
      const found = store.shelfFindings.find(
        ({ finding, ...one }) =>
          one.session === session &&
          finding.zone === zone &&
          String(finding.aisle) === aisle &&
          [finding.section, finding.x, finding.y].join() === [section, x, y].join(),
      )
      if (!found) throw new Refusal(`Nothing was found at ${x}, ${y} of ${zone}${aisle}-${section}`)
      const why = { CLOSED: undefined, REJECTED: 'NO TOP STOCK FOUND' }
      if (!(status in why) || why[status as keyof typeof why] !== feedback || !(resolveTime > 0))
        throw new Refusal(`A finding is not ${status} for "${feedback}"`)
      found.status = status
    }
  }),

  storeOperation({
    path: '/mobility/getSectionImage',
    account: 'inventory',
    service: 'getSectionImage',
    request:
      'getSectionImage(coreInput imageData(storeZoneName storeAisleName storeSectionName imageTypeCode))',
    reply: 'getSectionImageResponse',
    answer({ imageData }, { shelfPicturesTaken }) {
      if (!shelfPicturesTaken) throw new Failure(404, 'There is no picture')
      return {
        sectionImageDetails: {
          ...imageData,
          sectionImg: picture(imageData.imageTypeCode === '1' ? 'topstock' : 'shelf'),
          lastUpdateTs: localTime(new Date(shelfPicturesTaken)),
        },
      }
    },
  }),

  operation(
    'GET',
    'location/:place/imageDetails',
    ({ place, type, session }, { shelfFindings }) => {
      const spots = shelfFindings
        .filter((one) => one.session === session)
        .map(({ topstock, finding }) => (type === 'topstock' ? topstock : finding))
      const spot = spots.find(({ zone, aisle, section }) => place === `${zone}-${aisle}-${section}`)
      const kind = type === 'topstock' ? 'topstock' : 'shelf'
      return spot
        ? [
            { imageId: `${kind}-before`, timestamp: new Date(0).toISOString() },
            { imageId: kind, timestamp: spot.timestamp },
          ]
        : []
    },
    'DownstockImageFailover',
  ),

  operation(
    'GET',
    'imageStream/:imageId',
    ({ imageId, format }) => {
      if (format !== 'base64') throw new Refusal(`A picture comes as base64, not as ${format}`)
      return picture(imageId.split('-')[0])
    },
    'DownstockImageFailover',
  ),
]

/** Groups findings by department and aisle. `length` is the number of findings in a department. */
function byDepartment(findings: ShelfFinding[]) {
  const answer: Record<string, any> = {}
  for (const { department, status: _, ...entry } of findings) {
    const { zone, aisle } = entry.topstock
    const aisles = (answer[department] ??= { length: 0 })
    aisles.length++
    ;(aisles[`${zone}${aisle}`] ??= []).push({ ...entry, zone, aisle })
  }
  return answer
}

const picture = (name: 'topstock' | 'shelf') => readFileSync(`${pictures}/${name}.jpg`, 'base64')

/** The store's local time, as in "2027-01-01 05:00:00". */
const localTime = (time: Date) => time.toLocaleString('sv-SE')

const SESSION = '5f0c8a1e9b7d4c62a3e1f4b8d0276c95'

/** The findings of last night: every other item of some departments, and one item in two places. */
function newShelfFindings(items: Item[]): ShelfFinding[] {
  const timestamp = daysFromNow(0)
  const places: Record<string, number> = {}
  return items
    .filter(({ acctDeptNbr, upc }) => ['5', '16', '92'].includes(acctDeptNbr) && upc.length === 11)
    .filter((item, place) => place % 2 === 0 && item.salesFloor[0]?.modular)
    .flatMap((item, index) => {
      const { zone, aisle, section, modular } = item.salesFloor[0]!
      // One section of topstock lies above two sections of the shelf.
      const above = Math.ceil(Number(section) / 2)
      const place = (places[`${aisle}-${above}`] = (places[`${aisle}-${above}`] ?? 0) + 1) - 1
      const at = { zone, aisle: Number(aisle), timestamp }
      const found: ShelfFinding = {
        department: item.acctDeptNbr,
        category: Number(modular!.category),
        modSection: Number(modular!.section),
        catgDesc: 'SHELVES',
        UPC: withCheckDigit(item.upc),
        itemNbr: item.itemNbr,
        session: SESSION,
        topstock: { ...at, section: above, ...boxes[(place * 5 + 3) % boxes.length]! },
        finding: {
          ...at,
          section: Number(section),
          ...gaps[place % gaps.length]!,
          code: item.onHandQty - item.backroomQty > 2 ? 'LOW' : 'OUT',
        },
      }
      return index ? [found] : [found, { ...found, finding: { ...found.finding, ...gaps[5] } }]
    })
}

/** The rectangles in the pictures: eight boxes in topstock, and six gaps on the shelf. */
const boxes = Array.from({ length: 8 }, (_, place) => ({
  x: 20 + place * 146,
  y: 100,
  width: 134,
  height: 252,
}))

const gaps = [
  [1, 0],
  [4, 1],
  [2, 2],
  [0, 3],
  [1, 1],
  [5, 3],
].map(([column, row]) => ({ x: column! * 200 + 10, y: row! * 180 + 15, width: 180, height: 145 }))

/** The findings that no associate has closed or rejected yet. */
const openFindings = ({ shelfFindings }: Store) => shelfFindings.filter(({ status }) => !status)
