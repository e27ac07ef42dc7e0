/*
 * Pins down the rules that a markdown form and the scanner rely on, by calling the services
 * directly with plain values. Most cases are tables or small variations of one item, so a changed
 * rule shows up as the one row that differs. The list of countries is the exception: the service
 * keeps it between calls, so the order of reading and fetching matters there.
 */
import { beforeAll, expect, test } from 'vitest'
import { useLanguage } from '@/core/text'
import type { ItemConfigSummary } from '../../services/vesk.records'
import { VeskDataService } from './vesk-data.service'
import { VeskMarkDownItem, type MarkdownItem } from './vesk-markdown-item.service'
import { VeskScannerHelper } from './vesk-scanner-helper.service'

beforeAll(() => useLanguage('en'))

/**
 * Only ids are compared, so the wording of an option may change freely, but its position may not.
 */
const idsOf = (options: { id: number }[]) => options.map(({ id }) => id)

// Without an item class there are no damage codes, yet the reasons 0, 3 and 11 remain.
test.each([
  ['UK', 'Fresh', [8, 4, 5, 6, 1, 12], [0, 3, 11, 2, 1, 4]],
  ['UK', 'Non-Fresh', [4, 5, 6, 8, 9, 1, 12], [0, 3, 11, 6, 2, 1, 4]],
  ['GB', 'Clothing', [4, 5], [0, 3, 11, 5]],
  ['UK', undefined, [], [0, 3, 11]],
])('in %s, %s items can be wasted for these reasons', (country, itemClass, wasted, notOnFile) => {
  expect(idsOf(VeskDataService.damageCodeOptionsForWasteEntry(country, itemClass))).toEqual(wasted)
  expect(idsOf(VeskDataService.reasonOptionsForWasteItemNotFile(itemClass))).toEqual(notOnFile)
})

test('the list of countries is empty until it has been fetched', async () => {
  // Holds only while no earlier test in this file has fetched the list.
  expect(VeskDataService.getCountryOfOriginOptions()).toEqual([])
  await VeskDataService.setCountryOfOriginOptions()
  expect(VeskDataService.getCountryOfOriginOptions()).toContainEqual({
    countryCode: 'ES',
    countryName: 'Spain',
  })
})

// In the first row, 20417350399 splits into 204173, 5 and 0399. The last four digits give 3.99,
// and the 5 becomes 0 in `primeUpcNbr`. A price of 0000 yields undefined, as does a product that
// differs or does not end in zeros.
test.each([
  [20417350399, '20417300000', { primeUpcNbr: 20417300399, retail: 3.99 }],
  // This barcode includes its check digit.
  [204173503997, '20417300000', { primeUpcNbr: 20417300399, retail: 3.99 }],
  // This product number has only four digits.
  [20417350399, '20417000000', { primeUpcNbr: 20417300399, retail: 3.99 }],
  [204173050399, '204173000000', { primeUpcNbr: 204173000399, retail: 3.99 }],
  [20417350000, '20417300000', undefined],
  [20417350399, '20418300000', undefined],
  [20417350399, '20417300001', undefined],
  [20417350399, '020417300000', undefined],
  [70417350399, '70417300000', undefined],
])('the barcode %i of the product %s contains the price %o', (upc, gtin, price) => {
  expect(VeskScannerHelper.checkItemIsPriceEmbeddedBarCode(upc, gtin)).toEqual(price)
})

test('units with a price in their barcode are marked down one by one', () => {
  const item = {
    isPriceEmbedded: true,
    configDetails: { replenishedByUnit: true, uom: 'LB' },
  } as MarkdownItem
  // A changed `configDetails` replaces the whole object, so the last case below has no
  // `replenishedByUnit`.
  const isOneByOne = (changes: object, quantity = 2) =>
    VeskMarkDownItem.multipleScanPriceEmbedBarcode({ ...item, ...changes }, quantity)
  // The first case meets every condition, and each later one breaks a single condition.
  expect([
    isOneByOne({}),
    isOneByOne({}, 1),
    isOneByOne({ isPriceEmbedded: false }),
    isOneByOne({ configDetails: { replenishedByUnit: true, uom: 'EA' } }),
    isOneByOne({ configDetails: { uom: 'LB' } }),
  ]).toEqual([true, false, false, false, false])
})

test('each type of markdown sends its own details', () => {
  const told = {
    itemLevel: '1',
    itemReason: '2',
    newPackQty: '4',
    originalPackQty: '6',
    countrySelected: { countryCode: 'ES', countryName: 'Spain' },
  }
  const allowed = { damageEntryEnabled: 'Yes', splitPackEnabled: 'Yes', looseItemEnabled: 'Yes' }
  const types = VeskDataService.markdownTypeOptions(allowed as ItemConfigSummary)
  // Every type gets all the fields, as strings, so a field that belongs to another type would show
  // up in the result.
  expect(
    types.map(({ id }) => VeskMarkDownItem.setDamageEntryDetails({ ...told, markdownType: id })),
  ).toEqual([
    { level: 1, reason: 2, markdownType: 0 },
    { newPackQty: 4, originalPackQty: 6, markdownType: 2 },
    undefined,
    { countryOfOrigin: 'Spain', countryOfOriginCode: 'ES', markdownType: 1 },
  ])
})
