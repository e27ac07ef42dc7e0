/*
 * Makes up the feature displays that are planned for the store, out of the items it stocks.
 * newFeatureSpace hands the items to newPlans, which picks some by department and position and
 * passes them to feature for the dates, department and picture. The plans copy an item's numbers
 * and description, so later changes to the item don't show in them. Confirmations and sessions
 * start empty.
 */
import type { Item } from './item.ts'

/** What the head office plans and knows of the store's feature displays. */
export interface FeatureSpace {
  departments: Department[]
  fixtureGroups: { id: number; storeName: string; fixtureGroupAbbreviation: string }[]
  plans: Feature[]
  /** Who has confirmed an item's features, oldest first. */
  confirmations: { itemId: string; loginName: string }[]
  /** By the cookie that the associate got. */
  sessions: Record<string, { loginName: string; until: number }>
}

interface Department {
  number: number
  name: string
}

export interface Feature {
  featureId: number
  featureName: string
  eventName: string
  fixtureType: string
  /** "New" until it is set. */
  featureStatus: string
  imageUrl: string
  startDate: string
  endDate: string
  department: Department
  spaceDepartment: Department
  additionalItemDepartments: Department[]
  featureItems: FeatureItem[]
}

interface FeatureItem {
  upc: string
  itemId: string
  description: string
  setQuantity: number
  flow: string
  assortmentItems: { upc: string; legacyId: string; description: string }[]
}

/**
 * Plans refer to these by index from 0, while a fixture group's id is the index plus 1: fixture 3
 * is the Alcove Endcap, whose id is 4.
 */
const fixtures = [
  'Front Endcap',
  'Back Endcap',
  'Bulk Endcap',
  'Alcove Endcap',
  'Trend Endcap',
  'Action Alley',
]

const departments: Department[] = [
  { number: 1, name: 'DAIRY' },
  { number: 7, name: 'TOYS' },
  { number: 11, name: 'HARDWARE' },
  { number: 14, name: 'HOUSEWARES' },
  { number: 92, name: 'DRY GOODS' },
]

export const newFeatureSpace = (items: Item[]): FeatureSpace => ({
  departments,
  fixtureGroups: fixtures.map((storeName, place) => ({
    id: place + 1,
    storeName,
    fixtureGroupAbbreviation: 'ID',
  })),
  plans: newPlans(items),
  confirmations: [],
  sessions: {},
})

/** Around today, so that there is always something to set, to keep and to clear. */
function newPlans(items: Item[]): Feature[] {
  const of = (department: string) => items.filter((item) => item.acctDeptNbr === department)
  // Department 92 needs at least one item, or alone would fail on undefined.
  const [oats, ...groceries] = of('92')
  // The slices overlap, so one item can be in two features: the toys at places 1 and 2 are in both
  // Holiday Toys and Building Sets.
  const plans = [
    feature(7, 'Holiday Toys', 'Winter Event', 0, [0, 4], of('66').slice(0, 3).map(alone)),
    feature(7, 'Board Games', 'Family Night', 3, [-4, 0], of('66').slice(3, 5).map(alone)),
    feature(7, 'Building Sets', 'Everyday', 5, [-2, 3], of('66').slice(1, 4).map(alone), 'Set'),
    feature(14, 'Baking Pans', 'Winter Event', 1, [0, 2], of('61').slice(0, 3).map(alone)),
    feature(14, 'Storage Boxes', 'New Year', 2, [1, 5], of('61').slice(2, 5).map(alone)),
    feature(
      92,
      'Breakfast Time',
      'New Year',
      0,
      [-1, 2],
      [{ ...alone(oats!), assortmentItems: groceries.slice(0, 12).map(inAssortment) }],
    ),
  ]
  // The ids follow the order above, from 4101 to 4106, so a plan put in between renumbers the
  // later ones.
  return plans.map((plan, place) => ({ featureId: 4101 + place, ...plan }))
}

const alone = ({ upc, itemNbr, description }: Item): FeatureItem => ({
  upc,
  itemId: itemNbr,
  description,
  setQuantity: 24,
  flow: '6',
  assortmentItems: [],
})

/**
 * Going through Number drops the leading zero: 07092010378 becomes 7092010378.
 */
const inAssortment = ({ upc, description }: Item) => ({ upc, legacyId: String(Number(upc)), description })

function feature(
  number: number,
  featureName: string,
  eventName: string,
  fixture: number,
  [start, end]: [start: number, end: number],
  featureItems: FeatureItem[],
  featureStatus = 'New',
): Omit<Feature, 'featureId'> {
  // The number must be in departments, whose numbering differs from that of the items: toys are 7
  // here but 66 there.
  const department = departments.find((one) => one.number === number)!
  return {
    featureName,
    eventName,
    fixtureType: fixtures[fixture]!,
    featureStatus,
    imageUrl: picture(featureName),
    startDate: weeksFromNow(start, 0),
    endDate: weeksFromNow(end, 6),
    department,
    spaceDepartment: department,
    additionalItemDepartments: [],
    featureItems,
  }
}

/** Weeks begin on a Saturday. */
function weeksFromNow(weeks: number, day: number) {
  const today = new Date()
  // Noon keeps the date the same when toISOString turns it into UTC, for offsets under twelve
  // hours. Midnight would slip to the day before in zones ahead of UTC.
  const date = new Date(today.getFullYear(), today.getMonth(), today.getDate(), 12)
  // Goes back to the latest Saturday first. On a Wednesday that is (3 + 1) % 7 = 4 days; one week
  // on and day 6 then give -4 + 7 + 6 = 9 days ahead, a Friday.
  date.setDate(date.getDate() - ((date.getDay() + 1) % 7) + weeks * 7 + day)
  return `${date.toISOString().slice(0, 10)}T00:00:00`
}

/** Shelves with their name above them. */
function picture(name: string) {
  const shelf = (y: number) => `<path d="M20 ${y}h280v8H20z" fill="#8a5a2b"/>`
  // Boxes are 34 high and start 34 above their shelf, as 56 + 34 = 90.
  const boxes = (y: number, colour: string) =>
    [30, 85, 140, 195, 250].map((x) => `<path d="M${x} ${y}h42v34H${x}z" fill="${colour}"/>`).join('')
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 200"><path d="M0 0h320v200H0z" fill="#f3e9d8"/><text x="160" y="34" font-family="sans-serif" font-size="22" text-anchor="middle">${name}</text>${boxes(56, '#c0392b')}${shelf(90)}${boxes(106, '#2d6da3')}${shelf(140)}${boxes(156, '#3b8132')}${shelf(190)}</svg>`
  // The colours contain #, which would begin a fragment and cut the image short if it weren't
  // encoded.
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`
}
