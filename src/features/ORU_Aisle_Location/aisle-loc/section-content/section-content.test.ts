/*
 * Tests the tabs of the section screen against a simulated back end: what the rows show, which
 * requests follow a removal or a change of type, and what the associate is told when one fails.
 * Most tests begin with `openSection`, act through the menu of a row, and then compare the rows,
 * the messages and the requests sent. A reply is spoiled or held before the action that asks for
 * it, since the action sends its request at once or soon after.
 */
import { expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { screens } from '@/core/screens/screens'
import { user } from '@/core/user'
import { answer, backEnd, enterStore, front, open, opened, reads, told } from '@/tests/test-kit'
import type { AisleLocSetupController } from '../aisle-loc-setup.controller'
import type { SectionItem } from './section-items'

/** Opens a section that contains only oats, once with each of these types. */
async function openSection(
  types: string[],
  { division, roles }: { division?: string; roles?: string[] } = {},
) {
  await enterStore({ division })
  // The role has to be set before the screen opens, because the menu of the pallets is built from
  // the role of the current user.
  user.getUser().jobCode = (roles ?? ['MANAGER']).map((userType) => ({ userType }))
  const place = { zone: 'A', aisle: '12', section: '1' }
  // One entry per type at the same place gives one row per type, for example two rows of oats for
  // '12' and '13'.
  backEnd.store.items[0]!.salesFloor = types.map((relationshipType) => ({ ...place, relationshipType }))
  const { id: sectionId } = backEnd.store.sections.find(({ aisle }) => aisle === '12')!
  const section = { sectionId, locationName: ['A', '12', '1'] }
  const screen = await open<typeof AisleLocSetupController>('aisleLocSetup', { section, tab: 'salesFloor' })
  // The rows load after the screen has opened. The helpers below pick rows by index, so they need
  // the full list.
  await vi.waitFor(() => expect(screen.side.rows.answer).toHaveLength(types.length))
  return screen
}

const rows = (screen: Awaited<ReturnType<typeof openSection>>) => screen.side.rows.answer as SectionItem[]
/**
 * Calls the menu entry directly with the row, without opening the menu. It throws if the menu has
 * no entry of that name.
 */
const choose = (screen: Awaited<ReturnType<typeof openSection>>, name: string, row = 0) =>
  screen.side.menu.find(({ desc }) => desc === name)!.onTap(rows(screen)[row])

/**
 * The menu entry only asks a question, and the answer starts the removal. The requests may still
 * be running when this returns, so callers wait for the result they expect.
 */
async function remove(screen: Awaited<ReturnType<typeof openSection>>) {
  choose(screen, 'Remove')
  await answer('Remove')
}

test('the known data of an item is shown, even if the back end does not know all items', async () => {
  const screen = await openSection(['3'])
  const [, cheese, rice] = backEnd.store.items
  // The section now has three items. The price 3.999 is expected as 3.99 because prices are cut to
  // cents, not rounded to 4.00.
  for (const [item, relationshipType, retail] of [
    [cheese, '12', 19.99],
    [rice, '13', 3.999],
  ] as const)
    Object.assign(item!, { retail, salesFloor: [{ zone: 'A', aisle: '12', section: '1', relationshipType }] })
  // The reply has two items for three entries, and in the opposite order. The data must therefore
  // be matched by UPC; by position, cheese would get the price of rice. The oats are not in the
  // reply, so their row is left out.
  backEnd.spoilNext(
    {
      body: `<Envelope><Body><ALGetUPCAndLocationInfoResponse>${[rice, cheese]
        .map(
          (item) =>
            `<ItemInfo><itemNbr>7</itemNbr><upcNbr>${item!.upc}</upcNbr><sellPrice>${item!.retail}</sellPrice></ItemInfo>`,
        )
        .join('')}</ALGetUPCAndLocationInfoResponse></Body></Envelope>`,
    },
    'ALGetUPCAndLocationInfo',
  )
  screen.choose('salesFloor')
  await vi.waitFor(() =>
    expect(rows(screen).map(({ upc, typeCode, price }) => [upc, typeCode, price])).toEqual([
      [Number(cheese!.upc), '12', 19.99],
      [Number(rice!.upc), '13', 3.99],
    ]),
  )

  // If the whole request fails, no entry is dropped: all three rows appear with only their UPCs,
  // including the oats that were left out above.
  backEnd.spoilNext({ status: 500 }, 'ALGetUPCAndLocationInfo')
  screen.choose('salesFloor')
  await answer('OK')
  expect(rows(screen).map(({ upc }) => upc)).toHaveLength(3)
  // Without its item number, the item can't be taken off feature.
  choose(screen, 'Remove', 1)
  await answer('Remove')
  await vi.waitFor(() =>
    expect(told()).toContain(`Error occurred while removing item from feature: ${Number(cheese!.upc)}`),
  )
})

test('an item is taken off feature only after its last feature type is removed', async () => {
  const screen = await openSection(['12', '13'])
  // The first attempt is refused, so both rows must remain and the item must stay on feature.
  backEnd.spoilNext({ status: 500 }, 'ALRemoveAllUPCsFromSection')
  await remove(screen)
  await answer('OK')
  expect(rows(screen)).toHaveLength(2)

  // This removes '12'. The entry with '13' is still a feature, so no request to end the feature
  // may follow.
  await remove(screen)
  await vi.waitFor(() => expect(rows(screen)).toHaveLength(1))
  expect(told()).toBe('Item successfully removed from location: Rolled Oats Wholegrain')
  expect(backEnd.sent('removeItemFromFeature')).toEqual([])

  // Now the last feature type goes. The removal from the section succeeds and only the step after
  // it fails, so both messages are expected.
  backEnd.spoilNext({ status: 500 }, 'removeItemFromFeature')
  await remove(screen)
  await vi.waitFor(() => expect(rows(screen)).toEqual([]))
  expect(told()).toBe(
    'Item successfully removed from location: Rolled Oats Wholegrain\nError occurred while removing item from feature: 123456',
  )
})

test.each([
  ['stays on feature while another end cap has it', [{ zone: 'A', aisle: '92', section: '1' }], true],
  ['is taken off feature if it only has its usual place left', [], false],
])('an item that leaves an end cap %s', async (_, endCaps, isOnFeature) => {
  const screen = await openSection(['12'])
  const [oats] = backEnd.store.items
  // Type '3' is not a feature type, so this place alone does not keep the item on feature. An end
  // cap with '13' does.
  const home = { zone: 'A', aisle: '5', section: '1', relationshipType: '3' }
  oats!.salesFloor.push(home, ...endCaps.map((place) => ({ ...place, relationshipType: '13' })))
  oats!.isOnFeature = true
  await remove(screen)
  await vi.waitFor(() => expect(rows(screen)).toEqual([]))
  expect(oats!.isOnFeature).toBe(isOnFeature)
})

test('an item stays on feature if its other places can’t be read', async () => {
  const screen = await openSection(['12'])
  // Status 400 would mean that the item has no place left. Any other failure leaves open whether a
  // display exists elsewhere, so the item is not taken off feature.
  backEnd.spoilNext({ status: 500 }, 'GetProductLocation')
  await remove(screen)
  await vi.waitFor(() => expect(told()).toContain('Error occurred while removing item from feature: 123456'))
  expect(backEnd.sent('removeItemFromFeature')).toEqual([])
})

test('an item is taken off feature even if the associate has left the section', async () => {
  const screen = await openSection(['12'])
  // Holds the removal so that the associate leaves the section while the request is still open.
  const goOn = backEnd.hold('ALRemoveAllUPCsFromSection')
  await remove(screen)
  await screens.back()
  goOn()
  await vi.waitFor(() => expect(told()).toMatch(/removed from location.*\nItem removed from feature: 123456/))
})

test('a club’s item gets its new type first, and keeps the old one if that fails', async () => {
  const screen = await openSection(['12'], { division: '18' })
  const modify = async (typeCode: string) => {
    choose(screen, 'Modify')
    // The form appears only after the types have loaded. `expect.fail` throws until then, which
    // makes `waitFor` try again.
    const field = await vi.waitFor(
      () => document.querySelector<HTMLSelectElement>('.dialog select') ?? expect.fail('no form'),
    )
    field.value = typeCode
    // Setting the value from a script fires no event, so the form would keep its old type without
    // this.
    field.dispatchEvent(new Event('change'))
    await answer('Save')
  }
  // The item already has '12', so saving is not accepted and nothing is sent.
  await modify('12')
  expect(backEnd.sent('ALAssignUPCToSection')).toEqual([])

  backEnd.spoilNext({ status: 500 }, 'ALAssignUPCToSection')
  await modify('13')
  await answer('OK')
  expect(backEnd.sent('ALRemoveAllUPCsFromSection')).toEqual([])

  // The new type '13' is added, but removing '12' fails. The section then has the item with both
  // types.
  backEnd.spoilNext({ status: 500 }, 'ALRemoveAllUPCsFromSection')
  await modify('13')
  await answer('OK')
  await vi.waitFor(() => expect(rows(screen).map(({ typeCode }) => typeCode)).toEqual(['12', '13']))

  // Changes the first row from '12' to '9'. The row with '13' left by the failed attempt keeps the
  // item on feature.
  await modify('9')
  await vi.waitFor(() => expect(told()).toBe('Type updated successfully'))
  expect(backEnd.sent('removeItemFromFeature')).toEqual([])
  await vi.waitFor(() => expect(rows(screen).map(({ typeCode }) => typeCode)).toEqual(['13', '9']))
})

test('if the types can’t be loaded, the associate is told why nothing can be modified', async () => {
  const screen = await openSection(['8'], { division: '18' })
  const none = '<Envelope><Body><ALGetAllRelationshipTypesResponse/></Body></Envelope>'
  backEnd.spoilNext({ body: none }, 'ALGetAllRelationshipTypes')
  choose(screen, 'Modify')
  await reads("Can't get relationship types. Contact field support. (AL0401)")
  await answer('OK')
  // The empty reply must not be remembered: a second attempt gets the types and opens the form.
  choose(screen, 'Modify')
  expect(await answer('Cancel')).toBe('Change Type')
})

test.each([
  ['ASSOCIATE', ['Remove', 'Modify'], ['Modify']],
  ['MANAGER', ['Remove', 'Modify'], ['Remove', 'Modify']],
])('the actions of the role %s in a club', async (role, withItems, withPallets) => {
  const screen = await openSection(['8'], { division: '18', roles: [role] })
  // Reads the menu anew at each call, because choosing another tab replaces the side and its menu.
  const names = () => screen.side.menu.map(({ desc }) => desc)
  expect(names()).toEqual(withItems)
  screen.choose('reserve')
  expect(names()).toEqual(withPallets)
})

test('back leads to the previous section, with the same tab open', async () => {
  const screen = await openSection(['3'])
  screen.choose('reserve')
  broadcast('scanned', '12')
  // The next scan has to reach the aisle screen, so the test waits until that is open.
  await opened('aisleLocAisle')
  broadcast('scanned', backEnd.store.sections[0]!.id)
  await opened('aisleLocSetup')
  expect(front<typeof AisleLocSetupController>('aisleLocSetup').name).toBe('A 92-1')
  // Two steps back: over the aisle screen to the first section.
  await screens.back(2)
  expect(front<typeof AisleLocSetupController>('aisleLocSetup')).toMatchObject({
    name: 'A 12-1',
    tab: 'reserve',
  })
})

test('an associate who comes from an item sees flex items, also in the next section', async () => {
  await enterStore()
  await open('item-lookup', { upc: '1234567890' })
  const [here, there] = backEnd.store.sections
  // No tab is given here, so the screen has to choose the sales floor itself. The first scan below
  // is for the section that is already open.
  await open('aisleLocSetup', { section: { sectionId: here!.id, locationName: ['A', '92', '1'] } })
  for (const { id, aisle, section } of [here!, there!]) {
    broadcast('scanned', id)
    await vi.waitFor(() =>
      expect(front<typeof AisleLocSetupController>('aisleLocSetup')).toMatchObject({
        name: `A ${aisle}-${section}`,
        tab: 'salesFloor',
      }),
    )
  }
})
