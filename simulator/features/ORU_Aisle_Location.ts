/*
 * Simulates the back-end services that arrange the sales floor: zones hold aisles, aisles hold
 * sections, and sections hold pallets and modulars. Each entry in the list describes one
 * operation's request and reply, with an `answer` that gets the parsed fields and the store.
 * Answers read or change that shared store directly, so a zone defined by one call appears in the
 * next listing. Requests name places by id or by name; both ways go through `known`, which fails
 * for a place that does not exist.
 */
import {
  aisleOperation,
  aisleOperationWithInput,
  SECOND_VERSION,
  SERVICES,
} from '../back-end/aisle-operation.ts'
import { modularsWith, palletLabelled, sectionWith } from '../back-end/known.ts'
import { Failure, storeOperation } from '../back-end/operation.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import { placesOf, removeModular, withoutPlace } from '../store/modulars.ts'
import { addSections, isWithin, newId, removePlace, renameZone } from '../store/sales-floor.ts'

export const flags = ['@UA-AISLE-LOC']

/**
 * Both property queries below belong to this one service and differ in their action.
 */
const properties = { service: 'ALGetLocationProperties' }

/** The operations on zones, aisles and sections, and on the items and modulars there. */
export const operations = [
  aisleOperation('ALGetAllZones', {
    answer: (_, { zones, aisles }) => {
      // A store without zones answers with a failure, not with an empty table. The lists of aisles
      // and sections do the same.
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
    // The fixed descriptions come first, then those that zones brought along. The set drops
    // repeats, so a zone described as `Electronics` adds nothing.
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
    answer: ({ zoneName }, store) => ({ propertyDescription: zoneNamed(store, zoneName).description }),
  }),

  aisleOperation('ALDefineZone', {
    action: '/storesystems/backroom/ALDefineZone',
    request: 'zoneName floor description createPgmId createUserid',
    reply: 'anyName',
    answer({ zoneName, description }, store) {
      // Names must be unique because aisles refer to their zone by name, not by id.
      if (store.zones.some(isWithin({ zone: zoneName }))) throw new Failure(-1, 'The zone exists')
      store.zones.push({ id: newId(store), zone: zoneName, description })
    },
  }),

  aisleOperationWithInput('ALUpdateZone', {
    action: '/StoreSystems/StoreServices/wsdl/ALUpdateZone/1.0/ALUpdateZone',
    request: 'zoneId zoneName zoneDescription',
    reply: 'anyName',
    answer({ zoneId, zoneName, zoneDescription }, store) {
      const place = known(store.zones, zoneId)
      // The zone itself is left out of the comparison, so a request may keep the name and change
      // just the description.
      if (store.zones.some((other) => other !== place && other.zone === zoneName))
        throw new Failure(500, 'Another zone has the name')
      place.description = zoneDescription
      // Aisles carry the zone's name, so the rename goes through the store helper instead of a
      // plain assignment to `place.zone`, which would leave them behind under the old name.
      renameZone(store, place.zone, zoneName)
    },
  }),

  aisleOperationWithInput('ALUpdateDetailsForZone', {
    service: 'alUpdateDetailsForZone',
    action: '/storesystems/backroom/ALUpdateDetailsForZone',
    headers: SECOND_VERSION,
    request: 'location(zoneName description floor)',
    reply: 'anyName',
    answer({ location: { zoneName, description } }, store) {
      zoneNamed(store, zoneName).description = description
    },
  }),

  aisleOperationWithInput('ALUpdateZoneName', {
    action: '/storesystems/dataTypes/ALUpdateZoneName',
    headers: SECOND_VERSION,
    request: 'oldZoneName newZoneName',
    reply: 'anyName',
    // Looking the old name up first makes an unknown zone fail with 404 before anything is
    // renamed.
    answer: ({ oldZoneName, newZoneName }, store) =>
      renameZone(store, zoneNamed(store, oldZoneName).zone, newZoneName),
  }),

  aisleOperation('ALRemoveZone', {
    request: 'zoneID UserID',
    reply: 'anyName',
    answer: ({ zoneID }, store) => removePlace(store, known(store.zones, zoneID)),
  }),

  aisleOperation('ALGetZoneToAisleAssignment', {
    request: 'zoneID',
    answer({ zoneID }, store) {
      const aisles = store.aisles.filter(isWithin(known(store.zones, zoneID)))
      if (!aisles.length) throw nothingToList()
      // Sections are counted by zone and aisle together, because two zones may each have an aisle
      // with the same name.
      const ZoneToAisleAssignment = aisles.map(({ id, zone, aisle }) => ({
        aisleID: id,
        aisleName: aisle,
        zoneName: zone,
        numberOfSections: store.sections.filter(isWithin({ zone, aisle })).length,
      }))
      return { ALGetZoneToAisleAssignmentResult: { arrayZoneToAisleAssignment: { ZoneToAisleAssignment } } }
    },
    // The gateway's form has one level less: the content of `arrayZoneToAisleAssignment` moves up
    // into the result. A reply without a result, such as an error, passes unchanged.
    onGateway: ({ ALGetZoneToAisleAssignmentResult: result, ...error }) =>
      result ? { ALGetZoneToAisleAssignmentResult: result.arrayZoneToAisleAssignment } : error,
  }),

  aisleOperationWithInput('ALGetNextAisle', {
    request: 'zoneName',
    answer({ zoneName }, store) {
      const numbers = store.aisles
        .filter(isWithin(zoneNamed(store, zoneName)))
        .map(({ aisle }) => Number(aisle))
      // One more than the highest number, without filling gaps: aisles 1, 2 and 7 give 8. The 0
      // makes an empty zone start at 1.
      return { nextAisleName: 1 + Math.max(0, ...numbers) }
    },
  }),

  aisleOperation('ALDefineAisle', {
    request: 'aisleName zoneID',
    answer({ aisleName, zoneID }, store) {
      const { zone } = known(store.zones, zoneID)
      // The name has to be new within this zone only; another zone may use it too.
      if (store.aisles.some(isWithin({ zone, aisle: aisleName }))) throw new Failure(-1, 'The aisle exists')
      const id = newId(store)
      store.aisles.push({ id, zone, aisle: aisleName })
      // The new id goes back to the caller, who needs it to add sections to the aisle.
      return { ALDefineAisleResult: { storeAisleID: id } }
    },
  }),

  aisleOperation('ALRemoveAisle', {
    request: 'aisleID UserID',
    reply: 'anyName',
    answer: ({ aisleID }, store) => removePlace(store, known(store.aisles, aisleID)),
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
    // Agrees with the limit that `ALDefineMultipleSects` enforces; change both together.
    answer: () => ({ locRestrictions: { section: '1-99' } }),
  }),

  aisleOperationWithInput('ALDefineMultipleSects', {
    request: 'aisleId sectionCount programId',
    reply: 'anyName',
    answer({ aisleId, sectionCount }, store) {
      const place = known(store.aisles, aisleId)
      const present = store.sections.filter(isWithin(place)).length
      // The pattern admits whole numbers from 1 without a sign or leading zero, so `0`, `-1` and
      // `1.5` are refused. The limit counts the sections already there: with 95 present, 4 more
      // are accepted and 5 are refused.
      if (!/^[1-9]\d*$/.test(sectionCount) || present + Number(sectionCount) > 99)
        throw new Failure(400, 'An aisle holds 99 sections')
      addSections(store, place, Number(sectionCount))
    },
  }),

  aisleOperation('ALRemoveSection', {
    request: 'sectionID UserID',
    reply: 'anyName',
    answer({ sectionID }, store) {
      removePlace(store, known(store.sections, sectionID))
    },
  }),

  aisleOperation('ALGetPalletsAtSection', {
    action: SERVICES,
    request: 'sectionID UserInfo(ProgramID UserID)',
    answer({ sectionID }, { pallets }) {
      // A pallet records its own section, so the section's pallets are found by searching them
      // all. One that has not been placed has no match here.
      const Pallet = pallets.filter(({ sectionId }) => sectionId === sectionID)
      if (!Pallet.length) throw new Failure(100, 'No records found')
      // Labels have ten digits: a pallet with the id `123` is listed as `0000000123`.
      return { Pallets: { Pallet: Pallet.map(({ id }) => ({ PalletID: id.padStart(10, '0') })) } }
    },
  }),

  aisleOperation('ALAssignPalletToSection', {
    action: SERVICES,
    request: 'Pallet(PalletID locationID) UserInfo(ProgramID UserID MenuID)',
    gatewayRequest: 'Pallet(palletID locationID) UserInfo(ProgramID UserID MenuID)',
    // The gateway spells the field `palletID`, the direct service `PalletID`. The default takes
    // whichever came, and needs `PalletID` to be unpacked before it.
    answer({ Pallet: { PalletID, palletID = PalletID, locationID } }, store) {
      const pallet = palletLabelled(store, palletID)
      // A pallet that already has a section stays there, even if the request names the same one.
      // The app learns this from a message in a normal reply, not from a failure.
      if (pallet.sectionId) return { ALAssignPalletToSectionResult: { customMessage: 'PalletExists' } }
      pallet.sectionId = sectionWith(store, locationID).id
    },
  }),

  aisleOperation('ALRemoveAllModularsFromSection', {
    request: 'sectionID ModularsArray(Modulars(modularSectionID)*)',
    reply: 'anyName',
    answer({ sectionID, ModularsArray }, store) {
      const section = sectionWith(store, sectionID)
      // Takes off the modulars that the request lists, not whatever the section happens to hold.
      for (const modular of modularsWith(store, ModularsArray)) removeModular(store, modular, section)
    },
  }),

  aisleOperationWithInput('ALGetModularInfoByUPC', {
    request: 'UPCs(UPC*)',
    gatewayRequest: 'UPCs(UPC)*',
    // Gives one group for each UPC, in the order asked. A UPC without current modulars keeps its
    // place with an empty list, so the caller can match groups to UPCs by position.
    answer: ({ UPCs }, store) => ({
      UPCs: upcsIn(UPCs).map((upc) => ({
        ModularInfo: modularsOf(store, upc)
          .filter(({ effective }) => effective !== '*EXPIRED*')
          .map((modular) => ({
            modPlanID: modular.planId,
            modSection: modular.section,
            modCatgNbr: modular.category,
            modDeptNbr: modular.department,
            modDesc: modular.description,
            effDate: modular.effective,
          })),
      })),
    }),
  }),

  storeOperation({
    path: '/backroom/getLocationsByUPC',
    account: 'backroom',
    namespace: '/storesystems/backroom/aisleLocationServices',
    action: `${SERVICES}/aisleLocationServices`,
    request: 'getLocationsByUPC(storeNBR countryCD UPCs(UPC*))',
    qualified: 'all',
    gateway: ['AL', '/getLocationsByUPC'],
    reply: 'getLocationsByUPCResponse',
    // Gives one position for each place of each modular: a modular that stands in two sections
    // yields two entries, and one without a place yields none. Every UPC still gets its own
    // record, in the order asked.
    answer: ({ UPCs }, store) => ({
      getLocationsByUPCResult: {
        byUPC: {
          LocationsByUPC: upcsIn(UPCs).map((upc) => ({
            locations: {
              PositionData: modularsOf(store, upc).flatMap((modular) =>
                placesOf(store, modular).map(({ zone, aisle, section }) => ({
                  zoneID: zone,
                  aisleID: aisle,
                  sectionID: section,
                  effDate: modular.effective,
                  modulars: {
                    ModularData: {
                      modPlanID: modular.planId,
                      modSectionID: modular.section,
                      modCatNbr: modular.category,
                      modDeptNbr: modular.department,
                      modDesc: modular.description,
                      effectiveDate: modular.effective,
                    },
                  },
                })),
              ),
            },
          })),
        },
      },
    }),
  }),

  aisleOperationWithInput('ALGetModularCatgList', {
    action: '/ALGetModularDeptList/ALGetModularCatgList/1.0',
    request: 'deptNbr',
    // Lists modulars that are not yet confirmed, one row for each, so a category can occur more
    // than once. Departments are compared as text: `05` does not match `5`.
    answer: ({ deptNbr }, store) => ({
      modularCatg: store.unconfirmedModulars
        .filter(({ department }) => department === deptNbr)
        .map((category) => ({
          catgNbr: category.category,
          catgDesc: category.description,
          unAssgndSecCnt: withoutPlace(store, category),
        })),
    }),
  }),
]

/**
 * Declared after `operations`, which works because the answers read it only when a request
 * arrives. Reading it while that list is being built would throw.
 */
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

/**
 * Ids are compared as text and must match exactly. Callers can use the result without a check,
 * since a missing place throws a 404.
 */
function known<T extends { id: string }>(places: T[], id: string): T {
  const place = places.find((place) => place.id === id)
  if (!place) throw new Failure(404, 'There is no such place')
  return place
}

/**
 * Finds the zone by its exact name, then passes its id to `known`, so that an unknown name ends in
 * the same 404 as an unknown id.
 */
const zoneNamed = ({ zones }: Store, name: string) =>
  known(zones, zones.find(({ zone }) => zone === name)?.id ?? '')

/**
 * Compares UPCs as numbers, because they come with and without leading zeros: `00123` finds a
 * modular that lists `123`.
 */
const modularsOf = ({ modulars }: Store, upc: string) =>
  modulars.filter(({ upcs }) => upcs.some((one) => Number(one) === Number(upc)))

/** `UPCs` may be one record with a list, or a list of records with one UPC each. */
const upcsIn = (UPCs: Fields | Fields[]): string[] => [UPCs].flat().flatMap(({ UPC }) => UPC)
