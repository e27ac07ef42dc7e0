/*
 * Types barcodes into the search bar of several screens and reads from the requests at the
 * simulated back end which item the app asked for. A test calls type to open a screen and submit
 * the number, then compares the bodies from sent with the pattern from naming. Each test gets a
 * new store, so requests of earlier tests don't count.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import type { PlaceName } from '@/core/screens/place'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { takeInHand } from '@/shared/bins/bin-selection'
import { backEnd, enterStore, open, tap } from './test-kit'

/** The barcode of the oats. A scan gives it without the check digit, and the pack shows it with the check digit. */
const SCANNED = '1234567890'
const PRINTED = '012345678905'

beforeEach(() => enterStore())

async function type(typed: string, state: PlaceName) {
  const { barcode, sgln } = backEnd.store.bins[0]!
  takeInHand({ bin: barcode, sgln })
  const vm = await open<() => { audit?: { isOpen: boolean } }>(state, { sgln })
  // Screens without an audit give undefined and pass at once. The others are held here until their
  // audit is open.
  await vi.waitFor(() => expect(vm.audit?.isOpen).not.toBe(false))
  await tap('Search')
  const { searchBar } = $kvSearchBar.getSearchBarInfo()
  searchBar!.change(typed)
  searchBar!.submit()
}

const sent = (operation: string) => backEnd.sent(operation).map(({ body }) => body)
/**
 * Leading zeros are allowed, but a non-digit has to follow. So 001234567890 in quotes matches
 * 1234567890, while 012345678905 doesn't, because its check digit 5 comes next.
 */
const naming = (upc: string) => expect.stringMatching(new RegExp(`\\D0*${upc}\\D`))

test.each<[PlaceName, string]>([
  ['binningMain', 'getItemInformationForBin'],
  ['auditingMain', 'getItemInformationForBin'],
  ['backroomToolMain', 'getOruItemInfoCheckBinPick'],
  ['backroomFreshMain', 'processNewFreight'],
  ['outScannerMain', 'createItemNOSRecord'],
  ['overstockAuditMain', 'oruMightPick'],
  ['fss-feature-confirmation', 'confirm/v2'],
  ['price-changes-clearance-tool-activities', 'GetProductOffering'],
])('%s finds a barcode that is typed as it is printed', async (state, operation) => {
  await type(PRINTED, state)
  await vi.waitFor(() => expect(sent(operation)).toEqual([naming(SCANNED)]))
})

test('an item whose UPC is exactly the typed number takes precedence', async () => {
  // This is 12345678905, the typed number without its leading zero. The pattern for it can't match
  // 1234567890, so the test fails if the check digit is dropped although this item exists.
  const upc = PRINTED.slice(1)
  backEnd.store.items.push({ ...backEnd.store.items[0]!, upc, itemNbr: '550099999' })
  await type(PRINTED, 'outScannerMain')
  await vi.waitFor(() => expect(sent('createItemNOSRecord')).toEqual([naming(upc)]))
})

test('an item that is not on file is searched for without the check digit', async () => {
  await type('099999999990', 'backroomToolMain')
  await vi.waitFor(() => expect(sent('hostLookupMobileNofSmart')).toEqual([naming('9999999999')]))
})

test('nothing is recorded for an item if the associate cancels its lookup', async () => {
  backEnd.spoilNext('silence', 'getOruItemInfoForUpc')
  await type(PRINTED, 'outScannerMain')
  // The lookup has to be under way before it is cancelled, or there would be nothing to cancel.
  await vi.waitFor(() => expect(sent('getOruItemInfoForUpc')).toHaveLength(1))
  cancelPendingServiceCalls(true)
  await type(SCANNED, 'outScannerMain')
  // Exactly one record is expected, so a record from the cancelled first lookup would fail this.
  await vi.waitFor(() => expect(sent('createItemNOSRecord')).toEqual([naming(SCANNED)]))
})
