/*
 * Turns the replies to the requests about zones, aisles, sections, pallets and modulars into plain
 * lists and values. `within` steps into a result that the reply must have, and throws if its key
 * is absent, while an empty result passes. `list` then makes an array of the entries, which is
 * empty if there are none.
 */
import { list, within, type ReplyRecord } from '@/back-end/adapters/base'
import type { PlacedModulars, PlannedModulars } from './modular-info'

interface StoreZone {
  storeZoneID: string
  storeZoneName: string
  numberOfAisles?: string
}

interface StoreAisle {
  aisleID: string
  aisleName: string
  numberOfSections?: string
}

interface StoreSection {
  sectionID: string
  sectionName: string
  aisleName: string
}

export interface ZoneDescription {
  propertyDescription?: string
}

export interface Pallet {
  /** The number without leading zeros. */
  PalletID: number
}

/** A category with modulars that are not confirmed. */
interface ModularCategory {
  catgNbr: string
  catgDesc: string
  /** The number of its modulars without a place. */
  unAssgndSecCnt: string
}

export const AisleLocationAdapter = {
  adaptGetALAllZones: (reply: ReplyRecord) =>
    list<StoreZone>(within(reply, 'ALGetAllZonesResult').arrayOfStoreZoneTable?.StoreZoneTable),

  // A missing or empty count is a failure and not zero. The count is text, so "0" passes the
  // check.
  adaptALGetCntOfSectsInZone({ sectionCount }: { sectionCount?: string }) {
    if (!sectionCount) throw new Error('the reply lacks the count')
    return sectionCount
  },

  // Read straight from the reply without `within`, so a reply that lacks the descriptions gives an
  // empty list.
  adaptALGetAllProperties: ({ descriptions }: ReplyRecord) => list<ZoneDescription>(descriptions),

  adaptALGetZoneToAisleAssignment(reply: ReplyRecord) {
    const result = within(reply, 'ALGetZoneToAisleAssignmentResult')
    // The gateway leaves out one level of the reply.
    return list<StoreAisle>((result.arrayZoneToAisleAssignment ?? result).ZoneToAisleAssignment)
  },

  adaptALGetNextAisle: ({ nextAisleName }: { nextAisleName?: string }) => nextAisleName,

  // The result may be left out although the aisle was added, so callers must expect an object
  // without `storeAisleID`.
  adaptALDefineAisle: (reply: { ALDefineAisleResult?: { storeAisleID?: string } }) =>
    reply.ALDefineAisleResult ?? {},

  adaptGetALAisleToSectionAssignment(reply: ReplyRecord) {
    const result = within(reply, 'ALGetAisleToSectionAssignmentResult')
    return list<StoreSection>(result.arrayAisleToSectionAssignment?.AisleToSectionAssignment)
  },

  // The ID comes as text and leaves as a number: "0012" becomes 12.
  adaptALGetPalletsAtSection: ({ Pallets }: ReplyRecord) =>
    list<{ PalletID: string }>(Pallets?.Pallet).map(({ PalletID }): Pallet => ({
      PalletID: parseInt(PalletID, 10),
    })),

  adaptALAssignPalletToSection: (reply: { ALAssignPalletToSectionResult?: { customMessage?: string } }) =>
    reply.ALAssignPalletToSectionResult ?? {},

  adaptALGetModularCatgList: ({ modularCatg }: ReplyRecord) => list<ModularCategory>(modularCatg),

  adaptALGetNewModularInfo: ({ UPCs }: ReplyRecord) => list<PlannedModulars>(UPCs),

  // Both levels go through `within`, so a reply without either key is a failure and not an item
  // without places.
  adaptALGetModularLocationInfo: (reply: ReplyRecord) =>
    list<PlacedModulars>(within(within(reply, 'getLocationsByUPCResult').byUPC, 'LocationsByUPC')),
}
