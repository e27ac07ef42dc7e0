/*
 * Runs the pallet screens against a simulated back end and checks what the associate sees, what is
 * sent and what the store holds afterwards. Each test enters a club with fresh pallets, then
 * scans, taps and answers dialogs through the test kit. Single requests can be spoiled beforehand
 * to play an error or a lost reply. Helpers wait for the effect of a step before the next one,
 * because loading and item lookups are asynchronous.
 */
import { describe, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { waits } from '@/core/overlays/layers'
import { toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { user } from '@/core/user'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import {
  answer,
  backEnd,
  edit,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  told,
} from '@/tests/test-kit'
import type { CreatePalletController } from './create-pallet.controller'
import type { ManagePalletController } from './manage-pallet.controller'

/**
 * The UPCs start with a zero, but rows hold them as numbers. quantities() therefore puts the zero
 * back, while sent() shows the UPCs without it.
 */
const OATS = '01234567890'
const MILK = '07001010241'
const HONEY = '07092012022'

/** Enters a club with two pallets: 123 holds oats and milk, 456 holds milk and honey. */
async function enterClub(changes = {}) {
  await enterStore({ division: '18', ...changes })
  const pallet = (id: string, ...items: [upc: string, quantity: number][]) => ({
    id,
    createDate: '2026-12-30T12:00:00.000Z',
    expirationDate: id === '456' ? '2027-06-30T12:00:00.000Z' : '',
    items: items.map(([upc, quantity]) => ({ upc, quantity, pickQuantity: 0 })),
  })
  // Milk is on both pallets, so combining them has to add up its quantities, 2 + 1 = 3. The
  // pallets are built anew on each call, so tests may change them freely.
  backEnd.store.pallets = [pallet('123', [OATS, 5], [MILK, 2]), pallet('456', [MILK, 1], [HONEY, 4])]
  await open('managePalletSearch')
}

type PalletScreen = ReturnType<typeof front<typeof ManagePalletController | typeof CreatePalletController>>

/**
 * Lists the rows in the order shown: newly scanned items first, then those the pallet already
 * held. Removed items are missing.
 */
const quantities = ({ pallet: { items } }: PalletScreen) =>
  items.itemsShown.map(({ upc, displayQuantity }) => [`0${upc}`, displayQuantity])

/**
 * The label may have leading zeros: "000123" must open the pallet "123". The screen can be in
 * front before its items are loaded, so this waits for a first row and would fail for a pallet
 * that shows none.
 */
async function openPallet(id: string) {
  broadcast('scanned', id)
  await opened('managePallet', { palletId: String(Number(id)) })
  const vm = front<typeof ManagePalletController>('managePallet')
  await vi.waitFor(() => expect(vm.pallet.items.itemsShown).not.toEqual([]))
  return vm
}

/**
 * The "!" only quiets the type checker. For an item that isn't shown the result is undefined,
 * which scan() relies on.
 */
const rowOf = ({ pallet: { items } }: PalletScreen, wanted: string) =>
  items.itemsShown.find(({ upc }) => upc === Number(wanted))!
const act = (vm: PalletScreen, upc: string, name: string) =>
  vm.pallet.items
    .actions(rowOf(vm, upc))
    .find((action) => action.name === name)!
    .onTap()

async function scan(vm: PalletScreen, upc: string) {
  // A new item goes from 0 to 1, and oats go from 5 to 6. This doesn't suit an item that was
  // removed, which comes back with its old quantity, or one that first needs an expiration date.
  const before = rowOf(vm, upc)?.displayQuantity ?? 0
  broadcast('scanned', upc)
  await vi.waitFor(() => expect(rowOf(vm, upc)?.displayQuantity).toBe(Number(before) + 1))
}

async function enterDate(date: string) {
  // expect.fail throws, so waitFor tries again until the dialog has its field.
  const field = await vi.waitFor(
    () => document.querySelector<HTMLInputElement>('.dialog input') ?? expect.fail('no date is asked for'),
  )
  await edit(field, date, 0, field.value.length)
  await answer('Done')
}

/** The changes sent to the back end, in their order. */
const sent = () =>
  backEnd.requests
    .filter(({ url }) => /AL(Assign|Remove|Update|Combine|Create)/.test(url))
    .map(({ url, body }) => [url.split('/').pop(), ...(body.match(/(?<=(UPC|quantity)"?[>:]"?)\d+/g) ?? [])])

describe.each(['store', 'personal'])('on a %s device', (device) => {
  test('all changes are saved, and their messages show together', async () => {
    await enterClub({ device })
    const vm = await openPallet('000123')
    expect(quantities(vm)).toEqual([
      [OATS, 5],
      [MILK, 2],
    ])
    await scan(vm, OATS)
    act(vm, MILK, 'Remove from Pallet')
    await scan(vm, HONEY)
    await tap('Save')
    await opened('managePalletSearch')
    // The requests don't follow the order of the changes: oats were scanned first but are sent
    // last, after the removal and the assignment. Quantities are sent as new totals, here 5 + 1 =
    // 6, not as differences.
    expect(sent()).toEqual([
      ['ALRemoveUPCsFromPallet', '7001010241'],
      ['ALAssignUPCsToPallet', '7092012022', '1'],
      ['ALUpdatePalletUPCQuantities', '1234567890', '6'],
    ])
    expect(told()).toBe(
      '1 Item removed from pallet, 1 new item assigned to pallet, Quantity of 1 item updated in the pallet',
    )
    // The kind of device decides the address: a store device sends each request to this port, a
    // personal one sends none there.
    const inStore = backEnd.requests.filter(({ url }) => url.includes(':60402'))
    expect(inStore).toHaveLength(device === 'store' ? backEnd.requests.length : 0)
  })
})

test('a change that fails stays unsaved with a message, and the others are saved', async () => {
  await enterClub()
  const vm = await openPallet('123')
  await scan(vm, OATS)
  await scan(vm, HONEY)
  // Spoils one request, so the second save can succeed.
  backEnd.spoilNext({ status: 500 }, 'ALAssignUPCsToPallet')
  await tap('Save')
  await reads('Failed to assign new items to pallet')
  await answer('OK')
  // Honey is still new and therefore still on top, and the oats keep their saved 6.
  expect(quantities(vm)).toEqual([
    [HONEY, 1],
    [OATS, 6],
    [MILK, 2],
  ])
  await tap('Save')
  await opened('managePalletSearch')
  // The second save repeats the failed assignment alone. The quantity that was saved the first
  // time is no longer a change.
  expect(sent().map(([operation]) => operation)).toEqual([
    'ALAssignUPCsToPallet',
    'ALUpdatePalletUPCQuantities',
    'ALAssignUPCsToPallet',
  ])
  // The success message of the first save was kept until the screen closed, so it shows together
  // with that of the second.
  expect(told()).toBe('Quantity of 1 item updated in the pallet, 1 new item assigned to pallet')
})

describe('after a save without a reply', () => {
  /** Adds honey to the pallet and removes milk. */
  const save = async (vm: PalletScreen, fault: 'unanswered' | 'silence') => {
    await scan(vm, HONEY)
    act(vm, MILK, 'Remove from Pallet')
    for (const operation of ['ALAssignUPCsToPallet', 'ALRemoveUPCsFromPallet'])
      backEnd.spoilNext(fault, operation)
    // The save waits for replies that don't come. With a simulated clock this takes no real time.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
    // Not awaited, as the save can't end before the loop below has moved the clock on.
    void tap('Save')
    await vi.waitFor(() => expect(sent()).toHaveLength(2))
    // Moves on second by second until no wait is left, so the test needn't know how long the app
    // waits.
    while (waits.length) await vi.advanceTimersByTimeAsync(1000)
    vi.useRealTimers()
  }
  // Reads pallet 123 in the store itself, whatever the screen shows.
  const held = () => backEnd.store.pallets[0]!.items.map(({ upc, quantity }) => [upc, quantity])
  // Plays the late arrival of both changes: milk is gone and honey is there. A quantity of 1 is
  // the associate's own change; another number means that somebody else has changed the item as
  // well.
  const putHoney = (quantity: number) =>
    (backEnd.store.pallets[0]!.items = [
      { upc: OATS, quantity: 5, pickQuantity: 0 },
      { upc: HONEY, quantity, pickQuantity: 0 },
    ])

  test('the pallet’s content shows what was recorded', async () => {
    await enterClub()
    await save(await openPallet('123'), 'unanswered')
    await opened('managePalletSearch')
    // No reply confirmed the changes. They are found in the pallet's content, so the save counts
    // as done and the screen closes without a question.
    expect(told()).toBe('1 Item removed from pallet, 1 new item assigned to pallet')
  })

  test('a change that arrives late is taken into account by the next save', async () => {
    await enterClub()
    const vm = await openPallet('123')
    // Here the changes are not yet in the store when the save gives up, so the outcome stays open
    // until putHoney lets them arrive.
    await save(vm, 'silence')
    await reads('Pallet ID 123: this may have been recorded. It does no harm to do it again.')
    putHoney(1)
    await scan(vm, HONEY)
    screens.pressBack()
    await reads('Your updates may not have been saved.')
    await answer('Yes')
    await opened('managePalletSearch')
    // Skips the two requests without a reply. As honey has arrived with 1 and was scanned once
    // more, the save sends an update to 2 instead of a second assignment, and it doesn't remove
    // the milk again.
    expect(sent().slice(2)).toEqual([['ALUpdatePalletUPCQuantities', '7092012022', '2']])
    expect(held()).toEqual([
      [OATS, 5],
      [HONEY, 2],
    ])
  })

  test.each([
    ['It is recorded', 4],
    ['Record it again', 1],
  ])('the associate decides if a colleague has changed the item, too: "%s"', async (said, quantity) => {
    await enterClub()
    await save(await openPallet('123'), 'silence')
    await reads('this may have been recorded')
    putHoney(4)
    await tap('Save')
    // The store holds neither the old quantity, 0, nor the wanted one, 1, so the app can't tell by
    // itself whether the change was recorded. "It is recorded" leaves the 4, and "Record it again"
    // sets 1.
    await reads('it was 0 and should be 1 with your change, but it is 4 now')
    expect(await answer(said)).toMatch(/^Pallet ID 123: 1 Honey/)
    await opened('managePalletSearch')
    expect(held()[1]).toEqual([HONEY, quantity])
  })
})

test.each([
  [undefined, 'Pallet with ID 999 not found'],
  [{ status: 500 }, 'Failed to get items in pallet'],
  [{ body: '<p>Sign in</p>' }, 'Failed to get items in pallet'],
  [{ status: 0 }, 'Failed to get items in pallet'],
])('only the store’s own reply can say that a pallet doesn’t exist (%o)', async (fault, message) => {
  await enterClub()
  // The first case spoils nothing: the store really has no pallet 999. A server error, a web page
  // in place of data, or status 0 says nothing about the pallet, so these must not be reported as
  // "not found".
  if (fault) backEnd.spoilNext(fault, 'ALGetPalletUPCs')
  broadcast('scanned', '00999')
  await vi.waitFor(() => expect(told()).toBe(message))
  // A missing pallet leaves the screen through `leave` and a failed load through `whenUnread`.
  // Both lead back to the start screen.
  expect(screens.front?.state).toBe('managePalletSearch')
})

test('nothing is sent without a valid quantity or a change, and unknown items are refused', async () => {
  await enterClub()
  const vm = await openPallet('123')
  // A code that isn't made of digits is refused without a request, so the message is there at
  // once. The number 999 has to be looked up first, hence the wait below.
  broadcast('scanned', 'B001')
  expect(told()).toMatch(/^B001 is not a valid item/)
  broadcast('scanned', '999')
  await vi.waitFor(() => expect(told()).toMatch(/^999 is not a valid item/))
  // Stands for an emptied field, which has no quantity.
  rowOf(vm, OATS).displayQuantity = undefined
  await tap('Save')
  expect(told()).toBe('Please enter a quantity greater than zero')
  // Tapping "Save" also takes the focus from the field, which sends it a blur event.
  const field = document.querySelector<HTMLInputElement>('.quantity input')!
  await edit(field, '0')
  field.dispatchEvent(new Event('blur'))
  await tap('Save')
  await edit(field, '12.5', 0, field.value.length)
  // A refused entry blocks both ways on: scanning must not add 1 to a quantity that was never
  // accepted, and saving must not send it.
  for (const act of [() => broadcast('scanned', OATS), () => tap('Save')]) {
    // Clears the former message, so that it can't pass for the new one.
    toasts.length = 0
    await act()
    await vi.waitFor(() => expect(told()).toBe('Invalid Quantity: 12.5\nPieces are whole numbers'))
  }
  // The 12.5 was neither rounded nor taken over, and no request has been sent up to here.
  expect([sent(), rowOf(vm, OATS).displayQuantity]).toEqual([[], undefined])
  // The text "5" counts as the stored number 5. Save therefore finds no change and asks whether to
  // leave: "No" stays, "Yes" leaves without a request.
  rowOf(vm, OATS).displayQuantity = '5'
  await tap('Save')
  await answer('No')
  expect(screens.front?.state).toBe('managePallet')
  await tap('Save')
  await answer('Yes')
  await opened('managePalletSearch')
  expect(sent()).toEqual([])
})

test('an item that is not on file stays on the pallet, unseen', async () => {
  await enterClub()
  // Put in front on purpose: if the item were shown, it would be the first row instead of the
  // oats.
  backEnd.store.pallets[0]!.items.unshift({ upc: '999', quantity: 3, pickQuantity: 0 })
  const vm = await openPallet('123')
  expect(quantities(vm)[0]).toEqual([OATS, 5])
  act(vm, OATS, 'Remove from Pallet')
  await scan(vm, MILK)
  broadcast('scanned', OATS)
  // Removing an item that the pallet held only marks its row. The scan takes the mark away without
  // a lookup, so the message appears at once and the quantity is 5 again, not 1.
  expect(told()).toBe('Item added back to the pallet with the quantity 5')
  await tap('Save')
  await opened('managePalletSearch')
  // Milk went from 2 to 3. Removing the oats and adding them back cancel out, and the unseen item
  // is not taken for a removed one.
  expect(sent()).toEqual([['ALUpdatePalletUPCQuantities', '7001010241', '3']])
})

test('a pallet whose items fail to load is not opened', async () => {
  await enterClub()
  // The pallet itself is found, but the request for its items' descriptions fails. The load then
  // fails as a whole, so no half-filled list appears.
  backEnd.spoilNext({ status: 500 }, 'ALGetUPCAndLocationInfo')
  broadcast('scanned', '123')
  await reads('Failed to get items in pallet')
  expect(screens.front?.state).toBe('managePalletSearch')
})

describe('items that need an expiration date', () => {
  const features = ['@UA-MANDATORY-EXP']
  const category = () => backEnd.store.items.find(({ upc }) => upc === HONEY)!.acctDeptNbr
  const enter = async () => {
    await enterClub()
    // The club is entered twice, because honey's category can be read only once the store is set
    // up. The second entry puts it on the list of categories that need a date.
    const listed = { configName: '@AF-EXP', configValueText: `5, ${category()}` }
    await enterClub({ features, featureTexts: [{ configName: '@AF-NONE' }, listed] })
    // Leaves milk alone on pallet 123, so the tests count one row without honey and two with it.
    backEnd.store.pallets[0]!.items = backEnd.store.pallets[0]!.items.slice(1)
  }

  test('adding such an item asks for a date; removing it removes the date', async () => {
    await enter()
    const vm = await openPallet('123')
    broadcast('scanned', HONEY)
    // February 30 doesn't exist, so the dialog refuses it and stays open until it is cancelled.
    await enterDate('02/30/28')
    expect(told()).toBe('Enter a valid Expiration Date.Expiration Date is Mandatory.')
    await answer('Cancel')
    // The row is added only after a date was entered, so cancelling leaves the milk alone.
    expect(quantities(vm)).toHaveLength(1)
    broadcast('scanned', HONEY)
    await enterDate('02/28/28')
    await vi.waitFor(() => expect(quantities(vm)).toHaveLength(2))
    act(vm, HONEY, 'Remove from Pallet')
    // Honey was the last item that needs a date, so the date goes back to the stored one. Pallet
    // 123 has none.
    expect(vm.pallet.items.expDate).toBeUndefined()

    broadcast('scanned', HONEY)
    await enterDate('02/28/28')
    await vi.waitFor(() => expect(quantities(vm)).toHaveLength(2))
    act(vm, HONEY, 'View Details')
    await opened('item-lookup')
    await screens.back()
    // The unsaved date must survive the visit to another screen.
    expect(document.querySelector<HTMLInputElement>('.exp-date input')!.value).toBe('02/28/28')
    await tap('Save')
    await opened('managePalletSearch')
    // Months count from 0, so 1 is February. The date is midnight in local time, turned into UTC.
    expect(backEnd.store.pallets[0]!.expirationDate).toBe(new Date(2028, 1, 28).toISOString())
    expect(told()).toBe('1 new item assigned to pallet, Expiration Date updated')
  })

  test('adding and removing such an item leaves the pallet’s date unchanged', async () => {
    await enter()
    const pallet = backEnd.store.pallets[1]!
    const { expirationDate } = pallet
    const other = backEnd.store.items.find(
      ({ acctDeptNbr, upc }) => acctDeptNbr !== category() && upc !== MILK,
    )!
    // Pallet 456 now has a stored date but no item that needs one. Honey, scanned below, is the
    // first.
    pallet.items = [MILK, other.upc].map((upc) => ({ upc, quantity: 5, pickQuantity: 0 }))
    const vm = await openPallet('456')
    broadcast('scanned', HONEY)
    await enterDate('02/28/28')
    await vi.waitFor(() => expect(quantities(vm)).toHaveLength(3))
    act(vm, HONEY, 'Remove from Pallet')
    act(vm, MILK, 'Remove from Pallet')
    await tap('Save')
    await opened('managePalletSearch')
    // Removing the honey brings back the stored date, so no date change is left to send. Removing
    // milk doesn't touch the date either.
    expect(sent()).toEqual([['ALRemoveUPCsFromPallet', '7001010241']])
    expect(pallet.expirationDate).toBe(expirationDate)
  })

  test('a pallet with such an item but without a date can’t be opened until one is entered', async () => {
    await enter()
    backEnd.store.pallets[1]!.expirationDate = ''
    // This returns although a date is missing, because the rows are set before the dialog asks for
    // it.
    await openPallet('456')
    await answer('Cancel')
    await opened('managePalletSearch')
    await openPallet('456')
    await enterDate('02/28/28')
    await tap('Save')
    await opened('managePalletSearch')
    // The date travels in the same operation as the quantities. No quantity changed, so the
    // request names no item.
    expect(sent()).toEqual([['ALUpdatePalletUPCQuantities']])
  })
})

/** Opens a screen as the side menu does. */
const startTask = (state: 'settings' | 'aisleLocZone') =>
  $stateLoader.go(state, undefined, { startsTask: true })

test('leaving with unsaved changes asks about them', async () => {
  await enterClub()
  await scan(await openPallet('123'), OATS)
  // Not awaited, because leaving waits for the answer given in the next step.
  void startTask('settings')
  expect(await answer('No')).toBe('Unsaved Changes')
  await opened('settings')
  // "No" dropped the scan and ended the pallet's screen, so going back leads to the start screen
  // and nothing was sent.
  await screens.back()
  expect([screens.front?.state, sent()]).toEqual(['managePalletSearch', []])

  const vm = await openPallet('123')
  await scan(vm, OATS)
  backEnd.spoilNext({ status: 500 }, 'ALUpdatePalletUPCQuantities')
  const leaving = startTask('aisleLocZone')
  await answer('Yes')
  await reads('Failed to update quantity of items on the pallet')
  await answer('OK')
  // "Yes" means save and then leave. As the save failed, leaving is called off with false, and the
  // oats still show the unsaved 6.
  expect([await leaving, quantities(vm)[0]]).toEqual([false, [OATS, 6]])
  void startTask('aisleLocZone')
  await answer('Yes')
  await opened('aisleLocZone')
  expect(told()).toBe('Quantity of 1 item updated in the pallet')
  expect(backEnd.store.pallets[0]!.items[0]!.quantity).toBe(6)
})

test('unsaved changes behind another screen don’t appear on other pallets', async () => {
  await enterClub()
  const vm = await openPallet('123')
  await scan(vm, OATS)
  act(vm, OATS, 'View Details')
  await opened('item-lookup')
  // The pallet's screen isn't closed by this but kept behind the others, together with its unsaved
  // scan.
  await $stateLoader.go('managePalletSearch')
  expect(quantities(await openPallet('456'))).toEqual([
    [MILK, 1],
    [HONEY, 4],
  ])
  await screens.back()
  expect(quantities(await open<typeof CreatePalletController>('createPallet'))).toEqual([])
  await screens.back()
  // Opening the landing page ends the first pallet's screen, so its changes are asked about.
  void $stateLoader.go('landingPage')
  // The question carries the pallet's name, as that pallet isn't the one the associate saw last.
  expect(await answer('Yes')).toBe('Pallet ID 123')
  await opened('landingPage')
  expect(told()).toBe('Quantity of 1 item updated in the pallet')
  expect(sent()).toEqual([['ALUpdatePalletUPCQuantities', '1234567890', '6']])
})

test('old unsaved changes are not saved over newer ones to the same pallet', async () => {
  await enterClub()
  const vm = await openPallet('123')
  await scan(vm, OATS)
  act(vm, OATS, 'View Details')
  await opened('item-lookup')
  await $stateLoader.go('managePalletSearch')
  const again = await openPallet('123')
  // The second screen counts from the stored 5 up to 7, while the first one still holds an unsaved
  // 6.
  for (const upc of [OATS, OATS]) await scan(again, upc)
  await tap('Save')
  await opened('managePalletSearch')
  // Goes back past the item's details to the first screen of this pallet.
  await screens.back(2)
  const former = front<typeof ManagePalletController>('managePallet')
  // Saving announced the change, so the screen behind dropped its 6 and loaded the 7. Otherwise a
  // later save there could undo the newer quantity.
  await vi.waitFor(() => expect(quantities(former)[0]).toEqual([OATS, 7]))
})

describe('creating a pallet', () => {
  async function create(params = {}) {
    const vm = await open<typeof CreatePalletController>('createPallet', params)
    for (const upc of [OATS, OATS, OATS, MILK]) await scan(vm, upc)
    // The label follows after a delay, so the callers move the clock themselves. They must also
    // switch back to real timers.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    vm.act()
    await vi.waitFor(() => expect(screens.front?.state).toBe('managePalletSearch'))
    const { body } = backEnd.sent('ALCreateAssignPallets')[0]!
    // Three scans of oats make one line with the quantity 3, not three lines.
    expect(body.match(/(?<=(UPC|quantity)>)\d+/g)).toEqual(['1234567890', '3', '7001010241', '1'])
  }

  test('the linked printer prints the label, a moment after the message', async () => {
    await enterClub()
    $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
    await create()
    expect(told()).toBe(
      'Successfully created Pallet, A label for the newly created pallet was sent to printer.',
    )
    // Nothing is printed after 2.9 seconds, but it is after 3.1, so the delay lies between the
    // two.
    await vi.advanceTimersByTimeAsync(2900)
    expect(backEnd.sent('printLabelsForPallet')).toEqual([])
    await vi.advanceTimersByTimeAsync(200)
    vi.useRealTimers()
    await vi.waitFor(() => expect(told()).toBe('Label(s) sent to printer'))
    // The simulated store gives the new pallet the ID 457.
    expect(backEnd.sent('printLabelsForPallet')[0]!.body).toContain('>457<')
  })

  test('without a linked printer, a message leads to the printer setup', async () => {
    // A printer linked by another test would print the label and hide the message.
    $printerSetup.getCurrentSettings().printer = ''
    await enterClub()
    await create()
    vi.useRealTimers()
    await reads('Pallet ID 457 could not be printed automatically.')
    expect(await answer('OK')).toBe('Auto Print')
    // The setup gets the pallet's label along, so it needn't be looked up again.
    await opened('printer-setup', { labelContext: 'pallet', labelId: '457' })
  })

  test('handing the device over waits for the label', async () => {
    await enterClub()
    $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
    await create()
    // Awaited only after the clock has moved on: the change of user waits for the label, whose
    // delay would otherwise never end.
    const isIn = user.updateUser({ userId: 'next' })
    await vi.advanceTimersByTimeAsync(3100)
    await isIn
    vi.useRealTimers()
    expect(backEnd.sent('printLabelsForPallet')).toHaveLength(1)
  })

  test('handing the device over waits for the count of a pallet in a counted place', async () => {
    await enterClub()
    const location = { locationId: backEnd.store.sections[0]!.sgln, deptNbrs: ['92'], bin: 'A92-1' }
    const vm = await open<typeof CreatePalletController>('createPallet', { location })
    await scan(vm, OATS)
    await handOverDuring('ALValidPalToBeAudited', () => tap('Create'))
    // The count was finalized once although the user changed in the middle, and no audit is left
    // open.
    expect([backEnd.sent('finalizePalletAudit').length, backEnd.store.palletAudits]).toEqual([1, []])
  })

  test.each([
    ['', 'Pallet counted. Select the next one.'],
    ['beginPalletAudit', 'An error occurred while getting bin information and starting the audit'],
    ['finalizePalletAudit', 'An error occured while trying to finalize pallet audit'],
    ['finalizePalletAudit', 'Pallet ID 457: this may have been recorded', -1],
  ])('in a counted place it is counted at once (failed: "%s")', async (failed, outcome, status = 500) => {
    await enterClub()
    if (failed) backEnd.spoilNext({ status }, failed)
    const { sgln } = backEnd.store.sections[0]!
    await create({ location: { locationId: sgln, deptNbrs: ['92'], bin: 'A92-1' } })
    vi.useRealTimers()
    await vi.waitFor(() => expect([told(), document.body.textContent].join()).toContain(outcome))
    // This message shows beside the one that offers to print the label.
    if (status > 0 && failed) expect(document.body.textContent).toContain('Pallet ID 457An error')
    // Whatever fails, no audit may stay open in the store.
    await vi.waitFor(() => expect(backEnd.store.palletAudits).toEqual([]))
    expect(backEnd.sent('finalizePalletAudit')).toHaveLength(failed === 'beginPalletAudit' ? 0 : 1)
    // An audit that began but wasn't surely finalized is cancelled. If it never began, there is
    // nothing to finalize or cancel.
    expect(backEnd.sent('cancelPalletAudit')).toHaveLength(failed === 'finalizePalletAudit' ? 1 : 0)
  })

  test.each([
    [{ status: 500 }, 'An error occurred while creating the pallet.'],
    [{ status: 0 }, 'Pallet: 1 Rolled Oats Wholegrain: this may have been recorded'],
    [
      { status: 200, body: '<p>Sign in</p>' },
      'Pallet: 1 Rolled Oats Wholegrain: this may have been recorded',
    ],
  ])('the items stay listed until the store has created the pallet (%o)', async (fault, message) => {
    await enterClub()
    const vm = await open<typeof CreatePalletController>('createPallet')
    await scan(vm, OATS)
    backEnd.spoilNext(fault, 'ALCreateAssignPallets')
    await tap('Create')
    await reads(message)
    expect(quantities(vm)).toEqual([[OATS, 1]])
    // Status 500 is a clear refusal, so creating again needs no question. Status 0, or a web page
    // instead of a proper reply, leaves open whether the pallet exists.
    const isInDoubt = fault.status !== 500
    if (!isInDoubt) await answer('OK')
    await tap('Create')
    // The pallet may have been created already, so the app asks first.
    if (isInDoubt) expect(await answer('Record it again')).toBe('Pallet: 1 Rolled Oats Wholegrain')
    await opened('managePalletSearch')
    expect(backEnd.sent('ALCreateAssignPallets')).toHaveLength(2)
  })

  test('after a lost reply, only items scanned since then go onto another pallet', async () => {
    await enterClub()
    const start = async (...upcs: string[]) => {
      const vm = await open<typeof CreatePalletController>('createPallet')
      for (const upc of upcs) await scan(vm, upc)
      return vm
    }
    const vm = await start(OATS)
    // The store creates the pallet, but its reply is lost. The pallet count at the end shows this.
    backEnd.spoilNext('unheard', 'ALCreateAssignPallets')
    await tap('Create')
    await reads('You will be asked before it is sent again')
    await scan(vm, HONEY)
    await tap('Create')
    await answer('It is recorded')
    // The oats are on the pallet that was recorded, so they leave the list. Honey was scanned
    // after that request and still needs a pallet.
    await vi.waitFor(() => expect(quantities(vm)).toEqual([[HONEY, 1]]))
    backEnd.spoilNext('unheard', 'ALCreateAssignPallets')
    await tap('Create')
    await reads('this may have been recorded')
    screens.pressBack()
    await reads(/Pallet: 1 Honey.*: this may have been recorded. Are you sure you want to cancel/)
    await answer('Yes')
    await opened('managePalletSearch')

    await start(HONEY)
    await tap('Create')
    // Two pallets at the start, one with oats and one with honey whose replies were lost, and this
    // one make five. The new screen doesn't ask about the honey of the screen that was left.
    await vi.waitFor(() => expect(backEnd.store.pallets).toHaveLength(5))
  })

  test('leaving asks before the scanned items are dropped', async () => {
    await enterClub()
    const vm = await open<typeof CreatePalletController>('createPallet')
    await scan(vm, OATS)
    const leaving = startTask('settings')
    // "No" means staying here, unlike on the screen of an existing pallet, where it drops the
    // changes and leaves.
    expect(await answer('No')).toBe('Unsaved Changes')
    expect([await leaving, quantities(vm)]).toEqual([false, [[OATS, 1]]])
    void startTask('settings')
    await answer('Yes')
    await opened('managePalletSearch')
  })
})

test('after combining without a reply, the pallet is loaded again before it can be saved', async () => {
  await enterClub()
  const vm = await openPallet('123')
  await tap('More')
  await tap('Combine Pallets')
  await opened('combinePallet')
  broadcast('scanned', '456')
  await reads('Pallet ID 456')
  backEnd.spoilNext({ status: 0 }, 'ALCombinePallets')
  // The attempt to load the pallet afterwards fails too, so its content can't show whether the
  // pallets were combined.
  backEnd.spoilNext({ status: 0 }, 'ALGetPalletUPCs')
  await tap('DONE')
  await vi.waitFor(() => expect(told()).toMatch('Pallet ID 456 → 123: this may have been recorded'))
  // The combining takes effect late. The screen must show this honey, or the associate would go on
  // with an outdated list.
  backEnd.store.pallets[0]!.items.push({ upc: HONEY, quantity: 4, pickQuantity: 0 })
  await tap('CANCEL')
  await vi.waitFor(() =>
    expect(quantities(vm)).toEqual([
      [OATS, 5],
      [MILK, 2],
      [HONEY, 4],
    ]),
  )
})

test.each(['', 'ALGetPalletUPCs'])(
  'pallets are combined, and the first one shows all items (failed request: "%s")',
  async (failed) => {
    await enterClub()
    const vm = await openPallet('123')
    await scan(vm, OATS)
    const combine = async (answered?: string) => {
      await tap('More')
      await tap('Combine Pallets')
      if (answered) expect(await answer(answered)).toBe('Unsaved Changes')
      await opened('combinePallet')
      // The leading zero must not hide that this is the target itself, which can't be combined
      // with itself.
      broadcast('scanned', '0123')
      expect(told()).toBe('This is the target Pallet, please scan another pallet')
      broadcast('scanned', '0456')
      await reads(/Items 3Total 2.*Pallet ID 456/)
    }
    await combine('No')
    await tap('CANCEL')
    await opened('managePallet')
    // "No" dropped the scan before combining began: nothing was sent, and the oats are back at 5.
    expect([sent(), quantities(vm)[0]]).toEqual([[], [OATS, 5]])
    await scan(vm, OATS)
    await combine('Yes')
    await tap('CANCEL')
    await opened('managePallet')
    // "Yes" saved the scan, 5 + 1 = 6, before the other screen opened, as combining works with the
    // store's records.
    expect(backEnd.store.pallets[0]!.items[0]!.quantity).toBe(6)
    expect(quantities(vm)[0]).toEqual([OATS, 6])

    await combine()
    // The first attempt fails and the screen stays open, so a second tap can repeat it.
    backEnd.spoilNext({ status: 500 }, 'ALCombinePallets')
    await tap('DONE')
    await vi.waitFor(() => expect(told()).toBe('Error combining pallets'))
    // In the second case the load after combining fails once. The pallets are combined all the
    // same, and the list must still end up complete.
    if (failed) backEnd.spoilNext({ status: 500 }, failed)
    await tap('DONE')
    await opened('managePallet')
    expect(told()).toMatch('Pallets combined successfully')
    // Index 1 is the repeated request. The scanned pallet 456 is the source, and 123, from which
    // the screen was opened, is the target.
    expect(backEnd.sent('ALCombinePallets')[1]!.body).toMatch(/sourcePalletID>456<.*targetPalletID>123</)
    // Milk was on both pallets, 2 + 1 = 3; honey came over with its 4.
    await vi.waitFor(() =>
      expect(quantities(vm)).toEqual([
        [OATS, 6],
        [MILK, 3],
        [HONEY, 4],
      ]),
    )
    await screens.back()
    expect(screens.front?.state).toBe('managePalletSearch')
  },
)
