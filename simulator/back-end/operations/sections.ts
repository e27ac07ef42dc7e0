/*
 * Checks users and places, clears places and finds where items lie on the sales floor. A place is
 * handled by its names for zone, aisle and section, and a request that brings an id has it turned
 * into such names by placeOf first. Both validating operations then share existing, which reports
 * level by level what the store has. Clearing is the only operation here that changes the store.
 */
import type { Store } from '../../store.ts'
import { findItem } from '../../store/item.ts'
import { clearPallets, clearPlace, isWithin, placeOf, type PlaceNames } from '../../store/sales-floor.ts'
import { Failure } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { aisleOperation, aisleOperationWithInput } from './aisle-operation.ts'

/** What several features ask of the places on the sales floor, and what lies there. */
export const operations = [
  aisleOperationWithInput('ALValidateUserJobCode', {
    service: 'alValidateUserJobCode',
    answer: (_, { user }) => ({ userTypeList: user.roles.map((userType) => ({ userType })) }),
  }),

  aisleOperation('ALValidateZoneAisleSectionByID', {
    action: '/storesystems/backroom/ALValidateZoneAisleSectionByID',
    request: 'zoneAisleSectionID',
    answer({ zoneAisleSectionID: id }, store) {
      const place = placeOf(store, id)
      // An unknown id is a failure, whereas unknown names in the operation below get an ordinary
      // reply with 'N' for what is not there.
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
      // Only division '1' tells reserve from other goods, by the modular on the place. Elsewhere
      // nothing counts as reserve.
      const isReserve = (at: { modular?: object }) => store.division === '1' && !!at.modular
      // clearInd works as two bits: 1 clears the ordinary items, 2 the reserve and the pallets, 3
      // both. For '3', 3 & 2 gives 2 and 3 & 1 gives 1, so both parts apply.
      const wantsReserve = Number(clearInd) & 2
      // Adds up the items and pallets cleared. The pallets go only together with the reserve.
      const cleared =
        clearPlace(store, place, (at) => !!(isReserve(at) ? wantsReserve : Number(clearInd) & 1)) +
        (wantsReserve ? clearPallets(store, place) : 0)
      // The check has to follow the clearing, because only its count shows whether there was
      // anything.
      if (!cleared) throw new Failure(404, 'Location is empty')
      return { error: { code: 0, description: `Location cleared: ${cleared} items`, success: 'true' } }
    },
  }),

  aisleOperationWithInput('ALGetUPCAndLocationInfo', {
    request: 'UPCs(UPC)*',
    gatewayRequest: 'upcs(UPC)*',
    // The list has another name when it comes through the gateway, so either one is taken.
    answer: ({ UPCs, upcs }, store) => ({
      ItemInfo: ((UPCs ?? upcs) as Fields[]).flatMap(({ UPC }) => {
        const item = findItem(store.items, UPC)
        // An unknown UPC is left out without a failure, and flatMap drops the empty list. The
        // reply can thus be shorter than the request.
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
]

/** How much of a place exists, level by level. */
function existing({ zones, aisles, sections }: Store, names: PlaceNames) {
  const { zone, aisle = '', section = '' } = names
  // Each level is searched on its own with all the names above it, so a section is found only
  // within the zone and aisle asked for. A level that wasn't named is not searched.
  const found = {
    zone: zones.find(isWithin({ zone })),
    aisle: aisle ? aisles.find(isWithin({ zone, aisle })) : undefined,
    section: section ? sections.find(isWithin({ zone, aisle, section })) : undefined,
  }
  // If the zone and aisle exist but the section doesn't, the flags are Y, Y and N, and the section
  // table is undefined. The names in the tables are those asked for, while the ids come from the
  // store.
  return {
    zoneAlreadyExistsInd: found.zone ? 'Y' : 'N',
    aisleAlreadyExistsInd: found.aisle ? 'Y' : 'N',
    sectionAlreadyExistsInd: found.section ? 'Y' : 'N',
    storeZoneTable: found.zone && { storeZoneID: found.zone.id, storeZoneName: zone },
    storeAisleTable: found.aisle && { storeAisleID: found.aisle.id, storeAisleName: aisle },
    storeSectionTable: found.section && { storeSectionID: found.section.id, storeSectionName: section },
  }
}
