import { clearPlace, isWithin, placeOf, type PlaceNames } from '../../store/sales-floor.ts'
import { findItem } from '../../store/item.ts'
import type { Store } from '../../store.ts'
import { Failure } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { aisleOperation, aisleOperationWithInput, SERVICES } from './aisle-operation.ts'

/** What several features ask of the places on the sales floor, and what lies there. */
export const sectionsOperations = [
  aisleOperationWithInput('ALValidateUserJobCode', {
    service: 'alValidateUserJobCode',
    answer: (_, { user }) => ({ userTypeList: user.roles.map((userType) => ({ userType })) }),
  }),

  aisleOperation('ALValidateZoneAisleSectionByID', {
    action: '/storesystems/backroom/ALValidateZoneAisleSectionByID',
    request: 'zoneAisleSectionID',
    answer({ zoneAisleSectionID: id }, store) {
      const place = placeOf(store, id)
      if (!place) throw new Failure(100, 'No records found')
      return { ALValidateZoneAisleSectionByIDResult: existing(store, place) }
    },
  }),

  aisleOperation('ALValidateZoneAisleSectionByName', {
    action: '/storesystems/backroom/ALValidateZoneAisleSectionByName',
    request: 'zoneName? aisleName? sectionName?',
    answer: ({ zoneName: zone = '', aisleName: aisle, sectionName: section }, store) => ({
      ALValidateZoneAisleSectionByNameResult: existing(store, { zone, aisle, section }),
    }),
  }),

  aisleOperationWithInput('ALClearLocation', {
    request: 'locationId clearInd',
    answer({ locationId, clearInd }, store) {
      const place = placeOf(store, locationId)
      if (!place || !/^[123]$/.test(clearInd)) throw new Failure(400, 'That cannot be cleared')
      const isReserve = (at: { modular?: object }) => store.division === '1' && !!at.modular
      const cleared = clearPlace(store, place, (at) => !!(Number(clearInd) & (isReserve(at) ? 2 : 1)))
      if (!cleared) throw new Failure(404, 'Location is empty')
      return { error: { code: 0, description: `Location cleared: ${cleared} items`, success: 'true' } }
    },
  }),

  aisleOperationWithInput('ALGetUPCAndLocationInfo', {
    request: 'UPCs(UPC)*',
    gatewayRequest: 'upcs(UPC)*',
    answer: ({ UPCs, upcs }, store) => ({
      ItemInfo: ((UPCs ?? upcs) as Fields[]).flatMap(({ UPC }) => {
        const item = findItem(store.items, UPC)
        if (!item) return []
        return {
          itemNbr: item.itemNbr,
          itemNbrDescription: item.description,
          upcNbr: item.upc,
          sellPrice: item.retail,
          itemCategory: item.acctDeptNbr,
          LocationList: item.salesFloor.map(({ zone, aisle, section }) => ({
            zoneName: zone,
            aisleName: aisle,
            sectionName: section,
          })),
        }
      }),
    }),
  }),

  aisleOperation('ALAssignUPCToSection', {
    action: '/storesystems/backroom/ALAssignUPCToSection',
    request: 'sectionID UPCs(UPC(UPC relationshipType)*) createUserid createPgmId',
    answer({ sectionID, UPCs }, store) {
      const section = store.sections.find(({ id }) => id === sectionID)
      if (!section) throw new Failure(-1, 'There is no such section')
      const assigned = (UPCs.UPC as Fields[]).map(({ UPC, relationshipType }) => {
        const item = findItem(store.items, UPC)
        if (!item) throw new Failure(100, 'There is no such item')
        if (item.salesFloor.some((at) => isWithin(section)(at) && at.relationshipType === relationshipType))
          throw new Failure(-268, 'The item is there already')
        return { item, relationshipType }
      })
      for (const { item, relationshipType } of assigned) {
        const { zone, aisle, section: name } = section
        item.salesFloor.push({ zone, aisle, section: name, relationshipType })
      }
      return { ALAssignUPCToSectionResult: { errorOccurred: 'false' } }
    },
  }),

  aisleOperationWithInput('ALGetAllRelationshipTypes', {
    action: '/storesystems/backroom/ALGetAllRelationshipTypes',
    answer: () => ({
      relationshipTypes: relationshipTypes.map(([relationshipTypeCode, relationshipTypeName]) => ({
        relationshipTypeCode,
        relationshipTypeName,
      })),
    }),
  }),

  aisleOperationWithInput('ALGetModularDeptList', {
    service: 'alGetModularDeptList',
    action: `${SERVICES}/alGetModularDeptList/1.0`,
    answer(_, { departments, unconfirmedModulars: modulars }) {
      const unconfirmed = (number: string) =>
        modulars.filter(({ department }) => department === number).length
      return {
        ModularDeptResponse: departments
          .filter(({ number }) => unconfirmed(number))
          .map(({ number, description }) => ({
            dept: number,
            deptDesc: description,
            manualCnf: 0,
            noManConf: 'false',
            unassigned: 0,
            unconfirmed: unconfirmed(number),
          })),
        totUnCnfmCnt: modulars.length,
      }
    },
  }),
]

/** How much of a place exists, level by level. */
function existing({ zones, aisles, sections }: Store, names: PlaceNames) {
  const { zone, aisle = '', section = '' } = names
  const found = {
    zone: zones.find(isWithin({ zone })),
    aisle: aisle ? aisles.find(isWithin({ zone, aisle })) : undefined,
    section: section ? sections.find(isWithin({ zone, aisle, section })) : undefined,
  }
  return {
    zoneAlreadyExistsInd: found.zone ? 'Y' : 'N',
    aisleAlreadyExistsInd: found.aisle ? 'Y' : 'N',
    sectionAlreadyExistsInd: found.section ? 'Y' : 'N',
    storeZoneTable: found.zone && { storeZoneID: found.zone.id, storeZoneName: zone },
    storeAisleTable: found.aisle && { storeAisleID: found.aisle.id, storeAisleName: aisle },
    storeSectionTable: found.section && { storeSectionID: found.section.id, storeSectionName: section },
  }
}

const relationshipTypes = [
  ['3', 'ASSIGNED'],
  ['7', 'TOP STOCK'],
  ['8', 'HOME'],
  ['9', 'SECONDARY'],
  ['12', 'FEATURE'],
  ['13', 'END CAP'],
]
