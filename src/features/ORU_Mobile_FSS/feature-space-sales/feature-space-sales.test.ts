/*
 * Drives the screens as an associate would, by taps, typing and scans, against a back end that the
 * test kit simulates. Before each test, a store is entered on a fixed date with the same five
 * plans. A test then prepares faults or held answers, acts, and waits for words on the screen, as
 * results arrive asynchronously. Several tests also count the requests sent, to prove that
 * something was asked once, again or not at all.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvServiceManager } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { useLanguage } from '@/core/text'
import { user } from '@/core/user'
import {
  answer,
  backEnd,
  choose,
  edit,
  enterStore,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import { putOnFeature } from './core/put-on-feature'
import { rateFeature } from './core/rate-feature'

const oats = '01234567890'
/**
 * Twelve numbers, from 05555001000 to 05555001011: enough to fill the limit of five requests at a
 * time twice, with two left over.
 */
const others = Array.from({ length: 12 }, (_, place) => `0555500${1000 + place}`)

/**
 * `more` is spread last, so it replaces defaults such as the status `New` or the empty list of
 * items.
 */
const plan = (featureId: number, number: number, startDate: string, endDate: string, more = {}) => ({
  featureId,
  featureName: `Feature ${featureId}`,
  eventName: 'Event',
  fixtureType: 'Front Endcap',
  featureStatus: 'New',
  imageUrl: '',
  startDate: `${startDate}T00:00:00`,
  endDate: `${endDate}T00:00:00`,
  department: { number, name: 'TOYS' },
  spaceDepartment: { number, name: 'TOYS' },
  additionalItemDepartments: [],
  featureItems: [],
  ...more,
})

/**
 * One display that holds the twelve others, so a feature with it has 13 different items to load
 * quantities for.
 */
const assortment = {
  upc: oats,
  itemId: '123456',
  description: 'Oats Display',
  assortmentItems: others.map((upc) => ({ upc, legacyId: upc, description: `Item ${upc}` })),
}

beforeEach(async () => {
  // Only the date is faked. Timers stay real, so waiting works as usual. The weeks and groups
  // expected below depend on this day.
  vi.useFakeTimers({ now: new Date('2025-12-19T15:00:00'), toFake: ['Date'] })
  await enterStore({
    // A new user for each test, as the service remembers former ones.
    user: { userid: `somebody${Math.random()}` },
    items: others.map((upc, place) => ({ upc, onHandQty: 100 + place })),
  })
  // The fiscal week of the faked day begins on December 13. Plan 1 starts in it, plan 2 ends in
  // it, and plans 3 to 5 began earlier and go on.
  Object.assign(backEnd.store.featureSpace, {
    plans: [
      plan(1, 7, '2025-12-13', '2026-01-16'),
      plan(2, 7, '2025-11-22', '2025-12-19'),
      plan(3, 7, '2025-11-22', '2026-01-16', { featureStatus: 'Set' }),
      plan(4, 14, '2025-11-22', '2026-02-20'),
      plan(5, 92, '2025-11-22', '2026-02-20', { featureItems: [assortment] }),
    ],
  })
})
// The faked date would otherwise outlast the test.
afterEach(() => void vi.useRealTimers())

/**
 * Returns what follows `part` in the URL of each request that contains it, such as the query after
 * a path.
 */
const asked = (part: string) =>
  backEnd.requests.filter(({ url }) => url.includes(part)).map(({ url }) => url.split(part)[1])
const buttonWith = (words: string) =>
  [...document.querySelectorAll('button')].find(
    ({ textContent, offsetParent }) => textContent!.includes(words) && offsetParent !== undefined,
  )!

async function chooseDepartment(phrase: string, department: string) {
  // `expect.fail` throws, and `vi.waitFor` tries again until the function no longer does, so this
  // waits until the form has rendered its field.
  const field = await vi.waitFor(
    () => document.querySelector<HTMLInputElement>('input[placeholder="Type a department"]') ?? expect.fail(),
  )
  await edit(field, phrase)
  await tap(department)
}

test('opening the tasks authorizes the associate; if that fails, the tasks can still be used', async () => {
  backEnd.spoilNext({ status: 500 }, 'authorize')
  await open('featureSpaceSales')
  await reads('Error Loading')
  await answer('OK')
  await tap('View Feature Details')
  await opened('fss-feature-details-scan')
})

test('features ready to set are grouped by their weeks, and load without a new search next time', async () => {
  await open('fss-readytoset')
  await reads('All Fixture Types')
  await tap('Apply')
  await reads('Select at least one department')
  // Without a department, `apply` returns before it keeps the choice or sends a request.
  expect(asked('/list/ready')).toEqual([])
  await chooseDepartment('7', '7 TOYS')
  await tap('Apply')
  await reads(/NEW THIS WEEK.*Feature 1.*ENDING.*Feature 2.*CONTINUING.*Feature 3/)
  await screens.back()
  await open('fss-readytoset')
  await reads('Feature 1')
  // The first request came from Apply. The second was sent on opening the screen again, as
  // departments and fixture were then both in the app cache.
  expect(asked('/list/ready')).toEqual(Array(2).fill('?departments=7&fixtureType=null'))

  await tap('Edit')
  await tap('Remove 7')
  await chooseDepartment('house', '14 HOUSEWARES')
  backEnd.spoilNext({ status: 500 })
  await tap('Apply')
  await reads(/14 HOUSEWARES.*An error occurred while getting Ready to Set ?Try Again/)
  // Features of department 7 left in sight would seem to belong to department 14.
  expect(textInSight()).not.toContain('Feature')
  await tap('Try Again')
  await reads('Feature 4')
})

test('a search continues while the fixture groups load, and can be changed after a cancelled wait', async () => {
  const groupsArrive = backEnd.hold('fixturegroups')
  await open('fss-readytoset')
  await chooseDepartment('7', '7 TOYS')
  // Without a loaded fixture group, `choice` sends 0 as the fixture.
  let featuresArrive = backEnd.hold('fixtureType=0')
  await tap('Apply')
  groupsArrive()
  // The fixture is now set while the search is still under way. The form closes nevertheless,
  // because `chosen` writes a missing fixture as 'null', which is also what a search for all types
  // sends.
  await reads('All Fixture Types')
  featuresArrive()
  await reads('Feature 1')

  await tap('Edit')
  featuresArrive = backEnd.hold('fixtureType=null')
  await tap('Apply')
  await tap('Cancel')
  // Changes the search after the cancelled wait, so `chosen` no longer equals what was asked. When
  // the old answer arrives, the form has to stay open, or the next department could not be typed.
  await tap('Remove 7')
  featuresArrive()
  // Gives the late answer time to be handled before the form is used again.
  await new Promise((resolve) => setTimeout(resolve))
  await chooseDepartment('house', '14 HOUSEWARES')
  await tap('Apply')
  await reads('Feature 4')
})

test('the back key closes the form and shows the former search', async () => {
  await open('fss-readytoset')
  await chooseDepartment('7', '7 TOYS')
  await tap('Apply')
  await reads('Feature 1')
  await tap('Edit')
  await tap('Remove 7')
  await chooseDepartment('house', '14 HOUSEWARES')
  screens.pressBack()
  await reads(/7 TOYS.*Feature 1/)
  expect(textInSight()).not.toContain('HOUSEWARES')
  // The answer to the former search is still held by the screen, so going back needs no second
  // request.
  expect(asked('/list/ready')).toHaveLength(1)
  // With the form closed, the screen's own back handler returns false, and the screen is left.
  // Opening it again shows department 7, since going back has also restored the choice in the app
  // cache.
  screens.pressBack()
  await open('fss-readytoset')
  await reads(/7 TOYS.*Feature 1/)
})

test('a chosen week of the next fiscal year is remembered', async () => {
  await open('fss-viewallfeatures')
  const weeks = await vi.waitFor(() => document.querySelectorAll('select')[1] ?? expect.fail())
  // Four weeks before the current week 46 and eleven after it. The year has 52 weeks here, so week
  // 1 follows.
  expect([...weeks.options].map(({ text }) => Number(text))).toEqual([
    ...[42, 43, 44, 45, 46, 47, 48, 49, 50, 51, 52],
    ...[1, 2, 3, 4, 5],
  ])
  expect(weeks.value).toBe('46')
  await chooseDepartment('toy', '7 TOYS')
  weeks.value = '3'
  // Setting `value` in a script fires no event, so the page would not notice the new week.
  weeks.dispatchEvent(new Event('change'))
  backEnd.spoilNext({ status: 500 }, '=null')
  await tap('Apply')
  await reads('An error occurred while getting the features')
  await tap('Apply')
  await reads(/Week 3 ?Edit ?No features found/)
  await screens.back()
  await open('fss-viewallfeatures')
  await reads('No features found')
  // One request failed, one came from the second Apply and one from opening the screen again. Week
  // 3 starts nine weeks after December 13, which is February 14 of the next year.
  expect(asked('/feature/list/')).toEqual(Array(3).fill('2026-02-14?departments=7&fixtureType=null'))
})

test('if the lists of the search form fail to load, they can be loaded again', async () => {
  for (const list of ['departments', 'fixturegroups']) backEnd.spoilNext({ status: 500 }, list)
  await open('fss-readytoset')
  await reads(/getting the list of departments ?Try Again.*getting the fixture types ?Try Again/)
  // Each list has failed on its own and is loaded again on its own, hence two taps.
  await tap('Try Again')
  await tap('Try Again')
  await chooseDepartment('7', '7 TOYS')
})

test('an item shows its features, and on-hand quantities load five at a time', async () => {
  let arrive!: () => void
  // The promise runs its callback at once, so `arrive` is set before anything can call it.
  const held = new Promise<void>((resolve) => (arrive = resolve))
  for (let call = 0; call < 5; call++) backEnd.spoilNext(held, 'GetProductOffering')
  await open('fss-feature-details', { id: oats })
  await reads(/Oats Display.*\+ 2 More Items/)
  // The feature has 13 items, but while five answers are held, `fiveAtOnce` starts no sixth
  // request.
  await vi.waitFor(() => expect(backEnd.sent('GetProductOffering')).toHaveLength(5))
  // Ten of the twelve items are listed, and the other two are only counted, so the eleventh number
  // is not in sight.
  expect(textInSight()).not.toContain(others[10])

  // Requests that opening another screen has cancelled are sent again.
  buttonWith('More').click()
  await opened('item-lookup')
  arrive()
  await screens.back()
  await reads(new RegExp(`${others[0]} ?100.*${others[9]} ?109`))
  expect(textInSight()).toMatch(/On Hand ?10 ?Initial Qty/)
})

test('an item in several features shows its quantity in each, after a single request', async () => {
  const { plans } = backEnd.store.featureSpace
  // `plans` is the store's own array, so the back end finds the added plan too.
  plans.push(plan(6, 93, '2025-11-22', '2026-02-20', { featureItems: [assortment] }))
  await open('fss-feature-details', { id: oats })
  await tap(/Feature 5/)
  await tap(/Feature 6/)
  const quantity = `${others[0]} ?100`
  await reads(new RegExp(`${quantity}.*${quantity}`))
  const asked = () => backEnd.sent('GetProductOffering').filter(({ body }) => body.includes(others[0]!))
  // `useOnHand` requests each number once and then sets the quantity on every item that has it, in
  // both features.
  expect(asked()).toHaveLength(1)
})

test('departments are found by their names in the associate’s language and by those of the chain', async () => {
  await open('fss-readytoset')
  await useLanguage('es')
  const field = await vi.waitFor(() => document.querySelector<HTMLInputElement>('input') ?? expect.fail())
  for (const phrase of ['jugue', '7 toy']) {
    await edit(field, phrase)
    await reads('7 JUGUETES')
    // Empties the field and waits until the match is gone. Otherwise the result for the first
    // phrase could pass for that of the second.
    await edit(field, '', 0, field.value.length)
    await vi.waitFor(() => expect(textInSight()).not.toContain('JUGUETES'))
  }
  // Later tests look for English words.
  await useLanguage('en')
})

test('an item in no feature shows alone, and a failure after a scan leads back', async () => {
  backEnd.store.featureSpace.plans = []
  await open('fss-feature-details', { id: others[0] })
  await reads(/No Home Office Feature Details Found.*On Hand ?Initial Qty/)
  // Quantities are loaded for the items of features only, and here there are none.
  expect(backEnd.sent('GetProductOffering')).toEqual([])
  backEnd.store.featureSpace.plans = [plan(5, 92, '2025-11-22', '2026-02-20', { featureItems: [assortment] })]
  // This is the item already on the screen, so its features are loaded again and no further screen
  // opens.
  broadcast('scanned', others[0])
  await reads('Feature 5')
  await open('fss-feature-details', { id: '99' })
  await reads('Found')
  // An unknown item, unlike one that is merely in no feature, leaves `item` undefined, so none of
  // its data shows.
  expect(textInSight()).not.toContain('UPC')
  await open('fss-feature-plan-details', { pid: 77 })
  await reads('No Home Office Feature Details Found')
  // A page of HTML in place of the data counts as a failure, just like an error status.
  for (const fault of [{ status: 500 }, { body: '<html>Sign in</html>' }]) {
    backEnd.spoilNext(fault, '/5/v2')
    await open('fss-feature-plan-details', { pid: 5 })
    await reads(/An error occurred while getting the item information ?Try Again/)
    await tap('Try Again')
    await reads('Feature 5')
    await screens.back()
  }

  backEnd.spoilNext({ status: 500 }, 'v2')
  await open('fss-feature-details', { id: oats })
  await reads('An error occurred while getting the item information')
  await answer('OK')
  // The screen for plan 77 is the one behind, as both visits to plan 5 were left by going back.
  await opened('fss-feature-plan-details')
})

test('the back arrow skips all scans in a row, and stops at the screen before them', async () => {
  await open('fss-readytoset')
  const scan = async (id: string) => {
    broadcast('scanned', id)
    await opened('fss-feature-details', { id })
  }
  await scan('1')
  screens.pressBack()
  await opened('fss-readytoset')
  await scan('2')
  await scan('3')
  // The screen behind item 3 is that of item 2, so the back arrow passes both.
  screens.pressBack()
  await opened('fss-readytoset')
  await open('fss-feature-plan-details', { pid: 5 })
  await reads('Feature 5')
  await scan('1')
  // Only one scan lies above the chosen feature, so this goes back a single step.
  screens.pressBack()
  await opened('fss-feature-plan-details')
  await scan('1')
  await scan('2')
  // After two scans in a row, `backPast` skips both details states, and with them the feature that
  // was chosen before the scans.
  screens.pressBack()
  await opened('fss-readytoset')
})

test('going back from an item of a scanned feature leads to the tasks', async () => {
  await open('featureSpaceSales')
  await open('fss-readytoset')
  await open('fss-feature-details', { id: oats })
  await open('item-lookup', { upc: oats })
  screens.pressBack()
  await opened('featureSpaceSales')
})

/**
 * The figures are, in this order, all scanned features, new ones, continuing ones and others.
 */
const confirmed = (relatedItems: string[], ...figures: number[]) => ({
  body: JSON.stringify({
    featuresScanned: figures[0],
    newHomeOfficeFeatures: figures[1],
    continuingHomeOfficeFeatures: figures[2],
    otherFeatures: figures[3],
    relatedItems,
  }),
})

test('every scan confirms a feature, and the summary adds up the confirmed ones', async () => {
  await open('fss-readytoset')
  await open('fss-feature-confirmation', { retRoute: 'fss-readytoset' })
  backEnd.spoilNext(confirmed([], 2, 1, 1, 0), 'v2')
  backEnd.spoilNext(confirmed([], 1, 0, 1, 1), 'v2')
  backEnd.spoilNext({ status: 500 }, 'v2')
  // The scans don't wait for each other. The first two add up to 3 scanned, 1 new, 2 continuing
  // and 1 other. The third fails and adds nothing.
  for (const upc of ['1', '2', '3']) broadcast('scanned', upc)
  await reads(/Error Confirming Set ?3/)
  await reads(/2 ?added/)
  expect(backEnd.sent('v2').map(({ body }) => body)).toEqual(
    ['1', '2', '3'].map((upc) => JSON.stringify({ itemIds: [upc] })),
  )
  await answer('OK')
  await tap('Finished Scanning')
  await reads(
    /Features Scanned ?3.*Home Office Features ?3 ?1 new ?2 continued.*Additional Features Scanned ?1/,
  )
  await tap('finish')
  expect(told()).toBe('Complete')
  await opened('fss-readytoset')
})

test('without a confirmed scan, "Finished Scanning" is not offered', async () => {
  await open('fss-feature-confirmation')
  backEnd.spoilNext({ status: 500 }, 'v2')
  // The two scans fail in different ways: the first gets an error status, while the second is
  // answered, but its item is unknown to the store. Neither may raise the count.
  for (const upc of [oats, '4711']) {
    broadcast('scanned', upc)
    await reads(new RegExp(`Error Confirming Set ?${upc}`))
    await answer('OK')
  }
  await reads('Scan or enter UPC')
  expect(textInSight()).not.toContain('Finished Scanning')
})

test('failed related items are sent again, and a message names those that keep failing', async () => {
  await open('featureSpaceSales')
  await open('fss-feature-confirmation')
  const [lost, late] = others.map((upc) => backEnd.store.items.find((item) => item.upc === upc)!.itemNbr)
  // The two items take turns, so the first, third and fifth faults hit `lost`, which is then given
  // up after three failures. The second and fourth hit `late`, whose third request succeeds. That
  // makes six requests.
  const spoilt = [{ status: 500 }, { status: 500 }, { status: 0 }, { body: '<html></html>' }, { status: 500 }]
  for (const fault of spoilt) backEnd.spoilNext(fault, 'addItemToFeature')
  backEnd.spoilNext(confirmed([lost!, late!], 1, 1, 0, 0), 'v2')
  broadcast('scanned', oats)
  await tap('Finished Scanning')
  await tap('finish')
  await reads(`do not show these items as on feature: ${lost}`)
  expect(textInSight()).not.toContain(late)
  expect(backEnd.sent('addItemToFeature')).toHaveLength(6)
  await answer('OK')
  // The finished confirmation screen is skipped on the way back.
  await opened('main-sales-floor-tool')
  await screens.back()
  await opened('featureSpaceSales')
})

test('all related items are put on feature, five at a time, even after the associate has moved on', async () => {
  await open('fss-feature-confirmation')
  const numbers = others.map((upc) => backEnd.store.items.find((item) => item.upc === upc)!.itemNbr)
  let arrive!: () => void
  const held = new Promise<void>((resolve) => (arrive = resolve))
  for (let call = 0; call < 5; call++) backEnd.spoilNext(held, 'addItemToFeature')
  backEnd.spoilNext(confirmed(numbers, 1, 1, 0, 0), 'v2')
  broadcast('scanned', oats)
  await vi.waitFor(() => expect(backEnd.sent('addItemToFeature')).toHaveLength(5))
  await tap('Finished Scanning')
  await tap('finish')
  await opened('main-sales-floor-tool')
  broadcast('scanned', oats)
  await opened('item-lookup')
  // The other seven items wait for a free place in the queue, not for a screen. Opening another
  // screen neither cancels nor starts anything here.
  expect(backEnd.sent('addItemToFeature')).toHaveLength(5)
  arrive()
  await vi.waitFor(() => expect(backEnd.sent('addItemToFeature')).toHaveLength(12))
  await vi.waitFor(() =>
    expect(backEnd.store.items.filter(({ itemNbr }) => numbers.includes(itemNbr))).toEqual(
      Array(12).fill(expect.objectContaining({ isOnFeature: true })),
    ),
  )
})

test('related items that the end of the app has interrupted are put on feature when Features opens again', async () => {
  await open('fss-feature-confirmation')
  const numbers = others.map((upc) => backEnd.store.items.find((item) => item.upc === upc)!.itemNbr)
  const areOnFeature = () =>
    backEnd.store.items.filter(({ itemNbr, isOnFeature }) => isOnFeature && numbers.includes(itemNbr)).length
  let arrive!: () => void
  const held = new Promise<void>((resolve) => (arrive = resolve))
  for (let call = 0; call < 5; call++) backEnd.spoilNext(held, 'addItemToFeature')
  backEnd.spoilNext(confirmed(numbers, 1, 1, 0, 0), 'v2')
  broadcast('scanned', oats)
  await vi.waitFor(() => expect(backEnd.sent('addItemToFeature')).toHaveLength(5))
  // An item leaves the device's list only when its request has ended, so this copy still holds all
  // twelve.
  const onDevice = { ...localStorage }
  arrive()
  // The queue has to finish first, because an item that is still in `queued` would not join it
  // again below.
  await vi.waitFor(() => expect(areOnFeature()).toBe(12))

  // The app has ended before any of them was answered.
  for (const item of backEnd.store.items) item.isOnFeature = false
  // Puts the list back as it was when the app is supposed to have ended. Opening the tasks has to
  // pick it up from there.
  Object.assign(localStorage, onDevice)
  await open('featureSpaceSales')
  await vi.waitFor(() => expect(areOnFeature()).toBe(12))
})

test('signing out waits for a confirmation, but not for its related items', async () => {
  // A display without further items leaves a single related item, which keeps the requests
  // countable.
  const lonely = { featureItems: [{ ...assortment, assortmentItems: [] }] }
  Object.assign(backEnd.store.featureSpace, { plans: [plan(5, 92, '2025-11-22', '2026-02-20', lonely)] })
  await open('fss-feature-confirmation')
  const former = user.getUser()
  let confirm!: () => void
  let fail!: () => void
  backEnd.spoilNext(new Promise<void>((resolve) => (confirm = resolve)), 'v2')
  backEnd.spoilNext(new Promise<void>((_, reject) => (fail = reject)), 'addItemToFeature')
  // Together with the rejected request, there are six faults: three use up the tries of the first
  // item, and three those of item 4711 below.
  for (let more = 0; more < 5; more++) backEnd.spoilNext({ status: 500 }, 'addItemToFeature')
  broadcast('scanned', oats)
  await vi.waitFor(() => expect(backEnd.sent('v2')).toHaveLength(1))
  // Not awaited yet, as the handover waits for the confirmation that is still held.
  const comesIn = user.updateUser({ userId: 'next' })
  confirm()
  await comesIn
  expect(user.getUser().userid).toBe('next')
  fail()
  await vi.waitFor(() => expect(backEnd.sent('addItemToFeature')).toHaveLength(3))
  // The associate is stored with each queued item, so later tries are still sent in the name of
  // the former one.
  for (const { body } of backEnd.sent('addItemToFeature')) expect(body).toContain(former.userid)

  backEnd.spoilNext(confirmed(['4711'], 1, 1, 0, 0), 'v2')
  broadcast('scanned', oats)
  await reads('do not show these items as on feature: 4711')
  // The item of the former associate has failed too, but the next one is not told about it.
  expect(textInSight()).not.toContain('123456')
})

test('related items are sent again if a handover of the device cancels their request', async () => {
  const { userid } = user.getUser()
  vi.useFakeTimers()
  // This request never ends by itself, so it holds up the handover until it is cancelled.
  const stuck = $kvServiceManager.orCancelled(new Promise(() => {}))
  $oruLoading.quietly(stuck).catch(() => {})
  void user.updateUser({ userId: 'next' })
  await vi.advanceTimersByTimeAsync(10_000)
  // The request gets no answer, so it is still under way when the handover cancels what is
  // running.
  backEnd.spoilNext('silence', 'addItemToFeature')
  void putOnFeature(['123456'])
  await vi.advanceTimersByTimeAsync(6000)
  vi.useRealTimers()
  expect(user.getUser().userid).toBe('next')
  // The cancelled request and its repetition both name the former associate. A cancellation does
  // not count as one of the three failures.
  expect(backEnd.sent('addItemToFeature').map(({ body }) => body.includes(userid))).toEqual([true, true])
})

test('rating a feature sends the chosen number of stars', async () => {
  const feature = { featureId: 1, assessmentId: undefined }
  await open('fss-readytoset')
  void rateFeature(feature)
  await choose('★★★★☆')
  await answer('Confirm')
  await reads('Thank you for your feedback')
  // The rating is part of the path, and the feature object takes it over once the request has
  // succeeded.
  expect([asked('/api/feature/'), feature.assessmentId]).toEqual([['1/assess/4'], 4])
})
