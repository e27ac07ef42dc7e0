import type { Store } from '../../store.ts'
import { addSections, isWithin, newId, removePlace, renameZone } from '../../store/sales-floor.ts'
import { Failure } from '../operation.ts'
import { aisleOperation, aisleOperationWithInput, SECOND_VERSION, SERVICES } from './aisle-operation.ts'

const properties = { service: 'ALGetLocationProperties' }

/** How the sales floor is divided into zones, aisles and sections. */
export const operations = [
  aisleOperation('ALGetAllZones', {
    answer: (_, { zones, aisles }) => {
      if (!zones.length) throw nothingToList()
      const StoreZoneTable = zones.map(({ id, zone }) => ({
        storeZoneID: id,
        storeZoneName: zone,
        numberOfAisles: aisles.filter(isWithin({ zone })).length,
      }))
      return { ALGetAllZonesResult: { arrayOfStoreZoneTable: { StoreZoneTable } } }
    },
  }),

  aisleOperationWithInput('ALGetCntOfSectsInZone', {
    request: 'zoneId',
    answer: ({ zoneId }, store) => ({
      sectionCount: store.sections.filter(isWithin(known(store.zones, zoneId))).length,
    }),
  }),

  aisleOperationWithInput('ALGetAllProperties', {
    ...properties,
    action: '/storesystems/backroom/ALGetAllProperties',
    answer: (_, { zones }) => ({
      descriptions: [...new Set([...descriptions, ...zones.map(({ description }) => description)])].map(
        (propertyDescription) => ({ propertyDescription }),
      ),
    }),
  }),

  aisleOperationWithInput('ALGetZoneProperties', {
    ...properties,
    action: `${SERVICES}/ALGetZoneProperties`,
    request: 'zoneName',
    answer({ zoneName }, store) {
      const { description } = zoneNamed(store, zoneName)
      return { zoneName, propertyDescription: description }
    },
  }),

  aisleOperation('ALDefineZone', {
    action: '/storesystems/backroom/ALDefineZone',
    request: 'zoneName floor description createPgmId createUserid',
    answer({ zoneName, description }, store) {
      if (store.zones.some(isWithin({ zone: zoneName }))) throw new Failure(-1, 'The zone exists')
      store.zones.push({ id: newId(store), zone: zoneName, description })
    },
  }),

  aisleOperationWithInput('ALUpdateZone', {
    action: '/StoreSystems/StoreServices/wsdl/ALUpdateZone/1.0/ALUpdateZone',
    request: 'zoneId zoneName zoneDescription',
    answer({ zoneId, zoneName, zoneDescription }, store) {
      const place = known(store.zones, zoneId)
      if (store.zones.some((other) => other !== place && other.zone === zoneName))
        throw new Failure(500, 'Another zone has the name')
      place.description = zoneDescription
      renameZone(store, place.zone, zoneName)
    },
  }),

  aisleOperationWithInput('ALUpdateDetailsForZone', {
    service: 'alUpdateDetailsForZone',
    action: '/storesystems/backroom/ALUpdateDetailsForZone',
    headers: SECOND_VERSION,
    request: 'location(zoneName description floor)',
    answer({ location: { zoneName, description } }, store) {
      zoneNamed(store, zoneName).description = description
    },
  }),

  aisleOperationWithInput('ALUpdateZoneName', {
    action: '/storesystems/dataTypes/ALUpdateZoneName',
    headers: SECOND_VERSION,
    request: 'oldZoneName newZoneName',
    answer: ({ oldZoneName, newZoneName }, store) =>
      renameZone(store, zoneNamed(store, oldZoneName).zone, newZoneName),
  }),

  aisleOperation('ALRemoveZone', {
    request: 'zoneID UserID',
    answer: ({ zoneID }, store) => removePlace(store, known(store.zones, zoneID)),
  }),

  aisleOperation('ALGetZoneToAisleAssignment', {
    request: 'zoneID',
    answer({ zoneID }, store) {
      const aisles = store.aisles.filter(isWithin(known(store.zones, zoneID)))
      if (!aisles.length) throw nothingToList()
      const ZoneToAisleAssignment = aisles.map(({ id, zone, aisle }) => ({
        aisleID: id,
        aisleName: aisle,
        zoneName: zone,
        numberOfSections: store.sections.filter(isWithin({ zone, aisle })).length,
      }))
      return { ALGetZoneToAisleAssignmentResult: { arrayZoneToAisleAssignment: { ZoneToAisleAssignment } } }
    },
    onGateway: ({ ALGetZoneToAisleAssignmentResult: result, ...error }) =>
      result ? { ALGetZoneToAisleAssignmentResult: result.arrayZoneToAisleAssignment } : error,
  }),

  aisleOperationWithInput('ALGetNextAisle', {
    request: 'zoneName',
    answer({ zoneName }, store) {
      const numbers = store.aisles
        .filter(isWithin(zoneNamed(store, zoneName)))
        .map(({ aisle }) => Number(aisle))
      return { nextAisleName: 1 + Math.max(0, ...numbers) }
    },
  }),

  aisleOperation('ALDefineAisle', {
    request: 'aisleName zoneID',
    answer({ aisleName, zoneID }, store) {
      const { zone } = known(store.zones, zoneID)
      if (store.aisles.some(isWithin({ zone, aisle: aisleName }))) throw new Failure(-1, 'The aisle exists')
      const id = newId(store)
      store.aisles.push({ id, zone, aisle: aisleName })
      return { ALDefineAisleResult: { storeAisleID: id, storeAisleName: aisleName } }
    },
  }),

  aisleOperation('ALRemoveAisle', {
    request: 'aisleID UserID',
    answer({ aisleID }, store) {
      removePlace(store, known(store.aisles, aisleID))
      return { ALRemoveAisleResult: { aisleID } }
    },
  }),

  aisleOperation('ALGetAisleToSectionAssignment', {
    action: '/storesystems/backroom/ALGetAisleToSectionAssignment',
    request: 'aisleID',
    answer({ aisleID }, store) {
      const sections = store.sections.filter(isWithin(known(store.aisles, aisleID)))
      if (!sections.length) throw nothingToList()
      const AisleToSectionAssignment = sections.map(({ id, aisle, section }) => ({
        sectionID: id,
        sectionName: section,
        aisleName: aisle,
      }))
      return {
        ALGetAisleToSectionAssignmentResult: { arrayAisleToSectionAssignment: { AisleToSectionAssignment } },
      }
    },
  }),

  aisleOperationWithInput('ALGetLocRestrictions', {
    answer: () => ({ locRestrictions: { zone: 'A-Z', aisle: '1-999', section: '1-99' } }),
  }),

  aisleOperationWithInput('ALDefineMultipleSects', {
    request: 'aisleId sectionCount programId',
    answer({ aisleId, sectionCount }, store) {
      const place = known(store.aisles, aisleId)
      const present = store.sections.filter(isWithin(place)).length
      if (!/^[1-9]\d*$/.test(sectionCount) || present + Number(sectionCount) > 99)
        throw new Failure(400, 'An aisle holds 99 sections')
      addSections(store, place, Number(sectionCount))
    },
  }),

  aisleOperation('ALRemoveSection', {
    request: 'sectionID UserID',
    answer({ sectionID }, store) {
      removePlace(store, known(store.sections, sectionID))
    },
  }),
]

const descriptions = [
  'Sales Floor',
  'First Feature',
  'Electronics',
  'Hardlines',
  'Bakery - Back Room',
  'Tobacco',
  'Receiving',
  'None',
]

const nothingToList = () => new Failure(100, 'No records found')

function known<T extends { id: string }>(places: T[], id: string): T {
  const place = places.find((place) => place.id === id)
  if (!place) throw new Failure(404, 'There is no such place')
  return place
}

const zoneNamed = ({ zones }: Store, name: string) =>
  known(zones, zones.find(({ zone }) => zone === name)?.id ?? '')
