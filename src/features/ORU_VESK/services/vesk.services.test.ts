/*
 * Checks the markdown services and their adapter against a simulated back end that runs in the
 * same process. The simulator supplies the user to pass to a service and records the requests, so
 * a test can check both the address asked for and the record returned. Some tests call the adapter
 * directly with replies that are hard to provoke. The long test follows one label through its
 * life, and its steps depend on their order, since the barcode made first is used by the later
 * calls.
 */
import { afterEach, expect, test } from 'vitest'
import { settings } from '@/core/settings'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { VeskAdapter } from './adapters/vesk-adapter.service'
import { VeskServices } from './vesk.services'

/**
 * The settings are one shared object, so the environment that a test sets is put back before the
 * next one runs.
 */
const { environment } = settings
afterEach(() => void Object.assign(settings, { environment }))

// The UK has its own service, where the country is written GB. Other countries share an address,
// whose service name differs in certint.
test.each([
  ['UK', 'cert', '/uk/PelkBarcodeRegistryService-app/services/GB/5722/barcodes/4990000123'],
  ['CL', 'cert', '/us/si/nolt/pelkbarcoderegistryservice/CL/5722/barcodes/4990000123'],
  ['CL', 'certint', '/us/si/nolt/vesk/barcoderegistryservice/CL/5722/barcodes/4990000123'],
] as const)('in country %s, environment %s requests labels at %s', async (country, environment, path) => {
  Object.assign(settings, { environment })
  const { user, requests, spoilNext } = simulatedBackEnd({ site: '5722', country })
  const label = { barcode: '4990000123', iteration: 2 }
  // Some replies wrap the record, and fields without a value may be null.
  for (const body of [label, { barcodedata: { ...label, damageCode: null } }]) {
    // The reply has to be set before the call, because it applies to the next request.
    spoilNext({ body: JSON.stringify(body) })
    // Both shapes must give the same record. The null damage code may not survive, as `toEqual`
    // tells null from a missing field.
    expect(await VeskServices.GetVeskItemDetails({ user, veskCode: '4990000123' })).toEqual(label)
  }
  expect(requests[0]!.url).toContain(path)
})

test('the place in the company is requested for unknown stores only, and without signature headers', async () => {
  const placeOf = async (site: string, country: string) => {
    const { user, requests } = simulatedBackEnd({ site, country })
    return { hierarchy: await VeskServices.getStoreHierarchyData({ user }), requests }
  }
  // The empty list of requests proves that the answer came from the built-in table.
  expect(await placeOf('5722', 'UK')).toEqual({
    hierarchy: { market: 935, region: 75, subRegion: 99, subDivision: 'L', baseDivision: 1 },
    requests: [],
  })
  // The same number in the US is another store, which the table lacks, so here the back end is
  // asked.
  const { hierarchy, requests } = await placeOf('5722', 'US')
  expect(hierarchy).toEqual({ market: 118, region: 14, subRegion: 3, subDivision: 'A', baseDivision: 1 })
  expect(Object.keys(requests[0]!.headers).filter((name) => name.startsWith('kvt'))).toEqual([])
  expect(VeskAdapter.adapterStoreHierarchy({ businessUnitDetail: [] })).toBeUndefined()
})

// The third row needs `filled` to drop the null first: Number(null) is 0, which would forbid
// another price, while Number(undefined) is NaN and allows it.
test.each([
  [{ markdownAllowed: 'Yes', priceOverride: 'Yes', overrideVariance: 10 }, true, true],
  [{ markdownAllowed: 'No', priceOverride: 'Yes', overrideVariance: 0 }, false, false],
  [{ priceOverride: 'Yes', overrideVariance: null }, false, true],
  [{}, false, false],
])('the rules %o allow a markdown: %s, and another price: %s', (reply, markdown, priceOverride) => {
  expect(VeskAdapter.adapterItemMarkdownAndPriceOverrideStatus(reply)).toMatchObject({
    markdown,
    priceOverride,
  })
})

// A failure counts as 300 only with both a barcode and the label's print text. The bare text
// "FAIL" has no fields to read, so it ends as 400.
test.each([
  [{ status: 'OK' }, 200],
  ['SUCCESS', 200],
  [{ status: 'FAIL', barcode: 499, cpcl: '! 0' }, 300],
  [{ status: 'FAIL', barcode: '499', cpcl: '' }, 400],
  [{ status: 'FAIL', barcode: null, cpcl: '! 0' }, 400],
  [{}, 400],
  ['FAIL', 400],
])('the reply %o is read as status %i', (reply, statusCode) => {
  expect(VeskAdapter.adapterOrchestrationService(reply).statusCode).toBe(statusCode)
})

test('the label that a markdown prints is found again, printed again, corrected and written off', async () => {
  const { user, store } = simulatedBackEnd({ site: '5722', country: 'UK' })
  const now = '2027-01-04T10:15:30+00:00'
  const item = { itemNumber: 123456, deptNumber: 92, originalPrice: 3.48, iteration: 1 }
  const suggested = await VeskServices.GetCalculationItemMarkdownPrice({
    user,
    data: { ...item, businessUnit: 5722, countryCode: 'UK', quantity: 2, timestamp: now, expiresDays: 0 },
  })
  const entry = {
    createTimestamp: now,
    store: 5722,
    country: 'UK',
    createdBy: user.userid,
    barcode: null,
    originalItemNumber: 123456,
    originalUPC: 1234567890,
    expirationDate: now,
    originalPrice: 3.48,
    sellPrice: suggested.price,
    department: 92,
    itemDesc: 'Oats',
    itemQty: 2,
    totalQuantity: 2,
  }
  const label = { iteration: 1, priceEmbeddedBarcode: false }
  const done = await VeskServices.submitToOrchestrationService({
    user,
    data: {
      ...entry,
      ...label,
      languageCode: 'en-UK',
      eventCode: 1625,
      printerName: 'printer',
      percentage: suggested.percentage,
      pricingModel: suggested.reduction,
      pricePerLb: null,
    },
  })
  // Besides stopping early, this narrows the type: a result with status 400 has no barcode.
  if (done.statusCode !== 200) throw new Error('the label was not printed')
  const { barcode, rawCPCL = '' } = done
  // The registry keeps hundredths, so 3.48 comes back as 348. The UPC returns with its leading
  // zero and the check digit 5.
  expect(await VeskServices.GetVeskItemDetails({ user, veskCode: barcode })).toMatchObject({
    iteration: 1,
    originalUPC: '012345678905',
    originalPrice: 348,
    sellPrice: 244,
  })
  await VeskServices.printVeskBarcode({
    user,
    data: {
      printerName: 'printer',
      printerPort: 6101,
      quantity: 2,
      rawCPCL,
      createdBy: user.userid,
      facility: 'DGTC',
      country: 'UK',
    },
  })
  const corrected = await VeskServices.correctMarkdown({
    user,
    data: { ...entry, ...label, barcode, eventCode: 5625, printerName: '', pricePerLb: 3.48 },
  })
  // Read just before the waste entry, so that the difference of 2 can come from that entry alone.
  const onHand = store.items[0]!.onHandQty
  const wasted = await VeskServices.submitWasteEntryService({
    user,
    data: { ...entry, barcode, eventCode: 1814, sellPrice: 0, damageCode: 4 },
  })
  expect([corrected.status, wasted.status, store.items[0]!.onHandQty]).toEqual([200, 200, onHand - 2])
})

// The set drops duplicates, so a code listed twice would lower the count.
test('every country can be chosen', async () => {
  const countries = await VeskServices.getAllCountry()
  expect(new Set(countries.map(({ alpha2Code }) => alpha2Code)).size).toBe(250)
})
