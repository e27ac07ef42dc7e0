/*
 * Runs the location lookups against a simulated back end, and calls the two readers directly with
 * hand-made replies. The scope object is shared state that outlives each test, so a test sets the
 * values it depends on before it calls a lookup. The simulation also hands out its store and its
 * list of requests, which lets a test change the stock between two calls or look at what was sent.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { ItemLookupServicesPublic } from '../operations/item-lookup'
import { readProductLocations } from './product-locations'
import { readProductsInLocation } from './products-in-location'

const times = { startTime: 1, endTime: 2 }

// The club test leaves 'Tallis' in the shared scope. Without this reset, a test after it would
// read the backroom as sections instead of bins.
beforeEach(() => {
  appScope.isKorvoOrTallis = 'Korvo'
})

// Both kinds of device must give the same results. isBYOD has to agree with the device that the
// simulation is built for.
describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  test('an item has places on the sales floor and in bins, and some bins wait for an audit', async () => {
    const { user, store, requests } = simulatedBackEnd({ device })
    const places = (upc: string) =>
      ItemLookupServicesPublic.GetProductLocations({
        user,
        upc,
        allLocations: true,
        isStoreInAnnualInventory: true,
      })
    // The formatted text doesn't hold the whole plan ID: plan 31013 shows as 0013-0001-0001.
    expect(await places('07013010241')).toMatchObject({
      aisle: [{ formatted: 'A13-1', modulars: [{ planId: '31013', formatted: '0013-0001-0001' }] }],
      modular: [{ formatted: '0013-0001-0001' }],
      feature: [],
      backroom: [{ formatted: '001/002/004', qty: 28, type: 'Case', isAudited: 'false' }],
    })
    // The option goes out under the shorter name isStoreInAnnualInv, and \W+ accepts whatever
    // punctuation stands between the name and its value.
    expect(requests.at(-1)!.body).toMatch(/isStoreInAnnualInv\W+true/)
    // The simulated store is live: a change to its bins shows in the next reply.
    for (const bin of store.bins) bin.isAudited = true
    expect((await places('07013010241')).backroom).toMatchObject([{ isAudited: 'true' }])

    // With neither a sales floor place nor a bin, the lookup rejects, whereas the reader alone
    // would return empty lists.
    store.items[0]!.salesFloor = []
    store.bins = []
    await expect(places(store.items[0]!.upc)).rejects.toMatchObject({ errorCode: '400' })
  })

  test('the items of a modular are listed, and an unknown plan has none', async () => {
    const { user } = simulatedBackEnd({ device })
    const products = (planId: string) => ItemLookupServicesPublic.GetProductsInLocation({ user, planId })
    const placed = await products('31013')
    expect(placed).toHaveLength(6)
    expect(placed[3]).toEqual({
      upc: '07013010652',
      description: 'Paper Plates',
      item: '501300339',
      primeItem: '501300339',
      department: '13',
      category: '13',
      section: '2',
      location: '1',
    })
    expect(await products('7')).toEqual([])
  })
})

test('the gateway can list a single section', async () => {
  appScope.isBYOD = true
  const { user, store } = simulatedBackEnd({ device: 'personal' })
  const { id } = store.sections.find(({ aisle, section }) => aisle === '13' && section === '2')!
  // A plan with a section number and a section ID alone name the same section here, so both must
  // list the same three positions.
  for (const wanted of [{ planId: '31013', modSection: '2' }, { sectionID: id }]) {
    const products = await ItemLookupServicesPublic.GetProductsInLocation({ user, ...wanted })
    expect(products.map(({ location }) => location)).toEqual(['1', '2', '3'])
  }
})

test('each category of a product is combined with each of its positions', () => {
  const [one, ...others] = readProductsInLocation({
    GlobalTradeItem: { gtin: '7', description: 'OATS' },
    ModularLocation: {
      ModularDepartment: { number: '92', ModularCategory: [{ number: '1' }, { number: '2' }] },
      modularSection: [
        { id: '3', modularPosition: { sequenceNumber: '4' } },
        { id: '5', modularPosition: { sequenceNumber: '6' } },
      ],
    },
  })
  expect(one).toMatchObject({ item: '', primeItem: '', department: '92' })
  // Each text joins category, section and position: '134' is category 1, section 3, position 4.
  // The category varies slowest.
  expect([one!, ...others].map((at) => at.category + at.section + at.location)).toEqual([
    '134',
    '156',
    '234',
    '256',
  ])
})

test('a club keeps its stock in sections', async () => {
  const { user } = simulatedBackEnd({ division: '18' })
  appScope.isKorvoOrTallis = 'Tallis'
  appScope.isBYOD = false
  const { backroom } = await ItemLookupServicesPublic.GetProductLocations({
    user,
    itemNbr: '123456',
    isBackroom: true,
  })
  expect(backroom).toMatchObject([{ formatted: 'A92-1', section: { sectionId: '1', sectionQuantity: 4 } }])

  // An empty quantity element means unknown, not 0. toEqual ignores keys that are undefined, so
  // the section may still have the key sectionQuantity.
  const Backroom = { Zone: { id: 'A', Aisle: { id: '92', Section: { id: '1', sectionQuantity: {} } } } }
  const [unknown] = readProductLocations({ Backroom }, times).backroom
  expect(unknown!.section).toEqual({ sectionId: '1' })
})

test('each position is listed once, and features are listed apart', () => {
  const modular = {
    planID: '7',
    ModularDepartment: { ModularCategory: { number: '12' } },
    modularSection: { id: '3', modularPosition: [{ sequenceNumber: '1' }, { sequenceNumber: '2' }] },
  }
  const read = readProductLocations(
    {
      SalesFloor: {
        Zone: {
          id: 'a',
          Aisle: {
            id: '5',
            Section: [
              { id: '1', Modular: modular },
              { id: '2', type: { isFeature: true, name: 'End' }, Modular: modular },
            ],
          },
        },
        Modular: { ...modular, planID: '8' },
      },
    },
    times,
  )
  expect(read.aisle).toMatchObject([
    { formatted: 'A5-1', modulars: [{}, {}], section: { sectionName: null } },
  ])
  // The feature repeats the positions of section 1, which was read first, so none are left for it.
  expect(read.feature).toMatchObject([{ formatted: 'A5-2', modulars: [] }])
  // '71' is plan 7, position 1. Plan 8 comes last because it stands outside the zones, which are
  // read first.
  expect(read.modular.map(({ planId, sequenceNbr }) => planId! + sequenceNbr)).toEqual([
    '71',
    '72',
    '81',
    '82',
  ])
  expect(readProductLocations({}, times)).toEqual({
    aisle: [],
    feature: [],
    modular: [],
    backroom: [],
    ...times,
  })
})
