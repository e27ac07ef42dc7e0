import { list, type ReplyRecord } from '@/back-end/adapters/base'
import type { PlacedModulars, PlannedModulars } from './modular-info'

interface StoreZone {
  storeZoneID: string
  storeZoneName: string
  numberOfAisles: string
}

interface StoreAisle {
  aisleID: string
  aisleName: string
  zoneName: string
  numberOfSections: string
}

interface StoreSection {
  sectionID: string
  sectionName: string
  aisleName: string
}

export interface ZoneDescription {
  propertyDescription: string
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
    list<StoreZone>(within(reply, 'ALGetAllZonesResult')?.arrayOfStoreZoneTable?.StoreZoneTable),

  adaptALGetCntOfSectsInZone: (reply: ReplyRecord): string => within(reply, 'sectionCount'),

  adaptALGetAllProperties: (reply: ReplyRecord) => list<ZoneDescription>(within(reply, 'descriptions')),

  adaptALGetLocRestrictions: (reply: ReplyRecord): unknown => within(reply, 'locRestrictions'),

  adaptALGetZoneToAisleAssignment(reply: ReplyRecord) {
    const result = within(reply, 'ALGetZoneToAisleAssignmentResult')
    // The gateway leaves out one level of the reply.
    return list<StoreAisle>((result?.arrayZoneToAisleAssignment ?? result)?.ZoneToAisleAssignment)
  },

  adaptALGetNextAisle: (reply: ReplyRecord): string => within(reply, 'nextAisleName'),

  adaptALDefineAisle: (reply: ReplyRecord): { storeAisleID: string } => within(reply, 'ALDefineAisleResult'),

  adaptALRemoveAisle: (reply: ReplyRecord): unknown => within(reply, 'ALRemoveAisleResult'),

  adaptGetALAisleToSectionAssignment(reply: ReplyRecord) {
    const result = within(reply, 'ALGetAisleToSectionAssignmentResult')
    return list<StoreSection>(within(result, 'arrayAisleToSectionAssignment')?.AisleToSectionAssignment)
  },

  adaptALGetPalletsAtSection: (reply: ReplyRecord) =>
    list<{ PalletID: string }>(within(reply, 'Pallets')?.Pallet).map(({ PalletID }): Pallet => ({
      PalletID: parseInt(PalletID, 10),
    })),

  adaptALAssignPalletToSection: (reply: ReplyRecord): { customMessage?: string } =>
    within(reply, 'ALAssignPalletToSectionResult') ?? {},

  adaptALGetModularCatgList: ({ modularCatg }: ReplyRecord) => list<ModularCategory>(modularCatg),

  adaptALGetNewModularInfo: ({ UPCs }: ReplyRecord) => list<PlannedModulars>(UPCs),

  adaptALGetModularLocationInfo: (reply: ReplyRecord) =>
    list<PlacedModulars>(within(within(reply, 'getLocationsByUPCResult').byUPC, 'LocationsByUPC')),
}

function within(record: ReplyRecord, name: string) {
  if (!(name in record)) throw new Error(`the reply lacks ${name}`)
  return record[name]
}
