/*
 * Scans modulars, flex items and pallets into a section of the simulated store, and checks what
 * DONE sends, what the associate is told and which screen comes next. Many tests follow one path:
 * open the section, add, scan, wait until the scan is listed, then tap DONE. Others break that
 * path with a refused, empty or cancelled reply, or by going back. They then change backEnd.store
 * by hand, as if the request had been recorded, and expect the next try to send only what the
 * store still lacks. The store is entered anew before each test, so changes to its content belong
 * to one test.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { $audio } from '@/core/device/audio'
import { scanner } from '@/core/device/scanner'
import { on } from '@/core/events'
import { waits } from '@/core/overlays/layers'
import { toasts } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import { header, screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import type { ItemInfoController } from '@/features/ORU_Sales_Floor_Tool/sales-floor-tool/item-info.controller'
import { answer, backEnd, enterStore, front, open, opened, reads, told } from '@/tests/test-kit'
import { placeModular, placesOf, removeModular } from '../../../../../simulator/store/modulars'
import type { flexItemController } from '../aisle-loc-flex-item.controller'
import type { AisleLocScanModController } from '../aisle-loc-scan-mod.controller'
import type { AisleLocSetupAddController } from '../aisle-loc-setup-add.controller'
import type { AisleLocSetupController } from '../aisle-loc-setup.controller'

/**
 * The oats belong to DRY GOODS 1, which the section has from the start, and milk to DAIRY 1, which
 * it lacks. Jam belongs to two modulars, so scanning it calls for a choice.
 */
const oats = '01234567890'
const milk = '07001010241'
const jam = '07092011200'
const peanutButter = '07092011063'
const oatsNbr = '123456'

beforeEach(() => enterStore())

/**
 * Items, sections and pallets are all scanned with this label type, so a screen has to tell them
 * apart by the digits.
 */
const scan = (value: string) => scanner.scanReceived(value, 'LABEL-TYPE-CODE128')

/** The section where the oats are. */
const section = () => ({ sectionId: backEnd.store.sections[0]!.id, locationName: ['A', '92', '1'] })

/**
 * Finds the screen at each call, so done acts on the batch that is in front at that moment.
 */
const batchInFront = () => front<typeof AisleLocScanModController>('aisleLocScanMod')
const done = () => batchInFront().done()

/** Taps DONE, then cancels the request. */
async function giveUp(operation: string, act: () => Promise<unknown> = done) {
  // The reply is silenced before the tap, and the cancellation waits until the request is out. The
  // result of act is awaited last, because it can't end while no reply comes. The operation must
  // not have been sent earlier in the test, since exactly one request is expected.
  backEnd.spoilNext('silence', operation)
  const isOver = act()
  await vi.waitFor(() => expect(backEnd.sent(operation)).toHaveLength(1))
  $kvServiceManager.cancelAllRequests()
  await isOver
  expect(told()).toContain('may have been recorded')
}

/** Puts the oats into the section, as if the cancelled request had reached the store. */
function assignOats(relationshipType: string) {
  // Changes the store only. The screen can't know of it until it asks again.
  const { zone, aisle, section: name } = backEnd.store.sections[0]!
  backEnd.store.items[0]!.salesFloor.push({ zone, aisle, section: name, relationshipType })
}

/**
 * The tab decides what is added later: reserve leads to a batch of modulars, salesFloor to one of
 * flex items.
 */
async function openSection(tab = 'reserve') {
  const screen = await open<typeof AisleLocSetupController>('aisleLocSetup', { section: section(), tab })
  await vi.waitFor(() => expect(screen.side.rows.answer).toBeDefined())
  return screen
}

describe('the modulars of a section', () => {
  // Goes through the section's own add button, so that leaving the batch leads back to the
  // section.
  async function start() {
    const { side } = await openSection()
    side.add()
    await opened('aisleLocScanMod')
    return batchInFront().modular!
  }
  const names = (modulars: { desc: string }[]) => modulars.map(({ desc }) => desc)

  test('a failed step is tried again, and the others are not repeated', async () => {
    const batch = await start()
    scan(milk)
    await vi.waitFor(() => expect(names(batch.assigned)).toEqual(['DAIRY 1']))
    // The modular that the section has now was not scanned, so it is due to be removed.
    expect(names(batch.listedToLeave)).toEqual(['DRY GOODS 1'])

    // The removal fails, but the new modular is assigned all the same, and the message reports
    // both results.
    backEnd.spoilNext({ status: 500 }, 'ALRemoveAllModularsFromSection')
    await done()
    expect(told()).toBe(
      'All Modulars have been removed except for the following: 0092-0001\nAll modulars successfully added to location',
    )
    // Only the removal is left to do. That makes two removal requests in the end, but one
    // assignment.
    await done()
    await opened('aisleLocSetup')
    expect(toasts.at(-1)).toMatchObject({ kind: 'success', timeOut: 10_000 })
    expect(backEnd.sent('ALRemoveAllModularsFromSection')).toHaveLength(2)
    expect(backEnd.sent('ALAssignModularToSection')).toHaveLength(1)
  })

  test('after the old modulars are removed, going back asks about the new ones', async () => {
    const batch = await start()
    scan(milk)
    await vi.waitFor(() => expect(batch.assigned).toHaveLength(1))
    backEnd.spoilNext({ status: 500 }, 'ALAssignModularToSection')
    await done()
    // The removal has succeeded and the assignment has not, so the batch still holds unsaved work.
    // Yes sends the assignment again, without a second removal.
    screens.pressBack()
    expect(await answer('Yes')).toBe('Unsaved Changes')
    await opened('aisleLocSetup')
    await reads('DAIRY 1')
    expect(backEnd.sent('ALRemoveAllModularsFromSection')).toHaveLength(1)
  })

  test('nothing is sent if the section’s current modulars can’t be loaded', async () => {
    const batch = await start()
    scan(milk)
    await vi.waitFor(() => expect(batch.assigned).toHaveLength(1))
    // DONE first asks what the section holds now. With an unreadable reply, and later without a
    // connection, it must stop before it removes anything.
    backEnd.spoilNext({ body: '' }, 'ALGetSectionToModularAssignment')
    await done()
    await vi.waitFor(() => expect(told()).toContain('(AL0403)'))
    const connection = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
    await done()
    await vi.waitFor(() => expect(told()).toBe('No connection'))
    connection.mockRestore()
    expect(backEnd.sent('ALRemoveAllModularsFromSection')).toEqual([])
  })

  test('a cancelled request that was recorded is not repeated', async () => {
    const batch = await start()
    scan(milk)
    await vi.waitFor(() => expect(batch.assigned).toHaveLength(1))
    await giveUp('ALAssignModularToSection')

    // Puts DAIRY 1 into the section, as if the cancelled request had arrived. The next DONE has to
    // notice it there, so the count of assignments stays at one.
    const { store } = backEnd
    placeModular(
      store,
      store.modulars.find(({ upcs }) => upcs.includes(milk))!,
      store.sections[0]!,
    )
    await done()
    await opened('aisleLocSetup')
    expect(backEnd.sent('ALAssignModularToSection')).toHaveLength(1)
  })

  test('a modular that was removed by a cancelled request can be scanned back in', async () => {
    const batch = await start()
    scan(milk)
    await vi.waitFor(() => expect(batch.assigned).toHaveLength(1))
    await giveUp('ALRemoveAllModularsFromSection')

    const { store } = backEnd
    const former = store.modulars.find(({ upcs }) => upcs.includes(oats))!
    // The store has lost DRY GOODS 1, though the batch was opened while the section still had it.
    // DONE must go by the present state: if it relied on the earlier list, it would skip the
    // modular as already there.
    removeModular(store, former, store.sections[0]!)
    scan(oats)
    await vi.waitFor(() => expect(batch.assigned).toHaveLength(2))
    await done()
    await opened('aisleLocSetup')
    expect(placesOf(store, former)).toContain(store.sections[0])
  })

  test('a scanned modular stays, and the associate chooses among several', async () => {
    const batch = await start()
    // DRY GOODS 1 is in the section already. Scanning it lists it among the modulars that stay.
    scan(oats)
    await vi.waitFor(() => expect(names(batch.assigned)).toEqual(['DRY GOODS 1']))
    scan(jam)
    await vi.waitFor(() => expect(names(batch.choices)).toEqual(['DRY GOODS 3', 'BREAKFAST 1']))
    batch.add(batch.choices[1]!)
    expect(names(batch.assigned)).toEqual(['DRY GOODS 1', 'BREAKFAST 1'])

    scan(jam)
    await vi.waitFor(() => expect(batch.choices).toHaveLength(2))
    // Neither scan decides: milk belongs to none of the two modulars, jam to both.
    for (const other of [milk, jam]) {
      // A new spy for each scan, so that one call means this scan and not the one before.
      const error = vi.spyOn($audio, 'error')
      scan(other)
      await vi.waitFor(() => expect(error).toHaveBeenCalledTimes(1))
      error.mockRestore()
      expect(names(batch.choices)).toEqual(['DRY GOODS 3', 'BREAKFAST 1'])
    }
    const { upcs } = backEnd.store.modulars.find(({ description }) => description === 'DRY GOODS 3')!
    // Jam and peanut butter are left out because the scan has to point to just one of the two
    // choices. Such a scan decides, like a tap on the choice.
    scan(upcs.find((upc) => upc !== jam && upc !== peanutButter)!)
    await vi.waitFor(() => expect(batch.choices).toEqual([]))
    expect(names(batch.assigned)).toEqual(['DRY GOODS 1', 'BREAKFAST 1', 'DRY GOODS 3'])

    scan(jam)
    await vi.waitFor(() => expect(batch.choices).toHaveLength(2))
    // The first step back closes the choice, and the second drops the scans. The check at the
    // start of the second round proves that the first step left all three modulars in place.
    for (const left of ['the choice', 'what was scanned']) {
      expect(batch.assigned, left).toHaveLength(3)
      screens.pressBack()
    }
    expect(batch).toMatchObject({ assigned: [] })

    scan(oats)
    await vi.waitFor(() => expect(batch.assigned).toHaveLength(1))
    await done()
    await opened('aisleLocSetup')
    // The only modular scanned is the one that the section already has, so DONE has nothing to
    // remove or to assign.
    expect(backEnd.sent('ALRemoveAllModularsFromSection')).toEqual([])
    expect(backEnd.sent('ALAssignModularToSection')).toEqual([])
  })
})

test('flex items: none is added twice, and a refused list stays', async () => {
  const { side } = await openSection('salesFloor')
  side.add()
  await opened('aisleLocScanMod')
  const batch = batchInFront().flex!
  // Both labels are refused at once, without a lookup. The first is no number, and the second
  // belongs to an item that the section has.
  for (const [scanned, said] of [
    ['B001', 'Invalid UPC number'],
    // This shelf label contains the item number of the orange juice.
    ['0500100678', 'Item already exists'],
  ] as const) {
    scan(scanned)
    expect(told()).toBe(said)
  }
  expect(backEnd.sent('getOruItemInfoForUpc')).toEqual([])
  scan(oats)
  await vi.waitFor(() => expect(batch.items).toHaveLength(1))
  // The number of the case differs from that of the oats, so the duplicate shows only after the
  // lookup.
  scan(backEnd.store.items[0]!.caseUpc)
  await vi.waitFor(() => expect(told()).toBe('Item is already added to list'))

  backEnd.spoilNext({ status: 500 }, 'ALAssignUPCToSection')
  await done()
  expect(told()).toBe('Error assigning items to section')
  // The refused list is still there and can be changed before the next try. An item with this type
  // code is also put on feature, in a request after the assignment.
  batch.items[0]!.typeCode = '12'
  backEnd.spoilNext({ status: 500 }, 'addItemToFeature')
  await done()
  await opened('aisleLocSetup')
  expect(told()).toBe(
    `All items successfully flexed to location\nError occurred while adding item to feature: ${oatsNbr}`,
  )
  // The items were assigned and the screen is left, but the failed feature still makes the whole
  // message an error.
  expect(toasts.at(-1)!.kind).toBe('error')
})

test.each([
  [
    'from its own screen',
    async () => {
      const { flex } = await open<typeof flexItemController>('aisleLocFlexItem', { nbr: oats })
      // This screen starts from the item, so the section is what gets scanned.
      scan(section().sectionId)
      await vi.waitFor(() => expect(flex!.place).toBe('A 92-1'))
      // The others can be removed to make room, so the item itself must not be among them.
      expect(flex!.others.map(({ upc }) => upc)).not.toContain(Number(oats))
      return flex!.done()
    },
  ],
  [
    'in a list',
    async () => {
      const { side } = await openSection('salesFloor')
      side.add()
      await opened('aisleLocScanMod')
      scan(oats)
      await reads('Rolled Oats')
      return done()
    },
  ],
])('an item that is top stock of a section can be flexed there: %s', async (_, flex) => {
  // The oats are in the section only with type 7. That must not count as flexed already: the new
  // place, with type 3, is added next to the old one.
  backEnd.store.items[0]!.salesFloor = []
  assignOats('7')
  await flex()
  expect(backEnd.store.items[0]!.salesFloor.map(({ relationshipType }) => relationshipType)).toEqual([
    '7',
    '3',
  ])
})

test('flex items that a cancelled request has added are not sent again', async () => {
  const { side } = await openSection('salesFloor')
  side.add()
  await opened('aisleLocScanMod')
  scan(oats)
  await reads('Rolled Oats')
  await giveUp('ALAssignUPCToSection')
  // The cancelled request counts as recorded from here on. Yes then finds the oats in the section
  // and reports success without sending them again.
  assignOats('3')
  screens.pressBack()
  await reads('Your updates may not have been saved.')
  await answer('Yes')
  await opened('aisleLocSetup')
  expect(told()).toBe('All items successfully flexed to location')
  expect(backEnd.sent('ALAssignUPCToSection')).toHaveLength(1)
})

test.each([
  ['reserve', 'ALGetModularInfoByUPC'],
  ['salesFloor', 'getOruItemInfoForUpc'],
])('%s: back cancels a lookup, and keeps the earlier scans', async (tab, operation) => {
  const { side } = await openSection(tab)
  side.add()
  await opened('aisleLocScanMod')
  const { flex, modular } = batchInFront()
  // A batch has either flex items or modulars, depending on the tab, and this counts whichever it
  // has.
  const listed = () => (flex?.items ?? modular!.assigned).length
  scan(milk)
  await vi.waitFor(() => expect(listed()).toBe(1))
  // Looking up the milk has already used the operation, so the next request is counted from here.
  const asked = backEnd.sent(operation).length
  backEnd.spoilNext('silence', operation)
  scan(oats)
  await vi.waitFor(() => expect(backEnd.sent(operation)).toHaveLength(asked + 1))
  // While a lookup is under way, back cancels only that. With the wait gone, the next step back
  // drops the milk too.
  screens.pressBack()
  await vi.waitFor(() => expect(waits).toEqual([]))
  expect(listed()).toBe(1)
  screens.pressBack()
  expect(listed()).toBe(0)
})

test('the scans for a section are still there after a visit to another screen', async () => {
  const { side } = await openSection('salesFloor')
  side.add()
  await opened('aisleLocScanMod')
  scan(oats)
  await reads('Rolled Oats')
  // Opens another screen on top of the batch and returns, which must not empty it.
  await open('aisleLocAisle', { zone: { zoneId: '11', zoneName: 'A' } })
  await screens.back()
  await reads(/New Assigned Flex Item.*Rolled Oats/)
})

describe('everything listed at DONE is sent, even if the associate goes back meanwhile', () => {
  /** Taps DONE, and goes back during the request. */
  async function sendAndPressBack(operation: string) {
    // The reply is held back until goOn is called, so the step back surely falls into the request.
    // The header's back is called directly, because screens.pressBack cancels a request such as a
    // lookup.
    const goOn = backEnd.hold(operation)
    const isOver = done()
    await vi.waitFor(() => expect(backEnd.sent(operation)).not.toEqual([]))
    ;(header.value.back as () => void)()
    goOn()
    await isOver
  }
  // Reads the modulars of the section from the store itself, so it shows what was really recorded
  // and not what a screen claims. They come in the order of the store, not of the scans.
  const followed = () =>
    backEnd.store.modulars
      .filter((modular) => placesOf(backEnd.store, modular).includes(backEnd.store.sections[0]!))
      .map(({ description }) => description)

  async function scanItems(tab: string, ...upcs: string[]) {
    const { side } = await openSection(tab)
    side.add()
    await opened('aisleLocScanMod')
    const { flex, modular } = batchInFront()
    // Waits for each scan to be listed before the next one: the item at place 0 makes the list 1
    // long, and so on.
    for (const [place, upc] of upcs.entries()) {
      scan(upc)
      await vi.waitFor(() => expect((flex?.items ?? modular!.assigned).length).toBe(place + 1))
    }
  }

  test('modulars', async () => {
    await scanItems('reserve', milk)
    // The step back comes during the first of two requests. DAIRY 1 is in the store at the end
    // only if the second was sent as well.
    await sendAndPressBack('ALRemoveAllModularsFromSection')
    await opened('aisleLocSetup')
    expect(followed()).toEqual(['DAIRY 1'])
  })

  test('modulars, on a second try after a refusal', async () => {
    // The oats stand for a modular that is there already, and milk for the one whose assignment is
    // refused and then repeated.
    await scanItems('reserve', oats, milk)
    backEnd.spoilNext({ status: 500 }, 'ALAssignModularToSection')
    await done()
    expect(told()).toContain('(AL0703)')
    await sendAndPressBack('ALAssignModularToSection')
    await opened('aisleLocSetup')
    expect(followed().sort()).toEqual(['DAIRY 1', 'DRY GOODS 1'])
  })

  test('items, which are also put on feature', async () => {
    await scanItems('salesFloor', oats)
    batchInFront().flex!.items[0]!.typeCode = '12'
    // The request for the feature follows the assignment, so it has yet to be sent when the
    // associate goes back.
    await sendAndPressBack('ALAssignUPCToSection')
    await opened('aisleLocSetup')
    expect(backEnd.store.items[0]!.isOnFeature).toBe(true)
  })
})

// Each row has the answer, the screen to go to and the number of assignments sent. Yes saves the
// batch first, No drops it, and both lead on to the chosen screen.
test.each([
  ['Yes', 'landingPage', 1],
  ['No', 'landingPage', 0],
  ['Yes', 'aisleLocZone', 1],
] as const)('leaving a batch for another task asks to save it: %s, to %s', async (wish, state, sent) => {
  const { side } = await openSection('salesFloor')
  side.add()
  await opened('aisleLocScanMod')
  scan(oats)
  await reads('Rolled Oats')
  // Not awaited, because the popup has to be answered before the change of screen can end.
  void $stateLoader.go(state, undefined, { startsTask: true })
  expect(await answer(wish)).toBe('Unsaved Changes')
  await opened(state)
  expect(backEnd.sent('ALAssignUPCToSection')).toHaveLength(sent)
})

test('a pallet number may consist of zeros', async () => {
  await open<typeof AisleLocSetupAddController>('aisleLocSetupAdd', { section: section(), pallets: [] })
  // The zeros in front are dropped, but one must remain: the number 0 is a pallet here, not an
  // empty entry.
  scan('000')
  await answer('OK')
  expect(backEnd.sent('ALAssignPalletToSection')[0]!.body).toContain('PalletID>0<')
})

describe('an item for a scanned section', () => {
  async function start(typeCode: string) {
    // The item screen is opened first, so that the flex screen has it to return to after DONE. The
    // tests check that it comes back with the same upc.
    const item = await open<typeof ItemInfoController>('item-lookup', { upc: '1234567890' })
    await vi.waitFor(() => expect(item.isLoaded).toBe(true))
    const screen = await open<typeof flexItemController>('aisleLocFlexItem', { nbr: oats, itemNbr: oatsNbr })
    scan(section().sectionId)
    await vi.waitFor(() => expect(screen.flex!.place).toBe('A 92-1'))
    screen.flex!.typeCode = typeCode
    return screen.flex!
  }
  // A reply that arrives in full but carries an error code, unlike a spoiled status or an empty
  // body.
  const failure = (code: string) => ({
    body: `<Envelope><Body><r><error><code>${code}</code><success>false</success></error></r></Body></Envelope>`,
  })

  // The last value is the number of feature requests, and it also tells which kind of message to
  // expect. Code -268 counts as success, because the section has the item, so the feature still
  // follows.
  test.each([
    ['refused', failure('7'), 'Error assigning items to section', 0],
    ['not known', failure('100'), 'An error occurred while looking up the item', 0],
    [
      'there already',
      failure('-268'),
      'This item is already flexed to this location\nItem added on feature: 123456',
      1,
    ],
  ])('%s: the item is put on feature only if the section has it', async (_, answered, said, features) => {
    const flex = await start('12')
    backEnd.spoilNext(answered, 'ALAssignUPCToSection')
    await flex.done()
    await opened('item-lookup', { upc: '1234567890' })
    expect(told()).toBe(said)
    expect(toasts.at(-1)!.kind).toBe(features ? 'success' : 'error')
    expect(backEnd.sent('addItemToFeature')).toHaveLength(features)
  })

  test('is put on feature even if the reply to its assignment is lost', async () => {
    const flex = await start('12')
    backEnd.spoilNext({ body: '' }, 'ALAssignUPCToSection')
    // The lost reply says nothing about the result, so the place of the oats in the store has to
    // settle it. As they are found there, the feature follows.
    assignOats('12')
    await flex.done()
    await opened('item-lookup')
    expect(told()).toBe('Item has been successfully flexed to the location\nItem added on feature: 123456')
    // Two seconds for the assignment, and five for the feature.
    expect(toasts.at(-1)).toMatchObject({ kind: 'success', timeOut: 7000 })
  })

  test('after a cancelled request, the next DONE puts it on feature', async () => {
    const flex = await start('12')
    // giveUp calls done as a bare function, so done must work without its object.
    await giveUp('ALAssignUPCToSection', flex.done)
    assignOats('12')
    await flex.done()
    await opened('item-lookup')
    expect(told()).toBe('Item has been successfully flexed to the location\nItem added on feature: 123456')
  })

  test('an unknown section is reported, and a failed feature can be tried again', async () => {
    const flex = await start('12')
    backEnd.spoilNext(failure('-1'), 'ALAssignUPCToSection')
    // Not awaited, because a popup waits for OK before done can end. After that the associate is
    // back on the item screen.
    void flex.done()
    await answer('OK')
    await opened('item-lookup')

    const again = await start('12')
    // A failed feature keeps the flex screen in front, so that DONE can be tapped again there.
    backEnd.spoilNext({ status: 500 }, 'addItemToFeature')
    await again.done()
    expect(screens.front!.state).toBe('aisleLocFlexItem')
    await again.done()
    await opened('item-lookup')
    expect(backEnd.store.items[0]!.isOnFeature).toBe(true)
  })

  test('other items are removed to make room, or an error says that they were not', async () => {
    const flex = await start('3')
    // Marks another item for removal. The new item is flexed even though this removal is refused,
    // so the message has to report both.
    flex.others[0]!.isLeaving = true
    backEnd.spoilNext({ status: 500 }, 'ALRemoveAllUPCsFromSection')
    await flex.done()
    expect(told()).toContain('Item has been successfully flexed to the location')
    expect(told()).toContain('(AL0409)')
    // The other item is still in the section, so it must stay on feature too.
    expect(backEnd.sent('removeItemFromFeature')).toEqual([])
  })

  test('leaving before the section is shown does not block later scans', async () => {
    await open('aisleLocFlexItem', { nbr: oats })
    backEnd.spoilNext('silence', 'ALGetUPCAndLocationInfo')
    scan(section().sectionId)
    await vi.waitFor(() => expect(backEnd.sent('ALGetUPCAndLocationInfo')).toHaveLength(1))
    // Lets the waiting promises run before the screen is left, so that the lookup is truly in
    // progress.
    await new Promise((resolve) => setTimeout(resolve))
    const heard = vi.fn()
    const stop = on('scanned', heard)
    await screens.back()
    await opened('landingPage')
    await new Promise((resolve) => setTimeout(resolve))
    scan(milk)
    expect(heard).toHaveBeenCalledTimes(1)
    stop()
  })

  test('only labels of sections are accepted, and the next screen receives scans again', async () => {
    const screen = await open<typeof flexItemController>('aisleLocFlexItem', { nbr: oats })
    for (const label of ['123', '777']) {
      // Forgets the message for the label before, which would otherwise satisfy the check for this
      // one.
      toasts.length = 0
      scan(label)
      await vi.waitFor(() => expect(told()).toMatch('Invalid Location Label'))
    }
    scan(section().sectionId)
    await vi.waitFor(() => expect(screen.flex!.place).toBeDefined())

    // This listener hears a scan only if no screen keeps it. The flex screen keeps the milk for
    // itself even after it has its section, and must let go of scans when it closes.
    const heard = vi.fn()
    const stop = on('scanned', heard)
    scan(milk)
    await screens.back()
    await opened('landingPage')
    expect(heard).not.toHaveBeenCalled()
    scan(milk)
    expect(heard).toHaveBeenCalledTimes(1)
    stop()
  })
})

describe('adding to a section of a club', () => {
  test('an item needs a type', async () => {
    await enterStore({ division: '18' })
    // A well-formed reply that lists no types. Without a type no item can be added, so the
    // associate has to leave.
    const none = '<Envelope><Body><ALGetAllRelationshipTypesResponse/></Body></Envelope>'
    backEnd.spoilNext({ body: none }, 'ALGetAllRelationshipTypes')
    void open('aisleLocSetupAdd', { section: section() })
    await reads("Can't get relationship types. Contact field support. (AL0503)")
    // The milk is scanned while the popup is open, and must not lead to an assignment.
    scan(milk)
    await answer('OK')
    await opened('landingPage')
    expect(backEnd.sent('ALAssignUPCToSection')).toEqual([])

    // Opening the screen again asks for the types once more, so the empty list was not kept.
    const screen = await open<typeof AisleLocSetupAddController>('aisleLocSetupAdd', { section: section() })
    await vi.waitFor(() => expect(screen.items!.types).not.toEqual([]))
  })

  // With a list of pallets the screen adds pallets, and without one it adds items, which need
  // their types first. The section is opened beforehand, as the screen to return to.
  async function start(pallets?: object[]) {
    await enterStore({ division: '18' })
    await openSection()
    const screen = await open<typeof AisleLocSetupAddController>('aisleLocSetupAdd', {
      section: section(),
      pallets,
    })
    if (!pallets) await vi.waitFor(() => expect(screen.items!.types).not.toEqual([]))
    return screen
  }

  /** Scans a label, and returns the text of the popup that refuses it. */
  async function refusal(scanned: string) {
    // The text is read before OK, because the popup is gone afterwards. Closing it also clears the
    // way for the next scan.
    scan(scanned)
    const dialog = await vi.waitFor(() => document.querySelector('.dialog') ?? expect.fail('no popup'))
    const said = dialog.querySelector('.said')!.textContent
    await answer('OK')
    return said
  }

  test('an item can be added only once with each type', async () => {
    const screen = await start()
    screen.items!.typeCode = '9'
    // Numbers are compared without the zeros in front, so this is the same item as the milk
    // scanned next, which is refused for having the same type.
    scan(`0${milk}`)
    await vi.waitFor(() =>
      expect(screen.items!.added).toMatchObject({ upc: Number(milk), typeName: 'SECONDARY', price: 3.36 }),
    )
    expect(await refusal(milk)).toBe('Item already exists')
    expect(await refusal('09999900001')).toBe('Invalid UPC number')
    // Counts all requests so far, as the scans above may have sent some. The long number must be
    // refused without another one.
    const sent = backEnd.requests.length
    expect(await refusal('0245261231000123456')).toBe('Invalid UPC number')
    expect(backEnd.requests).toHaveLength(sent)
  })

  test('a pallet can’t be in two places', async () => {
    // The screen is told that pallet 42 is in this section. The label 00042 is read as the number
    // 42, so it is refused without a request.
    await start([{ PalletID: 42 }])
    const [first, second] = backEnd.store.pallets
    // Puts the first pallet into another section, so it is refused as well, though it is not in
    // the list of this one. The second pallet is accepted.
    first!.sectionId = '40002'
    expect(await refusal('00042')).toBe('00042 : Pallet already exist in location')
    expect(backEnd.sent('ALAssignPalletToSection')).toEqual([])
    expect(await refusal(first!.id)).toBe(`${first!.id} : Pallet already exist in location`)
    expect(await refusal('7')).toBe('Pallet not found')
    scan(second!.id)
    await opened('aisleLocSetup')
    expect(second!.sectionId).toBe(section().sectionId)
  })
})
