/*
 * Takes pallets from their scan to their bin, against a simulated store. A single pallet travels
 * as the palletID parameter of select-pallet, while several are gathered in a list that the app
 * cache keeps between screens. A bin search with one match bins the pallets at once, and one with
 * several matches opens multi-bin-select first. The tests also cover what happens to the list when
 * a request fails, the associate leaves, or pallets are combined meanwhile.
 */
import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import {
  answer,
  backEnd,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  told,
} from '@/tests/test-kit'
import type { BinSearchController } from './bin-pallet-search.controller'
import type { SearchPalletController } from './search-pallet.controller'

let vm: ReturnType<typeof front<typeof SearchPalletController>>

beforeEach(async () => {
  await enterStore({ division: '18' })
  vm = await open<typeof SearchPalletController>('start-binning')
})

/**
 * Cuts each request down to its bin and pallets and drops the namespace prefixes, so that whole
 * requests can be compared. Failed attempts are included.
 */
const binned = () =>
  backEnd
    .sent('binPallet')
    .map(({ body }) => /<ns:alBin>.*<\/ns:palletIDList>/.exec(body)![0].replace(/ns:/g, ''))
/**
 * Looks the controller up at each call instead of using vm, which stays the one from the setup
 * when a test opens the screen again. The pallet gathered last comes first.
 */
const listed = () =>
  front<typeof SearchPalletController>('start-binning').pallets.map(({ palletID }) => palletID)

async function type(typed: string) {
  await tap('Search')
  const bar = $kvSearchBar.getSearchBarInfo().searchBar!
  bar.change(typed)
  bar.submit()
  // The typed text reaches the search through a promise. After this tick, a refusal that needs no
  // request can be checked without waiting.
  await nextTick()
}

/**
 * Waits for each row before the next scan, so the order of the list is certain. A label that is
 * refused as a duplicate would time out here.
 */
async function gather(...labels: string[]) {
  await tap('Multiple')
  for (const label of labels) {
    const before = listed().length
    broadcast('scanned', label)
    await vi.waitFor(() => expect(listed()).toHaveLength(before + 1))
  }
}

test('a single pallet goes straight to its bin, and the next one can be scanned', async () => {
  backEnd.spoilNext({ status: 500 }, 'ALGetPalletUPCs')
  broadcast('scanned', '880001')
  await reads('Failed to get items in pallet')
  await answer('OK')
  broadcast('scanned', '999')
  await reads('Pallet not found')
  await answer('OK')
  // Leading zeros are dropped: 00880001 becomes 880001.
  broadcast('scanned', '00880001')
  await opened('select-pallet', { palletID: '880001' })
  await type('A')
  expect(told()).toBe('Please enter zone and aisle to search for a location')
  await type('A12-9')
  await vi.waitFor(() => expect(told()).toBe('Unable to find bin'))
  // One request for two entries: "A" lacks an aisle and was refused before the server was asked.
  expect(backEnd.sent('getBinList_AL')).toHaveLength(1)
  await type('a12-3')
  await vi.waitFor(() => expect(told()).toBe('Pallet binned successfully'))
  await opened('start-binning')
  // A numeric sgln identifies the bin by itself, so the request has no zone, aisle or section.
  const { sgln } = backEnd.store.sections.find(({ aisle, section }) => aisle === '12' && section === '3')!
  expect(binned()).toEqual([
    `<alBin><sgln>${sgln}</sgln></alBin><palletIDList><palletID>880001</palletID></palletIDList>`,
  ])
})

test('leaving while a pallet is being binned doesn’t ask about it', async () => {
  await open('select-pallet', { palletID: '880001' })
  const reply = backEnd.hold('binPallet')
  await type('A12-3')
  await vi.waitFor(() => expect(binned()).toHaveLength(1))
  // Leaves at the moment when the loading state changes, so this has to be set up before the reply
  // is released. True means that no question stopped it.
  const isLeft = $oruLoading.whenChanged().then(() => screens.go('landingPage'))
  reply()
  expect(await isLeft).toBe(true)
})

test('the next associate takes over after the pallet has been binned, even while its bin is being searched', async () => {
  broadcast('scanned', '880001')
  await opened('select-pallet')
  // The search counts as part of the change, because a single match is binned right after it.
  // Otherwise the handover could come between the two.
  await handOverDuring('getBinList_AL', () => broadcast('scanned', '40001'))
  expect(binned()).toHaveLength(1)
})

test('several pallets are binned together, and stay listed if the request fails', async () => {
  await gather('880001', '0042')
  // The same pallet as before once its zeros are dropped, so it is refused.
  broadcast('scanned', '00880001')
  await vi.waitFor(() => expect(told()).toBe('Pallet with ID 880001 already added to the list'))
  await tap('Next')
  await opened('select-pallet')
  // Without a section, the aisle has several matches and the associate must choose.
  await type('A12')
  await opened('multi-bin-select')
  await reads('Tap the bin where all your pallets go')
  backEnd.spoilNext({ status: 500 }, 'binPallet')
  const [row] = [...document.querySelectorAll<HTMLButtonElement>('.bin button')]
  row!.click()
  await reads('An error occurred while binning pallets')
  await answer('OK')
  row!.click()
  await vi.waitFor(() => expect(told()).toBe('Pallets binned successfully'))
  await opened('start-binning')
  expect(listed()).toEqual([])
  const [first, second, ...more] = binned()
  expect(more).toEqual([])
  // Equal requests show that the failure took no pallet off the list. Only pallets that no longer
  // exist are removed.
  expect(second).toBe(first)
  expect(first).toContain('<palletID>42</palletID><palletID>880001</palletID>')
})

test.each(['start-binning', 'select-pallet'] as const)(
  'leaving %s for other work asks about the listed pallets',
  async (state) => {
    await gather('880001')
    if (state === 'select-pallet') await tap('Next')
    await opened(state)
    const leaving = $stateLoader.go('managePalletSearch', {}, { startsTask: true })
    expect(await answer('Yes')).toBe('Pallets not Binned')
    // The navigation settles although its target isn't opened: Yes leads to the bin search
    // instead.
    await leaving
    await opened('select-pallet')
    void $stateLoader.go('managePalletSearch', {}, { startsTask: true })
    await answer('No')
    await opened('managePalletSearch')
    await open('start-binning')
    // No has discarded the list, so it is empty when the screen is opened again.
    expect(listed()).toEqual([])
  },
)

test('a pallet can be changed meanwhile, and the list is unchanged afterwards', async () => {
  await gather('880001', '880002')
  vm.actions({ palletID: '880002' })[0]!.onTap()
  await opened('managePallet', { palletId: '880002' })
  await tap('Save')
  await answer('Yes')
  await opened('start-binning')
  expect(listed()).toEqual(['880002', '880001'])
  await tap('Single')
  // A single pallet needs no list, so switching the mode asks about the gathered ones, and No
  // drops them.
  expect(await answer('No')).toBe('Pallets not Binned')
  expect(listed()).toEqual([])
})

test('pallets that were combined with another one need no bin of their own', async () => {
  await gather('880001', '880002', '42')
  await tap('Next')
  await opened('select-pallet')
  // vm belongs to the first screen, but the action needs nothing except the pallet's ID.
  vm.actions({ palletID: '880001' })[0]!.onTap()
  await opened('managePallet')
  await tap('More')
  await tap('Combine Pallets')
  await opened('combinePallet')
  broadcast('scanned', '00880002')
  await reads('Pallet ID 880002')
  await tap('DONE')
  await opened('managePallet')
  screens.pressBack()
  await opened('select-pallet')
  await type('A12-3')
  // The wording is plural because two of the three pallets are left after combining.
  await vi.waitFor(() => expect(told()).toBe('Pallets binned successfully'))
  expect(binned()).toEqual([expect.stringMatching(/<palletID>42<.*<palletID>880001</)])
})

test('without pallets, the bin search returns to the start screen', async () => {
  await $stateLoader.go('select-pallet')
  await opened('start-binning')
  expect(told()).toBe('Please scan/enter pallets before you proceed')
})

test('of a long number on a label, only the last 14 digits are sent', async () => {
  // This number has 20 digits, the length from which IDs are shortened. Its last 14 are
  // 00000000880001, and their zeros are kept.
  const vm = await open<typeof BinSearchController>('select-pallet', { palletID: '12345600000000880001' })
  expect(vm.pallets).toHaveLength(1)
  await type('A12-3')
  await vi.waitFor(() => expect(binned()).toEqual([expect.stringContaining('<palletID>00000000880001<')]))
})
