/*
 * Answers requests about the places of a store and what is in them: whether a zone, aisle or
 * section exists, where items are sold, how to clear a place, create or delete a bin, or print
 * labels. The handlers work on the store they are given and throw a Failure with a code for what
 * they cannot serve. Both validations share one helper that works from names, so the one by ID
 * first turns its ID into names. The print requests only run checks and return nothing.
 */
import type { Store } from '../../store.ts'
import { findItem } from '../../store/item.ts'
import { newBin, type Bin } from '../../store/places.ts'
import { clearPallets, clearPlace, isWithin, placeOf, type PlaceNames } from '../../store/sales-floor.ts'
import { aisleOperation, aisleOperationWithInput, SERVICES } from '../aisle-operation.ts'
import { palletOf } from '../known.ts'
import { Failure, restOperation, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { checkPlace, checkPrinter, checkQuantity } from './printer.ts'

/** The operations that several features use for the places on the sales floor and their items. */
export const operations = [
  aisleOperationWithInput('ALValidateUserJobCode', {
    service: 'alValidateUserJobCode',
    // Wraps each role in an object of its own: two roles give two entries, and a user without
    // roles gets an empty list.
    answer: (_, { user }) => ({ userTypeList: user.roles.map((userType) => ({ userType })) }),
  }),

  aisleOperation('ALValidateZoneAisleSectionByID', {
    action: '/storesystems/backroom/ALValidateZoneAisleSectionByID',
    request: 'zoneAisleSectionID',
    answer({ zoneAisleSectionID: id }, store) {
      // An unknown ID fails here, whereas the validation by name answers an unknown place with
      // flags of "N".
      const place = placeOf(store, id)
      if (!place) throw new Failure(100, 'No records found')
      return { ALValidateZoneAisleSectionByIDResult: existing(store, place) }
    },
  }),

  aisleOperation('ALValidateZoneAisleSectionByName', {
    action: '/storesystems/backroom/ALValidateZoneAisleSectionByName',
    request: 'zoneName? aisleName? sectionName?',
    // The zone gets its default here because the helper has none for it; a missing aisle or
    // section gets its default there.
    answer: ({ zoneName: zone = '', aisleName: aisle, sectionName: section }, store) => ({
      ALValidateZoneAisleSectionByNameResult: existing(store, { zone, aisle, section }),
    }),
  }),

  aisleOperationWithInput('ALClearLocation', {
    request: 'locationId clearInd',
    answer({ locationId, clearInd }, store) {
      const place = placeOf(store, locationId)
      // The pattern lets exactly one digit from 1 to 3 through, which the bit tests below rely on.
      if (!place || !/^[123]$/.test(clearInd)) throw new Failure(400, 'That cannot be cleared')
      // Only division 1 tells reserve places apart, by their modular. Elsewhere no place counts as
      // reserve.
      const isReserve = (at: { modular?: object }) => store.division === '1' && !!at.modular
      // Bit 2 asks for the reserve and bit 1 for the other places, so 3 clears both. The result is
      // 0 or 2 and serves as a truth value.
      const wantsReserve = Number(clearInd) & 2
      // The callback picks the bit that fits each place. Pallets go with bit 2 in every division,
      // so outside division 1 a clearInd of 2 clears pallets and no item places. Both counts are
      // added, so either one is enough for success.
      const cleared =
        clearPlace(store, place, (at) => !!(isReserve(at) ? wantsReserve : Number(clearInd) & 1)) +
        (wantsReserve ? clearPallets(store, place) : 0)
      // The sum is also 0 if the place holds only what clearInd did not ask for, so that case gets
      // the same failure.
      if (!cleared) throw new Failure(404, 'Location is empty')
      // The success message travels in the error field too, but without a code.
      return { error: { description: `Location cleared: ${cleared} items` } }
    },
  }),

  aisleOperationWithInput('ALGetUPCAndLocationInfo', {
    request: 'UPCs(UPC)*',
    gatewayRequest: 'upcs(UPC)*',
    // The list has a different name in the gateway's request, so whichever is present is used.
    // Returning an empty array to flatMap drops a UPC that finds no item: three UPCs with one
    // unknown give two entries.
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

  aisleOperation('ALGetPalletUPCs', {
    action: SERVICES,
    request: 'palletID?',
    beside: 'UserInfo(ProgramID UserID MenuID)',
    gatewayBeside: 'UserInfo(programID userID menuID)',
    answer({ palletID }, store) {
      const { items, createDate: palletCreateDate, expirationDate } = palletOf(store, palletID)
      const UPC = items.map(({ upc, quantity }) => ({ UPC: upc, quantity }))
      // An empty expiration date becomes undefined instead of being sent as an empty value.
      return { UPCs: { UPC }, palletCreateDate, palletExpDate: expirationDate || undefined }
    },
  }),

  aisleOperationWithInput('ALCreateBin', {
    request: 'binType aisle rack slot subType',
    answer({ aisle, rack, slot, subType }, { bins }) {
      // The number is one above the highest second part of the existing sglns: if those parts are
      // 7 and 9, the new bin gets 10. Counting the bins instead could repeat a number after a
      // deletion.
      const bin = newBin(
        1 + Math.max(...bins.map(({ sgln }) => Number(sgln.split('.')[1]))),
        [aisle, rack, slot],
        binTypes[subType],
      )
      // The number is new by construction, so only the barcode can show a clash. The test has to
      // come before the push, or the bin would find itself.
      if (bins.some(({ barcode }) => barcode === bin.barcode)) throw new Failure(500, 'The bin exists')
      bins.push(bin)
      return { sglnNbr: bin.sgln }
    },
  }),

  aisleOperationWithInput('ALDeleteBin', {
    request: 'sgln',
    reply: 'anyName',
    answer({ sgln }, store) {
      // Filtering alone would quietly succeed for an unknown sgln, so its presence is tested
      // first.
      if (!store.bins.some((bin) => bin.sgln === sgln)) throw new Failure(404, 'There is no such bin')
      // Puts a new array in the store, so code that still holds the former array keeps seeing the
      // deleted bin.
      store.bins = store.bins.filter((bin) => bin.sgln !== sgln)
    },
  }),

  storeOperation({
    path: '/backroom/printLabelsForPallet',
    account: 'backroom',
    service: 'printLabelsForPallet',
    action: '/StoreSystems/StoreServices/datatypes/printLabelsForPallet/1.0/',
    request: 'printLabelsForPallet(input palletId macAddress labelsToPrint)',
    gateway: ['AL', '/PrintLabelsForPallet'],
    gatewayRequest: 'PrintLabelsForPallet(input palletId macAddress labelsToPrint)',
    answer({ palletId, macAddress, labelsToPrint }, store) {
      // The checks report by throwing, so their order decides which failure a request with several
      // errors gets.
      checkPrinter(store, macAddress)
      checkPlace(store.pallets.some(({ id }) => id === palletId))
      checkQuantity(labelsToPrint)
    },
  }),

  aisleOperationWithInput('printLabelsForLocation', {
    request: 'location(locationId? zoneName? aisleName? sectionName?) macAddress qtyOfLabels',
    reply: 'anyName',
    answer({ location, macAddress, qtyOfLabels }, store) {
      checkPrinter(store, macAddress)
      const { locationId: id, zoneName, aisleName, sectionName } = location
      const isNamed = store.sections.some(
        ({ zone, aisle, section }) => zone === zoneName && aisle === aisleName && section === sectionName,
      )
      // With an ID the names are ignored, and the ID may be one that placeOf finds or the sgln of
      // a section. Without an ID, zone, aisle and section must all match the same section.
      checkPlace(id ? !!placeOf(store, id) || store.sections.some(({ sgln }) => sgln === id) : isNamed)
      checkQuantity(qtyOfLabels)
    },
  }),

  restOperation({
    domain: 'Receiving',
    method: 'GET',
    path: 'item-expiration-date-configuration/rs/ga/v1/transformation/:country/validitems/site/:site',
    answer: () => ({ validItems: [] }),
  }),
]

/** Tells for each level of a place (zone, aisle, section) whether it exists. */
function existing({ zones, aisles, sections }: Store, names: PlaceNames) {
  // Each level is looked up together with the names above it, so an aisle has to exist in the
  // given zone and not just somewhere in the store. A level with an empty name is not looked up
  // and counts as absent.
  const { zone, aisle = '', section = '' } = names
  const found = {
    zone: zones.find(isWithin({ zone })),
    aisle: aisle ? aisles.find(isWithin({ zone, aisle })) : undefined,
    section: section ? sections.find(isWithin({ zone, aisle, section })) : undefined,
  }
  // If the zone and the aisle exist but the section does not, the flags are Y, Y and N, and the
  // section's table is undefined.
  return {
    zoneAlreadyExistsInd: found.zone ? 'Y' : 'N',
    aisleAlreadyExistsInd: found.aisle ? 'Y' : 'N',
    sectionAlreadyExistsInd: found.section ? 'Y' : 'N',
    storeZoneTable: found.zone && { storeZoneID: found.zone.id, storeZoneName: zone },
    storeAisleTable: found.aisle && { storeAisleID: found.aisle.id, storeAisleName: aisle },
    storeSectionTable: found.section && { storeSectionID: found.section.id, storeSectionName: section },
  }
}

/**
 * Object keys are strings at run time, so the subType of a request finds its entry without
 * conversion.
 */
const binTypes: Record<string, Bin['type']> = { 1: 'Pallet', 3: 'Case', 4: 'Each' }
