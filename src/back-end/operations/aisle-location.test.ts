/*
 * Runs the aisle-location operations against a simulated back end and checks both the replies and
 * what changes in its `store`. Each test builds its own back end, so assignments and bins made in
 * one test don't reach another. The main suite runs twice, once per kind of device, because
 * `appScope.isBYOD` is switched before each of its tests. The last test stands outside that suite
 * and sets the shared `appScope` flags itself.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { AisleLocationServicesPublic } from './aisle-location'

describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  test('a place is found by its label or its names, and the reply says which levels exist', async () => {
    const { user, store } = simulatedBackEnd({ device, country: 'UK' })
    const [section] = store.sections
    const found = {
      zoneAlreadyExistsInd: 'Y',
      aisleAlreadyExistsInd: 'Y',
      sectionAlreadyExistsInd: 'Y',
      storeZoneTable: { storeZoneName: 'A' },
      storeSectionTable: { storeSectionID: section!.id },
    }
    // `ALValidateZoneAisleSectionByID` passes the id through `withoutZeros`, so an id with two
    // extra zeros in front must still find the section.
    const sectionID = `00${section!.id}`
    expect(
      await AisleLocationServicesPublic.ALValidateZoneAisleSectionByID({ user, sectionID }),
    ).toMatchObject(found)
    const names = { user, zoneName: 'A', aisleName: section!.aisle, sectionName: section!.section }
    expect(await AisleLocationServicesPublic.ALValidateZoneAisleSectionByName(names)).toMatchObject(found)
    // With an empty aisle name the lookup by name still answers: the zone is reported as "Y" and
    // the aisle as "N".
    expect(
      await AisleLocationServicesPublic.ALValidateZoneAisleSectionByName({
        user,
        zoneName: 'A',
        aisleName: '',
      }),
    ).toMatchObject({ zoneAlreadyExistsInd: 'Y', aisleAlreadyExistsInd: 'N' })
    // The lookup by id rejects with code 100 here, whereas the lookup by name above answered with
    // an "N". Callers have to handle both outcomes.
    await expect(
      AisleLocationServicesPublic.ALValidateZoneAisleSectionByID({ user, sectionID: 7 }),
    ).rejects.toMatchObject({ errorCode: '100' })
  })

  test('items are assigned to a section, and cleared from it', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const { id: sectionID } = store.sections.at(-1)!
    const [oats, pasta, rice] = store.items.map(({ upc }) => upc) as [string, string, string]
    const relationshipType = { relationshipTypeCode: '12', relationshipTypeName: 'FEATURE' }
    // A list carries a relationship type per item, which wins over the 3 given for the whole call.
    // A single UPC takes the 3. That is why oats and pasta end up as "12" below, and rice as "3".
    const assign = (UPC: string | { UPC: string; relationshipType: typeof relationshipType }[]) =>
      AisleLocationServicesPublic.ALAssignUPCToSection({ user, sectionID, UPC, relationshipType: 3 })
    await assign([oats, pasta].map((UPC) => ({ UPC, relationshipType })))
    await assign(rice)
    // Assigning the same item to the same section a second time is rejected, so the list below
    // holds rice only once.
    await expect(assign(rice)).rejects.toMatchObject({ errorCode: '-268' })
    const assigned = async () =>
      (await AisleLocationServicesPublic.ALGetSectionToUPCAssignment({ user, sectionID })).map(
        ({ UPC, relationshipType, relationshipTypeName }) => [UPC, relationshipType, relationshipTypeName],
      )
    expect(await assigned()).toEqual([
      [oats, '12', 'FEATURE'],
      [pasta, '12', 'FEATURE'],
      [rice, '3', 'ASSIGNED'],
    ])

    const UPCList = [{ UPC: rice }]
    const [info] = await AisleLocationServicesPublic.ALGetUPCAndLocationInfo({ user, UPCList })
    // `LocationList` may be one location or a list of them. Wrapping it in an array and flattening
    // it gives a list in both cases.
    expect([info!.LocationList].flat()).toHaveLength(2)
    // A UPC that isn't found gives an empty list, not a rejection.
    expect(
      await AisleLocationServicesPublic.ALGetUPCAndLocationInfo({ user, UPCList: [{ UPC: 7 }] }),
    ).toEqual([])

    const clear = (clearInd: number) =>
      AisleLocationServicesPublic.ALClearLocation({ user, locationID: sectionID, clearInd })
    // The items were assigned for sale, so clearing only the reserve (2) finds nothing and is
    // rejected. The assignments stay in place for the steps below.
    await expect(clear(2)).rejects.toMatchObject({ errorCode: '404', errorDesc: 'Location is empty' })
    const remove = (which: object) =>
      AisleLocationServicesPublic.ALRemoveAllUPCsFromSection({ user, sectionID, ...which })
    await remove({ UPC: [{ UPC: oats, relationshipType: '12' }] })
    // Rice was assigned with type 3, so a removal that names type 12 leaves it alone, and does so
    // without an error.
    await remove({ UPC: rice, relationshipType: '12' })
    expect((await assigned()).map(([UPC]) => UPC)).toEqual([pasta, rice])
    // Without a UPC, the removal takes every item of the type. Only pasta still has type 12, so
    // rice is left, and clearing both kinds (3) then reports 1 item.
    await remove({ relationshipType: 12 })
    expect(await clear(3)).toBe('Location cleared: 1 items')
  })

  test('a section lists its modulars, and a modular its sections', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const [here, elsewhere] = store.sections.map(({ id }) => id) as [string, string]
    const find = AisleLocationServicesPublic.ALGetSectionToModularAssignment
    const [modular] = await find({ user, sectionId: here })
    const { modularSectionID } = modular!
    expect(await find({ user, modularSectionID })).toEqual([modular])
    // The reply holds the section's id as a number, while the store keeps it as a string.
    expect(modular!.sectionID).toBe(Number(here))
    // Section and modular are combined as conditions that must both hold. The modular was found in
    // the first section, so asking for it in the second one is rejected.
    const both = find({ user, sectionId: elsewhere, modularSectionID })
    await expect(both).rejects.toMatchObject({ errorCode: '100' })
  })

  test('a bin can be created only once, and deleted', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const place = { aisle: 70, rack: 1, slot: 2, binType: { code: 100 }, subType: { code: 3 } }
    const create = () => AisleLocationServicesPublic.ALCreateBin({ user, ...place, AppID: 'Backroom_Tool' })
    // The `sglnNbr` of the reply is what identifies the new bin when it is deleted below.
    const { sglnNbr } = await create()
    await expect(create()).rejects.toMatchObject({ errorCode: '500' })
    expect(await AisleLocationServicesPublic.ALDeleteBin({ user, sgln: sglnNbr })).toBeUndefined()
    // The deletion resolves to nothing, so the store itself is checked to see that the bin is
    // gone.
    expect(store.bins.some(({ sgln }) => sgln === sglnNbr)).toBe(false)
  })

  test('the items of a pallet, and the unconfirmed modulars by department', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const { id: palletID } = store.pallets[0]!
    expect(await AisleLocationServicesPublic.GetPalletUPC({ user, palletID, appName: true })).toMatchObject({
      UPCs: { UPC: store.pallets[0]!.items.map(({ upc }) => ({ UPC: upc })) },
    })
    // The total is the sum over the departments, 1 + 2 = 3. All counts arrive as strings.
    expect(await AisleLocationServicesPublic.ALGetModularDeptList({ user })).toMatchObject({
      ModularDeptResponse: [
        { dept: '13', unconfirmed: '1' },
        { dept: '92', unconfirmed: '2' },
      ],
      totUnCnfmCnt: '3',
    })
  })
})

test.each([
  ['Tallis', ['8', '9', '12', '13']],
  ['Korvo', ['3', '12', '13']],
] as const)('the relationship types on offer in a %s', async (banner, offered) => {
  // No `beforeEach` applies out here, and the suite above ends with its "personal" run, which
  // leaves this flag true.
  appScope.isBYOD = false
  appScope.isKorvoOrTallis = banner
  const { user } = simulatedBackEnd()
  const types = await AisleLocationServicesPublic.ALGetAllRelationshipTypes({ user })
  expect(types.map(({ relationshipTypeCode }) => relationshipTypeCode)).toEqual(offered)
})
