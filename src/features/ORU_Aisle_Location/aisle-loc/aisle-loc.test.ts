/*
 * Drives the zone, aisle and section screens by taps, typed entries and scans, against a simulated
 * back end. A test seeds backEnd.store, enters a store with a role, opens a screen and then checks
 * the dialogs, the lists and the requests that were sent. The store has to be seeded before the
 * screen loads its list, unless the test wants the screen to be out of date. A reply is spoiled
 * before the tap that sends the request, and a request is cancelled only once it is seen as sent.
 * The last table calls isLocationName directly, without a screen.
 */
import { nextTick } from 'vue'
import { describe, expect, test, vi } from 'vitest'
import { scanner } from '@/core/device/scanner'
import { $kvServiceManager } from '@/core/requests-under-way'
import { header } from '@/core/screens/screens'
import { user } from '@/core/user'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'
import { answer, backEnd, edit, enterStore, open, opened, reads, told } from '@/tests/test-kit'
import type { AisleLocAisleController } from './aisle-loc-aisle.controller'
import type { AisleLocSectionController } from './aisle-loc-section.controller'
import type { AisleLocZoneController } from './aisle-loc-zone.controller'
import type { AisleLocation } from './aisle-location'
import { isLocationName } from './location-search'

/**
 * Without a division the user gets the job code of a manager at once. With one the job code stays
 * undefined, and the role has to be asked for with ALValidateUserJobCode. The job code is set
 * after enterStore, which is what puts the user in place.
 */
async function enter({ roles = ['MANAGER'], ...store }: { roles?: string[]; division?: string } = {}) {
  await enterStore({ ...store, user: { roles } })
  user.getUser().jobCode = store.division ? undefined : [{ userType: 'MANAGER' }]
}

/**
 * Waits for the loaded list, because callers read store.answer with "!" right away.
 */
async function openZones() {
  const zones = await open<typeof AisleLocZoneController>('aisleLocZone')
  await vi.waitFor(() => expect(zones.store.answer).toBeDefined())
  return zones
}

async function openSections() {
  const aisle = { aisleId: '123', zoneName: 'A', aisleName: '12' }
  const screen = await open<typeof AisleLocSectionController>('aisleLocSection', { aisle })
  await vi.waitFor(() => expect(screen.list.answer).toBeDefined())
  return screen
}

const names = (locations: AisleLocation[] | undefined) => locations?.map(({ name }) => name)
/**
 * Throws if the menu lacks the entry, so a call also proves that the entry is offered.
 */
const choose = (menu: MenuOption[], entry: string, location: AisleLocation) =>
  menu.find(({ desc }) => desc === entry)!.onTap(location)
/**
 * Compares the whole trimmed text of a button and takes the first match in the document. A missing
 * button makes the callback throw, so waitFor tries again until its time is up, and then shows the
 * text of the page.
 */
const tap = async (name: string) => {
  const button = await vi.waitFor(
    () =>
      [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === name) ??
      expect.fail(`no ${name} in ${document.body.textContent}`),
  )
  button.click()
  await nextTick()
}
describe('the actions that a role allows in a club', () => {
  // Each row has the roles, the menu of a section and the buttons behind More. Delete appears only
  // in the row with MANAGER. Without More there is no sheet to check.
  test.each([
    [['ASSOCIATE'], ['Print'], undefined],
    [['TeamLead'], ['More', 'Print'], ['Print', 'Clear', 'Cancel']],
    [
      ['teamlead', 'MANAGER'],
      ['More', 'Print'],
      ['Print', 'Clear', 'Delete', 'Cancel'],
    ],
  ])('%j', async (roles, menu, sheet) => {
    await enter({ division: '18', roles })
    await openZones()
    const screen = await openSections()
    expect(screen.menu.map(({ desc }) => desc)).toEqual(menu)
    // Two screens have been opened by now, but the role was asked for only once, so the second
    // screen uses the first answer.
    expect(backEnd.sent('ALValidateUserJobCode')).toHaveLength(1)
    if (!sheet) return
    choose(screen.menu, 'More', screen.list.answer![0]!)
    await vi.waitFor(() =>
      expect(
        [...document.querySelectorAll('[role=dialog] button')].map((button) => button.textContent!.trim()),
      ).toEqual(sheet),
    )
  })

  test('if the role can’t be loaded, the associate must leave', async () => {
    await enter({ division: '18' })
    // Naming the operation leaves the replies to other requests as they are.
    backEnd.spoilNext({ status: 500 }, 'ALValidateUserJobCode')
    await open('aisleLocZone')
    await vi.waitFor(() =>
      expect(document.querySelector('.dialog')!.textContent).toContain(
        "Can't get user app permissions. Contact your manager to get access. (AL0101)",
      ),
    )
    await answer('OK')
    await opened('landingPage')
    // The role is settled before the zones are requested, so a failed check loads no list.
    expect(backEnd.sent('ALGetAllZones')).toEqual([])
  })
})

test('cancelling the popup forgets the picked zone name, and an unlisted description stays', async () => {
  await enter({ division: '18' })
  // This has to happen before openZones, because the form shows the description that was loaded
  // with the list.
  backEnd.store.zones[1]!.description = 'Seasonal'
  const zones = await openZones()
  const [first, second] = zones.store.answer!.zones
  const form = async (zone: AisleLocation) => {
    choose(zones.menu, 'Modify', zone)
    return vi.waitFor(() => field('Description') ?? expect.fail('no form'))
  }
  // The text of a label includes the options of the select inside it, so only its beginning can be
  // compared.
  const field = (label: string) =>
    [...document.querySelectorAll('.dialog label')]
      .find(({ textContent }) => textContent!.startsWith(label))
      ?.querySelector('select')
  // Setting a value from code fires no event, so the change event that Vue listens for is sent by
  // hand.
  const pick = (field: HTMLSelectElement, value: string) => {
    field.value = value
    field.dispatchEvent(new Event('change'))
  }

  const description = await form(first!)
  await tap('Change')
  // The store has no zone for tires yet.
  pick(field('Zone')!, 'X')
  // The description follows the picked zone name only after Vue has updated the page.
  await nextTick()
  expect(description.value).toBe('Tire & Battery Center')
  document.querySelector<HTMLElement>('.dialog footer > button')!.click()
  await nextTick()

  expect((await form(second!)).value).toBe('Seasonal')
  // S is picked but then cancelled, so Save finds the zone as it was loaded and sends nothing.
  await tap('Change')
  pick(field('Zone')!, 'S')
  await tap('Cancel')
  await answer('Save')
  expect(told()).toBe('No changes made on screen. Do you want to exit?')
  expect(backEnd.sent('ALUpdateZone')).toEqual([])

  // Only the description differs now. The zone must still be B in the store, which shows that the
  // cancelled S has left no trace.
  pick(await form(second!), 'Electronics')
  await answer('Save')
  await vi.waitFor(() => expect(told()).toBe('Zone updated successfully'))
  expect(backEnd.store.zones[1]).toMatchObject({ zone: 'B', description: 'Electronics' })
})

test('a new zone can exist already, be refused, or show up after a cancelled request', async () => {
  await enter()
  const zones = await openZones()
  const add = async () => {
    const { onTap } = header.value.actions![1]!
    onTap(new Event('click'))
    await tap('Add a zone')
    await answer('Add')
  }
  // The zone enters the store after the screen has loaded A and B, so the screen still tries to
  // add C and the refusal comes from the back end.
  backEnd.store.zones.push({ id: '9', zone: 'C', description: '' })
  await add()
  await vi.waitFor(() => expect(told()).toBe('That zone already exists.'))
  backEnd.spoilNext({ status: 500 })
  await add()
  await vi.waitFor(() => expect(told()).toContain('(AL0106)'))
  backEnd.spoilNext('silence')
  await add()
  // Three requests, because the two failed tries were sent as well. Without this wait there might
  // be nothing to cancel yet.
  await vi.waitFor(() => expect(backEnd.sent('ALDefineZone')).toHaveLength(3))
  $kvServiceManager.cancelAllRequests()
  await vi.waitFor(() => expect(told()).toContain('may have been recorded'))
  await vi.waitFor(() => expect(names(zones.store.answer?.zones)).toEqual(['A', 'B', 'C']))
})

test('a new aisle is listed even if the request for its sections is cancelled', async () => {
  await enter()
  // The aisles are out of order on purpose. They are listed by number, so 2 comes before 10, and
  // Bakery comes last because it has no number.
  backEnd.store.aisles.push(
    ...['10', 'Bakery', '2', '0'].map((aisle, place) => ({ id: `9${place}`, zone: 'B', aisle })),
  )
  const screen = await open<typeof AisleLocAisleController>('aisleLocAisle', {
    zone: { zoneId: '12', zoneName: 'B' },
  })
  await vi.waitFor(() => expect(names(screen.list.answer)).toEqual(['0', '2', '10', 'Bakery']))

  header.value.actions![1]!.onTap(new Event('click'))
  // Even without this reply the form offers 11, one more than the highest number in the list, 10.
  backEnd.spoilNext({ status: 500 }, 'ALGetNextAisle')
  await tap('Add an aisle')
  await vi.waitFor(() => expect(document.querySelector('.dialog')!.textContent).toContain('Aisle:11'))
  const count = document.querySelector<HTMLInputElement>('.dialog input')!
  // A wrong number of sections must stop the whole addition: if the aisle were sent first, it
  // would be left without sections.
  for (const [entry, why] of [
    ['1.5', 'Pieces are whole numbers'],
    ['12345', 'Maximum: 99'],
  ] as const) {
    await edit(count, entry, 0, count.value.length)
    await answer('Add')
    expect([told(), backEnd.sent('ALDefineAisle')]).toEqual([`Invalid Quantity: ${entry}\n${why}`, []])
  }
  // Replaces the five characters of the last entry, 12345.
  await edit(count, '1', 0, 5)
  // Only the second request gets no reply. The aisle itself is recorded, so 11 has to appear in
  // the list between 10 and Bakery.
  backEnd.spoilNext('silence', 'ALDefineMultipleSects')
  await answer('Add')
  await vi.waitFor(() => expect(backEnd.sent('ALDefineMultipleSects')).toHaveLength(1))
  $kvServiceManager.cancelAllRequests()
  await vi.waitFor(() => expect(names(screen.list.answer)).toEqual(['0', '2', '10', '11', 'Bakery']))
  expect(told()).toBe(
    'B 11 (Sections: 1): this may have been recorded. Check before you do it again: B11 - Sections',
  )
})

describe('an addition whose reply was lost', () => {
  const add = async (entry: string) => {
    header.value.actions![1]!.onTap(new Event('click'))
    await tap(entry)
  }

  test('is found, and the remaining steps continue', async () => {
    await enter()
    const screen = await open<typeof AisleLocAisleController>('aisleLocAisle', {
      zone: { zoneId: '12', zoneName: 'B' },
    })
    await vi.waitFor(() => expect(screen.list.answer).toBeDefined())
    await add('Add an aisle')
    await vi.waitFor(() => expect(document.querySelector('.dialog')).not.toBeNull())
    // An empty body leaves open whether the aisle was added, so its id has to be looked up in the
    // store.
    backEnd.spoilNext({ body: '' }, 'ALDefineAisle')
    // Stands for the aisle that the lost request recorded. It is added once the dialog is open, so
    // that aisle 1 is still the one on offer. Its id, 77, must then turn up in the request for the
    // sections.
    backEnd.store.aisles.push({ id: '77', zone: 'B', aisle: '1' })
    await answer('Add')
    await vi.waitFor(() => expect(told()).toBe('Aisle and sections added successfully'))
    expect(backEnd.sent('ALDefineMultipleSects')[0]!.body).toContain('aisleId>77<')
  })

  test('names the missing sections if the connection is lost after the aisle was added', async () => {
    await enter()
    const screen = await open<typeof AisleLocAisleController>('aisleLocAisle', {
      zone: { zoneId: '12', zoneName: 'B' },
    })
    await vi.waitFor(() => expect(screen.list.answer).toBeDefined())
    await add('Add an aisle')
    await reads('Sections to add')
    const onLine = vi.spyOn(navigator, 'onLine', 'get')
    // The device is online until the request for the aisle has been sent, and offline from then
    // on. The first step therefore succeeds, and the second can't start.
    onLine.mockImplementation(() => !backEnd.sent('ALDefineAisle').length)
    await answer('Add')
    await reads("B 1 (Sections: 1)Aisle added, but can't add sections")
    // The connection has to be back before OK, because the list is then loaded again to show the
    // new aisle.
    onLine.mockRestore()
    await answer('OK')
    await vi.waitFor(() => expect(names(screen.list.answer)).toEqual(['1']))
  })

  test('is shown before more can be added', async () => {
    await enter()
    const screen = await openSections()
    await add('Add Sections')
    backEnd.spoilNext('silence', 'ALDefineMultipleSects')
    await answer('Add')
    await vi.waitFor(() => expect(backEnd.sent('ALDefineMultipleSects')).toHaveLength(1))
    $kvServiceManager.cancelAllRequests()
    await vi.waitFor(() => expect(told()).toContain('may have been recorded'))
    // The reload after the cancellation must end before section 4 enters the store. Otherwise it
    // could already bring that section, and the next tap would have nothing new to show.
    await vi.waitFor(() => expect(screen.list.isAsking).toBe(false))
    backEnd.store.sections.push({ zone: 'A', aisle: '12', section: '4', id: '74', sgln: '' })
    await add('Add Sections')
    await vi.waitFor(() => expect(names(screen.list.answer)).toEqual(['1', '2', '3', '4']))
    expect(document.querySelector('.dialog')).toBeNull()
  })
})

test('a section is cleared of the ticked kinds, and stays listed until it is deleted', async () => {
  await enter()
  const screen = await openSections()
  const [section] = screen.list.answer!
  const act = async (name: string) => {
    choose(screen.menu, 'More', section!)
    await tap(name)
  }
  // Gives the section one item, which is the "1 items" in the message after clearing.
  backEnd.store.items[0]!.salesFloor.push({ zone: 'A', aisle: '12', section: '1' })

  await act('Clear')
  await answer('Clear')
  expect(told()).toBe('Please select items to clear')
  // Ticks every box. The first try, with none ticked, was refused with a message.
  document.querySelectorAll<HTMLElement>('.dialog input').forEach((box) => box.click())
  await answer('Clear')
  await vi.waitFor(() => expect(told()).toBe('Location cleared: 1 items'))
  expect(backEnd.sent('ALClearLocation').at(-1)!.body).toContain('clearInd>3<')

  // The refused request must leave section 1 in the list. Only the second try, which succeeds,
  // takes it out.
  backEnd.spoilNext({ status: 500 }, 'ALRemoveSection')
  await act('Delete')
  await answer('Delete')
  await answer('OK')
  expect(names(screen.list.answer)).toEqual(['1', '2', '3'])
  await act('Delete')
  await answer('Delete')
  await vi.waitFor(() => expect(names(screen.list.answer)).toEqual(['2', '3']))
})

test.each(['Modify', 'Clear', 'Delete', 'Add a zone'])(
  'a scan does not close an open dialog: %s',
  async (begun) => {
    await enter({ division: '18' })
    const zones = await openZones()
    if (begun === 'Add a zone') header.value.actions![1]!.onTap(new Event('click'))
    else choose(zones.menu, 'More', zones.store.answer!.zones[0]!)
    await tap(begun)
    await vi.waitFor(() => expect(document.querySelector('.dialog')).not.toBeNull())
    // A scan outside a dialog could look up a location, so no such request may be sent here.
    scanner.scanReceived('12', 'LABEL-TYPE-CODE128')
    expect(backEnd.sent('ALValidateZoneAisleSectionByID')).toEqual([])
  },
)

test('an aisle takes no more than 99 sections, and at least one is added at a time', async () => {
  await enter()
  const place = { zone: 'A', aisle: '12', sgln: '' }
  // Makes the sections 4 to 98. With 1, 2 and 3, which are there already, that is 98, so there is
  // room for exactly one more.
  const more = Array.from({ length: 95 }, (_, count) => ({
    ...place,
    id: `7${count}`,
    section: `${count + 4}`,
  }))
  backEnd.store.sections.push(...more)
  const screen = await openSections()
  header.value.actions![1]!.onTap(new Event('click'))
  await tap('Add Sections')
  const count = await vi.waitFor(
    () => document.querySelector<HTMLInputElement>('.dialog input') ?? expect.fail('no form'),
  )
  await edit(count, '', 0, 1)
  await answer('Add')
  expect(told()).toBe('No sections available')
  // Two would make 100, so the field goes back to 1, the most that still fits.
  await edit(count, '2', 0, 1)
  expect(told()).toBe('Maximum number of Section is 99')
  expect(count.value).toBe('1')
  await answer('Add')
  await vi.waitFor(() => expect(screen.list.answer).toHaveLength(99))
})

// The name may start with the aisle, as in 12-3. A part between dashes can't be empty, but a space
// before its number does no harm. The last two rows show the limit: nine digits pass, ten do not.
test.each([
  ['A-12-3', true],
  ['12-3', true],
  ['AB', true],
  ['AB-CD', false],
  [' ', false],
  ['A--3', false],
  ['A- 3', true],
  ['A-123456789', true],
  ['A-1234567890', false],
])('%s can be the name of a location: %s', (typed, isOne) => {
  expect(isLocationName(typed)).toBe(isOne)
})
