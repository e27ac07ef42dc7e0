/*
 * Runs the services for aisle locations against the simulated back end, once as a store device and
 * once as a personal one. Each test makes its own back end, changes something through a service
 * and reads it back through another, so the results must be the same over both ways of sending.
 * The recorded requests also show which operations send the country code UK, which happens on
 * personal devices alone. Where nothing is found, the services reject with the code 100 instead of
 * giving an empty list.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import type { SimulatedRequest } from '../../../../simulator/types'
import { AisleLocationServices } from './aisleLocation.service'

describe.each(['store', 'personal'])('on a %s device', (device) => {
  // `appScope` is shared by the whole module, so the flag is set before every test.
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  /**
   * Lists the requests with the country code UK. The gateway expects it in a few operations, and GB in the others.
   */
  const sayingUk = (requests: SimulatedRequest[]) =>
    requests.filter(({ body }) => /country\w*\W+UK/.test(body)).map(({ url }) => url.split('/').pop())

  test('a zone can be added, described, renamed and removed', async () => {
    const { user, requests } = simulatedBackEnd({ device, country: 'UK' })
    const names = async () =>
      (await AisleLocationServices.GetALAllZones({ user })).map(({ storeZoneName }) => storeZoneName)
    const describeZone = async (zoneName: string) =>
      (await AisleLocationServices.ALGetZoneProperties({ user, zoneName })).propertyDescription

    await AisleLocationServices.AlDefineZone({ user, zoneName: 'C', description: 'Tire & Battery Center' })
    expect(await names()).toEqual(['A', 'B', 'C'])
    expect(await describeZone('C')).toBe('Tire & Battery Center')
    // The name C is taken by now, and defining it again is refused with "-1".
    await expect(
      AisleLocationServices.AlDefineZone({ user, zoneName: 'C', description: 'None' }),
    ).rejects.toMatchObject({ errorCode: '-1' })

    // The ID is not part of the reply to `AlDefineZone`, so it is read from the list, where C
    // comes third after A and B.
    const { storeZoneID } = (await AisleLocationServices.GetALAllZones({ user }))[2]!
    // The ID stays the same through the renaming from C to D to E, so this object also serves for
    // the later attempt and the removal.
    const change = { user, zoneId: storeZoneID, description: 'Electronics' }
    await AisleLocationServices.ALUpdateZone({ ...change, zoneName: 'D' })
    await AisleLocationServices.ALUpdateDetailsForZone({ user, zoneName: 'D', description: 'Hardlines' })
    await AisleLocationServices.ALUpdateZoneName({ user, oldZoneName: 'D', newZoneName: 'E' })
    expect(await describeZone('E')).toBe('Hardlines')
    // A belongs to another zone, so this renaming is refused, and the zone keeps the name E.
    await expect(AisleLocationServices.ALUpdateZone({ ...change, zoneName: 'A' })).rejects.toMatchObject({
      errorCode: '500',
    })
    expect(await AisleLocationServices.ALGetAllProperties({ user })).toContainEqual({
      propertyDescription: 'Hardlines',
    })

    await AisleLocationServices.ALRemoveZone({ user, zoneID: storeZoneID })
    expect(await names()).toEqual(['A', 'B'])
    // Of the operations used here, `ALUpdateDetailsForZone` alone is marked with `gatewaySaysUk`.
    expect(sayingUk(requests)).toEqual(appScope.isBYOD ? ['ALUpdateDetailsForZone'] : [])
  })

  test('sections can be added to an aisle and removed', async () => {
    const { user, store, requests } = simulatedBackEnd({ device, country: 'UK' })
    // The last zone of the simulated store has no aisles yet, which the first rejection confirms.
    const [zone] = store.zones.slice(-1)
    const zoneID = zone!.id
    const aisles = () => AisleLocationServices.ALGetZoneToAisleAssignment({ user, zoneID })
    await expect(aisles()).rejects.toMatchObject({ errorCode: '100' })

    const aisleName = (await AisleLocationServices.ALGetNextAisle({ user, zoneName: zone!.zone }))!
    // `storeAisleID` is optional in the reply. The default satisfies the types, and an empty ID
    // would not pass the comparison with `aisles()` below.
    const { storeAisleID: aisleID = '' } = await AisleLocationServices.ALDefineAisle({
      user,
      zoneID,
      aisleName,
    })
    const sections = () => AisleLocationServices.GetALAisleToSectionAssignment({ user, aisleID })
    await expect(sections()).rejects.toMatchObject({ errorCode: '100' })

    // Nothing is compared here; the test fails if the request is rejected.
    await AisleLocationServices.ALGetLocRestrictions({ user })
    await AisleLocationServices.ALDefineMultipleSects({ user, aisleId: aisleID, sectionCount: 2 })
    expect(await aisles()).toEqual([{ aisleID, aisleName: '1', zoneName: 'B', numberOfSections: '2' }])
    expect(await AisleLocationServices.ALGetCntOfSectsInZone({ user, zoneID })).toBe('2')

    const [first] = await sections()
    // The leading zeros check that the service turns the ID into a plain integer before it is
    // sent.
    await AisleLocationServices.ALRemoveSection({ user, sectionID: `00${first!.sectionID}` })
    // The second section keeps its name "2" after the first is gone.
    expect(await sections()).toEqual([{ sectionID: expect.any(String), sectionName: '2', aisleName: '1' }])
    // The aisle still has a section, and is removed all the same.
    await AisleLocationServices.ALRemoveAisle({ user, aisleID })
    await expect(aisles()).rejects.toMatchObject({ errorCode: '100' })
    expect(sayingUk(requests)).toEqual(appScope.isBYOD ? ['ALGetNextAisle', 'ALGetCntOfSectsInZone'] : [])
  })

  test('a pallet can be in only one section', async () => {
    const { user, store } = simulatedBackEnd({ device, division: '18' })
    const { id: sectionID } = store.sections[0]!
    const { id: palletID } = store.pallets[0]!
    // The ID has leading zeros here, while `assign` adds the plain one as `locationID`.
    const options = { user, sectionID: `00${sectionID}`, appName: true }
    const assign = () =>
      AisleLocationServices.ALAssignPalletToSection({ ...options, palletID, locationID: sectionID })
    await expect(AisleLocationServices.ALGetPalletsAtSection(options)).rejects.toMatchObject({
      errorCode: '100',
    })
    expect((await assign()).customMessage).not.toBe('PalletExists')
    // Assigning the pallet a second time is not rejected. The reply says so in `customMessage`,
    // which a caller has to look at.
    expect((await assign()).customMessage).toBe('PalletExists')
    // One entry although the pallet was assigned twice, with its ID as a number.
    expect(await AisleLocationServices.ALGetPalletsAtSection(options)).toEqual([
      { PalletID: Number(palletID) },
    ])
    await AisleLocationServicesPublic.ALRemovePalletFromSection({ user, palletID, appName: true })
    await expect(AisleLocationServices.ALGetPalletsAtSection(options)).rejects.toMatchObject({
      errorCode: '100',
    })
  })

  test('an item has its planned modulars, and old ones that are still at a place', async () => {
    const { user, store, requests } = simulatedBackEnd({ device, country: 'UK' })
    const jam = store.items.find(({ description }) => description === 'Strawberry Jam')!
    const { zone, aisle, section } = jam.salesFloor[0]!
    const former = store.modulars.find(({ upcs }) => upcs.includes(jam.upc))!
    // Each call asks for the same item, and only the name of the place differs.
    const at = (locName: string) => AisleLocationServices.ALGetModularInfo({ user, upcs: [jam.upc], locName })
    const breakfast = {
      modularSectionID: 492100001,
      catgNbr: '0921',
      section: '0001',
      deptNumAndDesc: '92 Dry Goods',
      desc: 'BREAKFAST 1',
      isExpired: false,
    }
    // While the former modular is in effect it is one of the planned ones, and precedes BREAKFAST.
    expect(await at(`${zone} ${aisle}-${section}`)).toMatchObject([
      { modularSectionID: 3109200003 },
      breakfast,
    ])
    // An expired modular is no longer planned. It is found through its position instead, so it
    // moves behind the planned one and is marked.
    former.effective = '*EXPIRED*'
    expect(await at(`${zone} ${aisle}-${section}`)).toMatchObject([
      breakfast,
      { modularSectionID: 3109200003, isExpired: true },
    ])
    // At another place the expired modular is left out, and the planned one remains.
    expect(await at('A 1-1')).toMatchObject([breakfast])
    // One such request for each of the three calls of `at`.
    expect(sayingUk(requests)).toEqual(appScope.isBYOD ? Array(3).fill('getLocationsByUPC') : [])
  })

  test('modulars can be removed, assigned and confirmed by category', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const { id: sectionID } = store.sections[0]!
    const options = { user, dept: '92', catg: '0921' }
    const places = () => AisleLocationServicesPublic.ALGetModularSectAndLocList(options)
    const modulars = () =>
      AisleLocationServicesPublic.ALGetSectionToModularAssignment({ user, sectionId: sectionID })
    const [former] = await modulars()
    // Neither modular has a `locationName` yet, because neither has a place.
    expect(await places()).toEqual([492100001, 492100002].map((modularSectionID) => ({ modularSectionID })))

    const change = { user, sectionID: `00${sectionID}` }
    await AisleLocationServices.ALRemoveAllModularsFromSection({
      ...change,
      modulars: former!.modularSectionID,
    })
    // The section had this one modular, so it is empty afterwards.
    await expect(modulars()).rejects.toMatchObject({ errorCode: '100' })
    await AisleLocationServicesPublic.ALAssignModularToSection({ ...change, modulars: [{ ID: 492100001 }] })
    expect(await modulars()).toMatchObject([{ modularSectionID: 492100001, catgNbr: '0921' }])
    expect((await places())[0]).toEqual({ modularSectionID: 492100001, locationName: 'A 92-1' })

    const categories = async () =>
      (await AisleLocationServices.ALGetModularCatgList({ user, deptNbr: '92' })).map(
        ({ catgNbr, unAssgndSecCnt }) => [catgNbr, unAssgndSecCnt],
      )
    // One of the two modulars of 921 has just been given a place, which leaves a count of "1". The
    // numbers come without the leading zero that `options` has.
    expect(await categories()).toEqual([
      ['921', '1'],
      ['924', '1'],
    ])
    // The category is passed as the number 921 here, as text with a leading zero elsewhere.
    await AisleLocationServicesPublic.ALConfirmModStatus({ ...options, catg: 921, appName: true })
    // Confirming takes the category off the list although one of its modulars still has no place.
    expect(await categories()).toEqual([['924', '1']])
  })
})
