import { beforeEach, describe, expect, test } from 'vitest'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import type { SimulatedRequest } from '../../../simulator/types'
import { AisleLocationServices } from './aisleLocation.service'

describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  /** The gateway knows Britain as UK in a few operations, as GB in the others. */
  const sayingUk = (requests: SimulatedRequest[]) =>
    requests.filter(({ body }) => /country\W+UK/.test(body)).map(({ url }) => url.split('/').pop())

  test('a zone is set up, described, renamed and removed', async () => {
    const { user, requests } = simulatedBackEnd({ device, country: 'UK' })
    const names = async () =>
      (await AisleLocationServices.GetALAllZones({ user })).map(({ storeZoneName }) => storeZoneName)
    const describeZone = async (zoneName: string) =>
      (await AisleLocationServices.ALGetZoneProperties({ user, zoneName })).propertyDescription

    await AisleLocationServices.AlDefineZone({ user, zoneName: 'C', description: 'Tire & Battery Center' })
    expect(await names()).toEqual(['A', 'B', 'C'])
    expect(await describeZone('C')).toBe('Tire & Battery Center')
    await expect(
      AisleLocationServices.AlDefineZone({ user, zoneName: 'C', description: 'None' }),
    ).rejects.toMatchObject({ errorCode: '-1' })

    const { storeZoneID } = (await AisleLocationServices.GetALAllZones({ user }))[2]!
    const change = { user, zoneId: storeZoneID, description: 'Electronics' }
    await AisleLocationServices.ALUpdateZone({ ...change, zoneName: 'D' })
    await AisleLocationServices.ALUpdateDetailsForZone({ user, zoneName: 'D', description: 'Hardlines' })
    await AisleLocationServices.ALUpdateZoneName({ user, oldZoneName: 'D', newZoneName: 'E' })
    expect(await describeZone('E')).toBe('Hardlines')
    await expect(AisleLocationServices.ALUpdateZone({ ...change, zoneName: 'A' })).rejects.toMatchObject({
      errorCode: '500',
    })
    expect(await AisleLocationServices.ALGetAllProperties({ user })).toContainEqual({
      propertyDescription: 'Hardlines',
    })

    await AisleLocationServices.ALRemoveZone({ user, zoneID: storeZoneID })
    expect(await names()).toEqual(['A', 'B'])
    expect(sayingUk(requests)).toEqual(appScope.isBYOD ? ['ALUpdateDetailsForZone'] : [])
  })

  test('an aisle grows by sections, and loses them', async () => {
    const { user, store, requests } = simulatedBackEnd({ device, country: 'UK' })
    const [zone] = store.zones.slice(-1)
    const zoneID = zone!.id
    const aisles = () => AisleLocationServices.ALGetZoneToAisleAssignment({ user, zoneID })
    await expect(aisles()).rejects.toMatchObject({ errorCode: '100' })

    const aisleName = await AisleLocationServices.ALGetNextAisle({ user, zoneName: zone!.zone })
    const { storeAisleID: aisleID } = await AisleLocationServices.ALDefineAisle({ user, zoneID, aisleName })
    const sections = () => AisleLocationServices.GetALAisleToSectionAssignment({ user, aisleID })
    await expect(sections()).rejects.toMatchObject({ errorCode: '100' })

    await AisleLocationServices.ALGetLocRestrictions({ user })
    await AisleLocationServices.ALDefineMultipleSects({ user, aisleId: aisleID, sectionCount: 2 })
    expect(await aisles()).toEqual([{ aisleID, aisleName: '1', zoneName: 'B', numberOfSections: '2' }])
    expect(await AisleLocationServices.ALGetCntOfSectsInZone({ user, zoneID })).toBe('2')

    const [first] = await sections()
    await AisleLocationServices.ALRemoveSection({ user, sectionID: `00${first!.sectionID}` })
    expect(await sections()).toEqual([{ sectionID: expect.any(String), sectionName: '2', aisleName: '1' }])
    await AisleLocationServices.ALRemoveAisle({ user, aisleID })
    await expect(aisles()).rejects.toMatchObject({ errorCode: '100' })
    expect(sayingUk(requests)).toEqual(appScope.isBYOD ? ['ALGetNextAisle', 'ALGetCntOfSectsInZone'] : [])
  })
})
