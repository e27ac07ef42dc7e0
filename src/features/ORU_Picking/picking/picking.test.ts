/*
 * Runs the picking screens against a simulated back end, first as a store and then as a club. The
 * tests change the simulated stock directly, act through taps, typing and scans, and then check
 * the rows shown, the messages told and the requests sent. Each test enters the store anew, and
 * the order inside a test matters: stock has to be set before the screen that reads it opens. Most
 * expectations wait, because the lists are filled asynchronously.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scanner } from '@/core/device/scanner'
import { broadcast } from '@/core/events'
import { screens } from '@/core/screens/screens'
import { useLanguage } from '@/core/text'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { takeInHand } from '@/shared/bins/bin-selection'
import { $kvFilter } from '@/shared/departments/chosen-departments'
import {
  answer,
  backEnd,
  edit,
  enterStore,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'

/**
 * Opens the search bar with a real tap, but enters and submits the text through the service's own
 * object instead of the input field.
 */
async function type(typed: string) {
  await tap('Search')
  const { searchBar } = $kvSearchBar.getSearchBarInfo()
  searchBar!.change(typed)
  searchBar!.submit()
}

/**
 * The text of nested elements runs together without a space, so a row named "1 Dairy" with the
 * count 1 reads "1 Dairy1".
 */
const rows = () => [...document.querySelectorAll('.list > *')].map(({ textContent }) => textContent!.trim())

describe('in a store', () => {
  const bin = (place = 0) => backEnd.store.bins[place]!
  // A bin holds only a reference and the quantity to pick; the department, the price and the case
  // label are found through the UPC. Here `place` counts within the bin, and `at` chooses the bin.
  const item = (place: number, at = 0) =>
    backEnd.store.items.find(({ upc }) => upc === bin(at).items[place]!.upc)!

  /** Sets how many to pick of each item, bin by bin. */
  const fill = (...quantities: number[][]) =>
    backEnd.store.bins.forEach(({ items }, at) =>
      items.forEach((held, place) => (held.pickQuantity = quantities[at]?.[place] ?? 0)),
    )

  // The quantities are set before the scan because the list of picks is read on opening. Items
  // without a given quantity get 0.
  async function openBin(...quantities: number[]) {
    fill(quantities)
    await open('pickingDepts')
    broadcast('scanned', bin().barcode)
    await opened('pickingMainKorvo', { sgln: bin().sgln })
  }

  // Scans the case label and answers the popup. Without a quantity, the number already in the
  // field is accepted.
  async function pick(place: number, quantity?: string) {
    // The popup appears asynchronously, so the field is polled for and a missing one fails with
    // "no popup".
    broadcast('scanned', item(place).caseUpc)
    const field = await vi.waitFor(
      () => document.querySelector<HTMLInputElement>('.dialog input') ?? expect.fail('no popup'),
    )
    if (quantity) await edit(field, quantity, 0, field.value.length)
    await answer('Pick')
  }

  beforeEach(() => enterStore())

  test('departments lead to their bins, and the filter narrows the list', async () => {
    // The counts below are items with picks, not pieces: the quantities add up to 10, but four
    // items in three departments give 4 = 1 + 1 + 2.
    fill([2, 3, 1], [4])
    item(0).acctDeptNbr = item(1).acctDeptNbr = '92'
    item(2).acctDeptNbr = '1'
    item(0, 1).acctDeptNbr = '5'
    await open('pickingDepts')
    const all = ['All Departments4', '1 Dairy1', '5 Frozen1', '92 Dry Goods2']
    await vi.waitFor(() => expect(rows()).toEqual(all))
    await tap('All Departments')
    // Department 92 is tapped before 5, yet the rows and the parameter "5,92" come in numerical
    // order. The filtered total is 1 + 2 = 3.
    await tap('92 Dry Goods2')
    await tap('5 Frozen1')
    await tap('Filter')
    await vi.waitFor(() => expect(rows()).toEqual(['Filtered Departments3', '5 Frozen1', '92 Dry Goods2']))

    await tap(rows()[0]!)
    await opened('pickingBins', { deptNbr: '5,92' })
    await vi.waitFor(() => expect(rows()).toHaveLength(2))
    // The joined parameter "5,92" has to be split again, so that the request has one deptNbr
    // element for each department.
    expect(backEnd.sent('getDeptBinPickSummary')[0]!.body.match(/deptNbr>\d+</g)).toHaveLength(2)
    await tap(rows()[0]!)
    expect(told()).toBe('Please scan bin label to CAP')
  })

  test('a failure offers another try, and a filter that hides everything can be changed', async () => {
    fill([2])
    item(0).acctDeptNbr = '92'
    // Only department 92 has picks, so a selection of 16 leaves no row to show.
    $kvFilter.setSelection(['16'])
    // Only the next call of this operation fails, so the second try gets a proper reply.
    backEnd.spoilNext({ status: 500 }, 'deptPickSummary')
    await open('pickingDepts')
    await reads('An error occurred while getting the list of departments')
    await tap('Try Again')
    await reads('The filter hides everything')
    await tap('Filter')
    await tap('92 Dry Goods1')
    await tap('Filter')
    await vi.waitFor(() => expect(rows()).toEqual(['Filtered Departments1', '92 Dry Goods1']))
  })

  test('bins are sorted by aisle, and an empty list leads back to the departments', async () => {
    // Aisles 10 and 9 tell a numerical order from an alphabetical one, which would put "10" before
    // "9". The rows show them padded to three digits.
    Object.assign(bin(0), { aisle: '10' })
    Object.assign(bin(1), { aisle: '9' })
    fill([1], [1])
    await open('pickingDepts')
    await open('pickingBins', { deptNbr: 'all' })
    await vi.waitFor(() => expect(rows().map((row) => row.slice(0, 3))).toEqual(['009', '010']))
    // Without arguments, every quantity becomes 0. The bin then opens with no picks, and going
    // back meets a bin list that is empty as well, so it leads on to the departments.
    fill()
    broadcast('scanned', bin().barcode)
    await opened('pickingMainKorvo')
    await reads('No picks in bin')
    await screens.back()
    await opened('pickingDepts')
  })

  test('typing a bin number opens the bin, lists several matches, or is refused', async () => {
    fill([1])
    await open('pickingDepts')
    // The three outcomes of a search: no match is refused, several matches open a list, and a scan
    // in that list opens the bin in the screen named by NavToState.
    await type('9/9')
    await vi.waitFor(() => expect(told()).toBe('9/9 is not a valid bin.'))
    await type('1/1')
    await opened('binListSearch', { NavToState: 'pickingMainKorvo' })
    broadcast('scanned', bin().barcode)
    await opened('pickingMainKorvo')
  })

  test('picked pieces leave the list, and their value is added up', async () => {
    await openBin(5, 1)
    await reads(/Amount Picked.*\$ 0\.00/)
    const price = Number(item(0).retail)
    await pick(0, '2')
    await vi.waitFor(() => expect(told()).toBe('Pick Successful'))
    await reads(`$ ${(2 * price).toFixed(2)} Scan to Pick`)
    // Two of five pieces are picked, so 3 remain and the amount is 2 × price.
    expect(backEnd.sent('finalizePick')[0]!.body).toContain('qtyPicked>2<')
    expect(bin().items[0]!.pickQuantity).toBe(3)
    // Accepts the offered quantity. The remaining 3 bring the amount to (2 + 3) × price, and the
    // finished item leaves its row, so only the second item is still listed.
    await pick(0)
    await vi.waitFor(() => expect(document.querySelectorAll('.bin-item')).toHaveLength(1))
    await reads(`$ ${(5 * price).toFixed(2)} Scan to Pick`)
  })

  test('an item that was not picked stays listed', async () => {
    await openBin(5)
    // Zero is refused in the popup itself, which stays open, so no request is sent and it has to
    // be cancelled.
    await pick(0, '0')
    expect(told()).toBe('Please enter a quantity greater than zero')
    expect(backEnd.sent('finalizePick')).toHaveLength(0)
    await answer('Cancel')
    backEnd.spoilNext({ status: 500 }, 'finalizePick')
    await pick(0)
    await reads('An error occurred while trying to work the pick.')
    await answer('OK')
    // After the failed request nothing counts as picked: the amount is still zero, and all 5
    // pieces remain.
    expect(textInSight()).toMatch(/Amount Picked.*\$ 0\.00.*Total Count \(ea\) ?5/)
    // This item lies in the same bin, but its quantity to pick was set to 0, so it isn't listed.
    broadcast('scanned', item(1).upc)
    await vi.waitFor(() => expect(told()).toBe('Scanned item is not in the pick list'))
  })

  test('after a pick whose reply was lost, the list shows what is left in the store', async () => {
    await openBin(5, 1)
    backEnd.spoilNext({ status: -1 }, 'finalizePick')
    await pick(0, '2')
    // Stands for a pick that the store recorded although its reply got lost: 5 - 2 = 3. The screen
    // can show this number only by reading the list again.
    bin().items[0]!.pickQuantity = 3
    await reads(/Total Count \(ea\) ?3/)
  })
})

describe('in a club', () => {
  const section = () => backEnd.store.sections.at(-6)!
  const pallets = () => [...document.querySelectorAll('.swipe-row b')].map((id) => id.textContent)

  // The bin is taken in hand before its screen opens, as `openBin` does in the app. The wait
  // ensures that pallets are listed before a test scans one.
  async function openSection() {
    const { sgln } = section()
    takeInHand({ bin: 'A75-2', sgln })
    await open('pickingDepts')
    await open('pickingMainTallis', { sgln, sensitivityLevel: 3 })
    await vi.waitFor(() => expect(pallets()).not.toEqual([]))
  }

  // Looks for the option only within the row of the given pallet, as other rows can have an option
  // of the same name.
  const option = (name: string, pallet: string) =>
    tap(
      name,
      [...document.querySelectorAll('.swipe-row')].find((row) => row.textContent!.includes(pallet))!,
    )

  beforeEach(() => enterStore({ division: '18' }))

  // Covers a full section in lower case, an unknown bin, a text without an aisle, and an aisle
  // without a section, which matches several sections. After a refusal the departments stay open.
  test.each([
    ['a75-2', 'pickingMainTallis'],
    ['0040', 'pickingDepts', 'Unable to find bin'],
    ['AB-1', 'pickingDepts', 'Please enter zone and aisle to search for a location'],
    ['a12', 'binListSearch'],
  ] as const)('typing %s opens %s', async (typed, state, why?: string) => {
    await open('pickingDepts')
    await type(typed)
    await opened(state)
    if (why) await vi.waitFor(() => expect(told()).toBe(why))
  })

  test('sections are sorted by number', async () => {
    // Both parts have to be compared as numbers. As text, "10-1" would come before "2-10", and
    // "2-10" before "2-9".
    const places = ['10-1', '2-10', '2-9']
    places.forEach((place, at) => {
      const [aisle, number] = place.split('-') as [string, string]
      Object.assign(backEnd.store.sections[at]!, { zone: 'A', aisle, section: number })
      // Moves pallets 870001 to 870003 into the three renamed sections, so that each section has a
      // pallet and gets a row.
      backEnd.store.pallets.find(({ id }) => id === String(870001 + at))!.sectionId =
        backEnd.store.sections[at]!.id
    })
    backEnd.store.pallets.pop()
    await open('pickingBins', { deptNbr: 'all' })
    await vi.waitFor(() => expect(rows().map((row) => /^\S+?-\d+/.exec(row)?.[0])).toHaveLength(3))
    expect(textInSight()).toMatch(/A2-9.*A2-10.*A10-1/)
  })

  test('going back after taking another bin in hand skips the former bin', async () => {
    await openSection()
    await open('settings')
    takeInHand({ bin: 'A12-1', sgln: backEnd.store.sections.at(-4)!.sgln })
    await screens.back()
    await opened('pickingDepts')
    // A single request shows that the former bin wasn't read again on the way back to the
    // departments.
    expect(backEnd.sent('getBinPalletInformation')).toHaveLength(1)
  })

  test('of several pallets with the same item, the oldest is picked first; the last one leads back', async () => {
    // Leaves two pallets with the same item. Only the older one, 870002, is listed, so a scan of
    // 870001 is refused until 870002 is picked.
    backEnd.store.pallets = backEnd.store.pallets.filter(({ id }) => id !== '870003')
    await openSection()
    expect(pallets()).toEqual(['ID 870002'])
    broadcast('scanned', '870001')
    await vi.waitFor(() => expect(told()).toBe('Pallet not found'))
    // Leading zeros on the label don't matter: the pallet is found, and the request has the ID
    // without them.
    broadcast('scanned', '00870002')
    await vi.waitFor(() => expect(pallets()).toEqual(['ID 870001']))
    expect([told(), backEnd.sent('finalizePick_AL')[0]!.body]).toEqual([
      'Pallet was picked Successfully',
      expect.stringContaining('palletID>870002<'),
    ])
    broadcast('scanned', '870001')
    await opened('pickingDepts')
    expect(told()).toBe('Pallet was picked Successfully')
  })

  test('after a missing or empty pallet was removed, the next one is listed', async () => {
    await openSection()
    // 870001 is hidden behind the older 870002, which comes last. Once 870002 is gone, 870001 is
    // the only one with its item and keeps its place before 870003, as in `palletsToPick`.
    expect(pallets()).toEqual(['ID 870003', 'ID 870002'])
    backEnd.spoilNext({ status: 500 }, 'removePalletFromBin')
    await option('Pallet not in Bin', '870002')
    await vi.waitFor(() => expect(told()).toBe('An error occurred while removing the pallet from the bin'))
    await option('Pallet not in Bin', '870002')
    await vi.waitFor(() => expect(pallets()).toEqual(['ID 870001', 'ID 870003']))
    // With nothing left to pick on it, the scanned pallet is removed from the bin instead of being
    // picked.
    backEnd.store.pallets.find(({ id }) => id === '870001')!.items[0]!.pickQuantity = 0
    broadcast('scanned', '870001')
    await vi.waitFor(() => expect(pallets()).toEqual(['ID 870003']))
    expect(told()).toBe('Pallet was successfully deleted from the bin')
    await option('Modify', '870003')
    await opened('managePallet', { palletId: '870003' })
  })

  test.each([
    ['pick', 'finalizePick_AL', () => broadcast('scanned', '870002')],
    ['removal', 'removePalletFromBin', () => option('Pallet not in Bin', '870002')],
  ])('a pallet leaves the list after a %s with a lost reply', async (_, change, make) => {
    await openSection()
    // Emptying the pallet stands for a change that took effect although its reply was lost. The
    // list has to drop the pallet without a message of success.
    backEnd.store.pallets.find(({ id }) => id === '870002')!.items = []
    backEnd.spoilNext({ status: -1 }, change)
    await make()
    await vi.waitFor(() => expect(pallets()).toEqual(['ID 870001', 'ID 870003']))
  })

  test('a pallet without picks leaves the list in every language', async () => {
    await openSection()
    // The outcome must not depend on the wording of a message. The language is shared state, so it
    // is set back at the end for the tests that follow.
    await useLanguage('es')
    backEnd.store.pallets.find(({ id }) => id === '870002')!.items[0]!.pickQuantity = 0
    broadcast('scanned', '870002')
    await reads(/870001.*870003/)
    await useLanguage('en')
  })

  test('"Create and Work Pick" picks an unlisted pallet, and its scan doesn’t reach the screen behind', async () => {
    await openSection()
    // Goes through the scanner instead of broadcasting the event, so that the popup can take the
    // scan before the screen behind it.
    const scan = (label: string) => scanner.scanReceived(label, 'LABEL-TYPE-CODE128')
    const start = async () => {
      await tap('More', document.querySelector('.bar')!)
      await tap('Create and Work Pick')
      await reads('Scan Pallet')
    }
    await start()
    scan('00870004')
    // The repeated scan must not send a second request. Two runs of the flow therefore make two
    // requests in total.
    scan('00870004')
    await vi.waitFor(() => expect(told()).toBe('Pick Completed'))
    await start()
    scan('00870004')
    await vi.waitFor(() => expect(told()).toBe('No items in pallet or invalid pallet ID'))
    expect(backEnd.sent('workUserPick')).toHaveLength(2)
    // No ordinary pick was sent, so neither scan reached the list behind the popup.
    expect(backEnd.sent('finalizePick_AL')).toHaveLength(0)

    await start()
    // Closing the popup with the back key gives scans back to the list: 870003 is picked the
    // ordinary way, and the count of requests stays at 2.
    broadcast('backKeyPressedModal')
    scan('870003')
    await vi.waitFor(() => expect(told()).toBe('Pallet was picked Successfully'))
    expect(backEnd.sent('workUserPick')).toHaveLength(2)
  })
})
