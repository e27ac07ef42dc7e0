import { list, type ReplyRecord } from '@/ORU_SOAPClient/adapters/base-adapter.service'

export interface StoreZone {
  storeZoneID: string
  storeZoneName: string
  numberOfAisles: string
}

export interface StoreAisle {
  aisleID: string
  aisleName: string
  zoneName: string
  numberOfSections: string
}

export interface StoreSection {
  sectionID: string
  sectionName: string
  aisleName: string
}

export interface ZoneDescription {
  propertyDescription: string
}

export const AisleLocationAdapter = {
  adaptGetALAllZones: (reply: ReplyRecord) =>
    list<StoreZone>(within(reply, 'ALGetAllZonesResult')?.arrayOfStoreZoneTable?.StoreZoneTable),

  adaptALGetCntOfSectsInZone: (reply: ReplyRecord): string => within(reply, 'sectionCount'),

  adaptALGetAllProperties: (reply: ReplyRecord) => list<ZoneDescription>(within(reply, 'descriptions')),

  adaptALGetLocRestrictions: (reply: ReplyRecord): unknown => within(reply, 'locRestrictions'),

  adaptALGetZoneToAisleAssignment(reply: ReplyRecord) {
    const result = within(reply, 'ALGetZoneToAisleAssignmentResult')
    // The gateway leaves one level out.
    return list<StoreAisle>((result?.arrayZoneToAisleAssignment ?? result)?.ZoneToAisleAssignment)
  },

  adaptALGetNextAisle: (reply: ReplyRecord): string => within(reply, 'nextAisleName'),

  adaptALDefineAisle: (reply: ReplyRecord): { storeAisleID: string } => within(reply, 'ALDefineAisleResult'),

  adaptALRemoveAisle: (reply: ReplyRecord): unknown => within(reply, 'ALRemoveAisleResult'),

  adaptGetALAisleToSectionAssignment(reply: ReplyRecord) {
    const result = within(reply, 'ALGetAisleToSectionAssignmentResult')
    return list<StoreSection>(within(result, 'arrayAisleToSectionAssignment')?.AisleToSectionAssignment)
  },
}

function within(record: ReplyRecord, name: string) {
  if (!(name in record)) throw new Error(`the reply lacks ${name}`)
  return record[name]
}
