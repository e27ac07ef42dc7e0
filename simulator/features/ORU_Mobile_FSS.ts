import { createHash, createHmac } from 'node:crypto'
import { checkHeaders } from '../back-end/headers.ts'
import { restOperation, type Operation } from '../back-end/operation.ts'
import { settings } from '../back-end/settings.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import { findItem, type Item } from '../store/item.ts'
import { Refusal, type SimulatedRequest } from '../types.ts'

/** The plans of the head office for the store's feature displays, and the associates' work on them. */
interface FeatureSpace {
  departments: Department[]
  fixtureGroups: { id: number; storeName: string; fixtureGroupAbbreviation: string }[]
  plans: Feature[]
  /** The associates who confirmed an item's features, oldest first. */
  confirmations: { itemId: string; loginName: string }[]
  /** By the cookie that the service sent. */
  sessions: Record<string, { loginName: string; until: number }>
}

interface Department {
  number: number
  name: string
}

interface Feature {
  featureId: number
  featureName: string
  eventName: string
  fixtureType: string
  /** "New" until an associate has set up the feature. */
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

declare module '../store.ts' {
  interface Store {
    featureSpace: FeatureSpace
  }
}

export const flags = ['@UA-FSS']

export const records = ({ items }: Store): Pick<Store, 'featureSpace'> => ({
  featureSpace: newFeatureSpace(items),
})

const SESSION_MS = 15 * 60_000
const MOMENT =
  /^\d\d (Jan|Feb|Mar|Apr|May|Jun|Jul|Aug|Sep|Oct|Nov|Dec) \d{4} ([01]\d|2[0-3]):[0-5]\d:[0-5]\d$/

const service = { domain: 'FeatureSpace', takes: 'nothing' } as const

/** Authorizes an associate and sends a cookie, which the other operations ask for. */
const authorize: Operation = (request, store) => {
  const { featureSpace, site } = store
  const reply = restOperation({
    ...service,
    method: 'POST',
    path: '/mfe-services/api/user/authorize',
    check: checkHash,
    answer({ storeNumber, loginName }) {
      if (storeNumber !== Number(site)) throw new Refusal(`This is store ${site}, not ${storeNumber}`, 403)
      if (!loginName) throw new Refusal('Nobody asks to be authorized')
      const until = Date.now() + SESSION_MS
      featureSpace.sessions = { ...featureSpace.sessions, [cookieOf(loginName)]: { loginName, until } }
    },
  })(request, store)
  if (!reply) return
  const cookie = `${cookieOf(JSON.parse(request.body).loginName)}; Path=/; HttpOnly`
  return { ...reply, headers: { ...reply.headers, 'set-cookie': cookie } }
}

const cookieOf = (loginName: string) => `mfe=${encodeURIComponent(loginName)}`

/** An operation that needs a signature and the cookie of an authorized associate. */
const operation = (
  method: 'GET' | 'POST',
  path: string,
  answer: (fields: Fields, space: FeatureSpace, store: Store) => object,
) =>
  restOperation({
    ...service,
    method,
    path: `/mfe-services/api/${path}`,
    check(request, store) {
      checkHash(request)
      sessionOf(request, store)
    },
    answer: (fields, store, request) =>
      answer({ ...fields, loginName: sessionOf(request, store).loginName }, store.featureSpace, store),
  })

export const operations: Operation[] = [
  authorize,

  operation('GET', 'departments', (_, { departments }) => departments),

  operation('GET', 'fixturegroups', (_, { fixtureGroups }) => fixtureGroups),

  operation('GET', 'feature/list/ready', (search, space) =>
    found({ ...search, date: new Date().toISOString().slice(0, 10) }, space),
  ),

  operation('GET', 'feature/list/:date', (search, space) => {
    if (!/^\d{4}-\d\d-\d\d$/.test(search.date)) throw new Refusal(`"${search.date}" is no date here`)
    return found(search, space)
  }),

  operation('GET', 'feature/item/:item/v2', ({ item }, { plans }, { items }) => {
    const known = findItem(items, item)
    if (!known) return [{ isValidItem: false, featureId: 0 }]
    const { upc, itemNbr: itemId, description } = known
    const own = { upc, itemId, description, isValidItem: true }
    const features = plans.filter((feature) => holds(feature, upc))
    return features.length
      ? features.map((feature) => ({ ...own, featureId: feature.featureId, feature }))
      : [{ ...own, featureId: 0 }]
  }),

  operation('GET', 'feature/:id/v2', ({ id }, { plans }) =>
    plans.filter(({ featureId }) => featureId === Number(id)),
  ),

  operation('POST', 'feature/confirm/v2', ({ itemIds, loginName }, space, { items }) => {
    if (!Array.isArray(itemIds) || !itemIds.length) throw new Refusal('itemIds must be a list')
    const known = itemIds.map((id) => findItem(items, id)?.upc)
    const scanned = space.plans.filter((feature) => known.some((upc) => upc && holds(feature, upc)))
    const fresh = scanned.filter(({ featureStatus }) => featureStatus === 'New')
    const answer = {
      featuresScanned: itemIds.length,
      newHomeOfficeFeatures: fresh.length,
      continuingHomeOfficeFeatures: scanned.length - fresh.length,
      otherFeatures: scanned.length ? 0 : 1,
      invalidItemIds: itemIds.filter((_, place) => !known[place]),
      relatedItems: scanned.flatMap(upcsOf).map((upc) => findItem(items, upc)!.itemNbr),
    }
    for (const feature of fresh) feature.featureStatus = 'Set'
    space.confirmations.push(...itemIds.map((itemId) => ({ itemId: String(itemId), loginName })))
    return answer
  }),

  operation('POST', 'feature/:id/assess/:stars', ({ id, stars }, { plans }) => {
    if (!/^[1-5]$/.test(stars)) throw new Refusal(`${stars} is no number of stars`)
    if (!plans.some(({ featureId }) => featureId === Number(id))) throw new Refusal('No such feature', 404)
    return {}
  }),
]

const holds = (feature: Feature, upc: string) => upcsOf(feature).includes(upc)

const upcsOf = ({ featureItems }: Feature) =>
  featureItems.flatMap((item) => [item, ...item.assortmentItems]).map(({ upc }) => upc)

/** The features on display on a day, in some departments and on one group of fixtures or all. */
function found({ date, departments = [], fixtureType }: Fields, { plans, fixtureGroups }: FeatureSpace) {
  const wanted = [departments].flat().map(Number)
  const group = fixtureGroups.find(({ id }) => id === Number(fixtureType))
  return plans.filter(
    ({ startDate, endDate, department, fixtureType }) =>
      startDate.slice(0, 10) <= date &&
      date <= endDate.slice(0, 10) &&
      wanted.includes(department.number) &&
      (!group || fixtureType === group.storeName),
  )
}

function sessionOf({ headers }: SimulatedRequest, { featureSpace }: Store) {
  const session = featureSpace.sessions[/mfe=[^;]+/.exec(headers.cookie ?? '')?.[0] ?? '']
  if (!session || session.until < Date.now()) throw new Refusal('Nobody is authorized', 403)
  return session
}

function checkHash(request: SimulatedRequest) {
  const { method, url, headers, body } = request
  const moment = headers.exactmoment ?? ''
  if (!MOMENT.test(moment)) throw new Refusal(`"${moment}" is no ExactMoment`, 401)
  const digest = method === 'POST' ? createHash('sha256').update(body).digest('base64') : ''
  const path = url.slice(settings.services.FeatureSpace.length)
  const Hash = createHmac('sha256', settings.featureSpaceApiKey)
    .update(`${method}${digest}application/json${moment}${path}`)
    .digest('base64')
  checkHeaders(request, { ApiKey: settings.featureSpaceApiKey, Hash }, 401)
}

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

const newFeatureSpace = (items: Item[]): FeatureSpace => ({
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

/** Plans for the weeks around today, so that there is always a feature to set, to keep and to clear. */
function newPlans(items: Item[]): Feature[] {
  const of = (department: string) => items.filter((item) => item.acctDeptNbr === department)
  const [oats, ...groceries] = of('92')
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

/** A day of a week from now. Weeks begin on a Saturday. */
function weeksFromNow(weeks: number, day: number) {
  const today = new Date()
  const date = new Date(today.getFullYear(), today.getMonth(), today.getDate(), 12)
  date.setDate(date.getDate() - ((date.getDay() + 1) % 7) + weeks * 7 + day)
  return `${date.toISOString().slice(0, 10)}T00:00:00`
}

/** A picture of shelves with the feature's name above them. */
function picture(name: string) {
  const shelf = (y: number) => `<path d="M20 ${y}h280v8H20z" fill="#8a5a2b"/>`
  const boxes = (y: number, colour: string) =>
    [30, 85, 140, 195, 250].map((x) => `<path d="M${x} ${y}h42v34H${x}z" fill="${colour}"/>`).join('')
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 200"><path d="M0 0h320v200H0z" fill="#f3e9d8"/><text x="160" y="34" font-family="sans-serif" font-size="22" text-anchor="middle">${name}</text>${boxes(56, '#c0392b')}${shelf(90)}${boxes(106, '#2d6da3')}${shelf(140)}${boxes(156, '#3b8132')}${shelf(190)}</svg>`
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`
}
