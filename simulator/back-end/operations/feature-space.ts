/*
 * Lets a user sign in, then tells which features stand on a day or hold an item, and takes
 * confirmations and ratings. Every operation checks the request's signature, and all but
 * `authorize` also ask for a live session. `authorize` files the session under the very cookie
 * text it sends out, and `sessionOf` finds it again by that text. The local `operation` hands the
 * session's login name on to the answers, and `found` does the filtering for both lists by date.
 */
import { createHash, createHmac } from 'node:crypto'
import type { Store } from '../../store.ts'
import type { Feature, FeatureSpace } from '../../store/feature-space.ts'
import { findItem } from '../../store/item.ts'
import { Refusal, type SimulatedRequest } from '../../types.ts'
import { checkHeaders } from '../headers.ts'
import { restOperation, type Operation } from '../operation.ts'
import { settings } from '../settings.ts'
import type { Fields } from '../shape.ts'

/**
 * Fifteen minutes, or 900,000 ms, counted from the authorization. Later requests do not extend it.
 */
const SESSION_MS = 15 * 60_000
/**
 * Two-digit day, English month name and 24-hour time, as in "05 Mar 2027 14:30:00". A day written
 * as "5" is refused.
 */
const MOMENT =
  /^\d\d (Jan|Feb|Mar|Apr|May|Jun|Jul|Aug|Sep|Oct|Nov|Dec) \d{4} ([01]\d|2[0-3]):[0-5]\d:[0-5]\d$/

const service = { domain: 'FeatureSpace', takes: 'nothing' } as const

/** Who is authorized goes on with a cookie. */
const authorize: Operation = (request, store) => {
  const { featureSpace, site } = store
  // Built and called on the spot, so that `answer` can use this store's values and the finished
  // reply can still be given a cookie.
  const reply = restOperation({
    ...service,
    method: 'POST',
    path: '/mfe-services/api/user/authorize',
    check: checkHash,
    answer({ storeNumber, loginName }) {
      // The request must carry the number as a number: the comparison is strict, so the same
      // digits as text are refused.
      if (storeNumber !== Number(site)) throw new Refusal(`This is store ${site}, not ${storeNumber}`, 403)
      if (!loginName) throw new Refusal('Nobody asks to be authorized')
      const until = Date.now() + SESSION_MS
      // Authorizing the same name again replaces its entry, and its time starts anew.
      featureSpace.sessions = { ...featureSpace.sessions, [cookieOf(loginName)]: { loginName, until } }
      return { authorized: true }
    },
  })(request, store)
  // Leaves before the body is parsed for the login name; without a reply there is nothing to add a
  // cookie to.
  if (!reply) return
  // Only the part before the first semicolon is the key of the session. A client keeps the
  // attributes after it and does not send them back.
  const cookie = `${cookieOf(JSON.parse(request.body).loginName)}; Path=/; HttpOnly`
  return { ...reply, headers: { ...reply.headers, 'set-cookie': cookie } }
}

/**
 * The encoding matters for reading it back: a semicolon in a name becomes %3B, so the pattern in
 * `sessionOf`, which stops at a semicolon, still gets the whole name.
 */
const cookieOf = (loginName: string) => `mfe=${encodeURIComponent(loginName)}`

/** Asks for a signature and for somebody who was authorized. */
const operation = (
  method: 'GET' | 'POST',
  path: string,
  answer: (fields: Fields, space: FeatureSpace, store: Store) => object,
) =>
  restOperation({
    ...service,
    method,
    path: `/mfe-services/api/${path}`,
    // The signature comes first, so a bad one gives 401 even when nobody is authorized, which
    // would give 403.
    check(request, store) {
      checkHash(request)
      sessionOf(request, store)
    },
    // The session's `loginName` is spread last and so wins over one sent in the request.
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
    // The shape has to be exact because `found` compares dates as text.
    if (!/^\d{4}-\d\d-\d\d$/.test(search.date)) throw new Refusal(`"${search.date}" is no date here`)
    return found(search, space)
  }),

  operation('GET', 'feature/item/:item/v2', ({ item }, { plans }, { items }) => {
    const known = findItem(items, item)
    // A `featureId` of 0 stands for no feature. `isValidItem` tells an unknown item from a known
    // one that is in no feature.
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
    // Keeps one place per id, undefined for an unknown one; `invalidItemIds` below relies on the
    // places lining up.
    const known = itemIds.map((id) => findItem(items, id)?.upc)
    const scanned = space.plans.filter((feature) => known.some((upc) => upc && holds(feature, upc)))
    // Must be picked out before the status changes further down, since that change removes the
    // mark it looks for.
    const fresh = scanned.filter(({ featureStatus }) => featureStatus === 'New')
    // `featuresScanned` counts the ids sent, the next two the features met: 3 features with 1 new
    // give 1 and 2. The lookup for `relatedItems` expects every item of a plan to be among the
    // store's items.
    const answer = {
      featuresScanned: itemIds.length,
      newHomeOfficeFeatures: fresh.length,
      continuingHomeOfficeFeatures: scanned.length - fresh.length,
      otherFeatures: scanned.length ? 0 : 1,
      invalidItemIds: itemIds.filter((_, place) => !known[place]),
      relatedItems: scanned.flatMap(upcsOf).map((upc) => findItem(items, upc)!.itemNbr),
    }
    // From now on the feature counts as continuing, so confirming it again reports no new one.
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

/**
 * Flattens one level: each item of the feature, followed by the items of its assortment.
 */
const upcsOf = ({ featureItems }: Feature) =>
  featureItems.flatMap((item) => [item, ...item.assortmentItems]).map(({ upc }) => upc)

/** Those that stand on a day, in some departments and on a group of fixtures or on any. */
function found({ date, departments = [], fixtureType }: Fields, { plans, fixtureGroups }: FeatureSpace) {
  // Accepts a single department as well as a list: 5 becomes [5], and [5, 6] stays. Without
  // departments nothing is wanted, so nothing is found.
  const wanted = [departments].flat().map(Number)
  // A missing or unknown type finds no group, and the condition on fixtures below then falls away.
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
  // Cuts the session's key out of a header with several cookies: "mfe=ann; other=1" gives
  // "mfe=ann".
  const session = featureSpace.sessions[/mfe=[^;]+/.exec(headers.cookie ?? '')?.[0] ?? '']
  // An expired entry stays in the list but is treated like a missing one.
  if (!session || session.until < Date.now()) throw new Refusal('Nobody is authorized', 403)
  return session
}

function checkHash(request: SimulatedRequest) {
  const { method, url, headers, body } = request
  const moment = headers.exactmoment ?? ''
  if (!MOMENT.test(moment)) throw new Refusal(`"${moment}" is no ExactMoment`, 401)
  // Only a POST has its body digested; for other methods this part of the signed text is empty.
  const digest = method === 'POST' ? createHash('sha256').update(body).digest('base64') : ''
  const path = url.slice(settings.services.FeatureSpace.length)
  // The parts follow each other without separators, so a GET is signed as "GETapplication/json",
  // then the moment, then the path without the service's prefix. Any other order or spacing gives
  // a different hash.
  const Hash = createHmac('sha256', settings.featureSpaceApiKey)
    .update(`${method}${digest}application/json${moment}${path}`)
    .digest('base64')
  checkHeaders(request, { ApiKey: settings.featureSpaceApiKey, Hash }, 401)
}
