/*
 * Describes each request about the structure of a store as data, and leaves the sending to
 * `askAisles` or `askAislesWithInput`. An operation is named under `reads` if it only asks and
 * under `changes` if it alters something. `fields` holds what is sent, and an adapter, where there
 * is one, shapes the reply. Some values depend on whether a request goes by SOAP or through the
 * gateway; `differs` holds both. The user is passed in by the caller, so the object keeps no state
 * of its own.
 */
import {
  askAisles,
  askAislesWithInput,
  integer,
  SECOND_VERSION,
  SERVICES,
  type Id,
} from '@/back-end/aisle-operation'
import { differs, type ForChange, type WrapperOptions } from '@/back-end/operation'
import type { UserDetails } from '@/core/user'
import { AisleLocationAdapter, type ZoneDescription } from './adapters/aisleLocation-adapter.service'
import { reserveOperations } from './reserve.operations'

/** The requests for the zones, aisles and sections of a store, and for what belongs there. */
export const AisleLocationServices = {
  ...reserveOperations,

  GetALAllZones: ({ user, forApp }: WrapperOptions & ForChange) =>
    askAisles({
      user,
      forApp,
      reads: 'ALGetAllZones',
      action: `${SERVICES}/ALGetAllZones`,
      adapter: AisleLocationAdapter.adaptGetALAllZones,
    }),

  // `gatewaySaysUk` is for the few operations where the gateway expects the country code UK
  // instead of GB. The count is returned as text, and a reply without it is a failure.
  ALGetCntOfSectsInZone: ({ user, zoneID }: WrapperOptions & { zoneID: Id }) =>
    askAislesWithInput({
      ...device,
      user,
      reads: 'ALGetCntOfSectsInZone',
      gatewaySaysUk: true,
      fields: { zoneId: zoneID },
      adapter: AisleLocationAdapter.adaptALGetCntOfSectsInZone,
    }),

  // The operation and its data types have different names, so `datatypesName` is given separately.
  // There is no adapter; the type argument states what the reply holds, and the description may be
  // absent.
  ALGetZoneProperties: ({ user, zoneName, forApp }: WrapperOptions & ForChange & { zoneName: string }) =>
    askAislesWithInput<ZoneDescription>({
      ...device,
      user,
      forApp,
      reads: 'ALGetZoneProperties',
      datatypesName: 'ALGetLocationProperties',
      action: `${SERVICES}/ALGetZoneProperties`,
      languageCode: fixedInSoap(user),
      fields: { zoneName },
    }),

  ALRemoveZone: ({ user, zoneID }: WrapperOptions & { zoneID: Id }) =>
    askAisles({
      user,
      changes: 'ALRemoveZone',
      action: `${SERVICES}/ALRemoveZone`,
      fields: { zoneID, UserID: user.userid },
    }),

  // The member is spelled `Al`, but the operation that is sent is `ALDefineZone`. Every zone is
  // defined on the floor "First", and the caller cannot choose another.
  AlDefineZone: ({
    user,
    zoneName,
    description,
  }: WrapperOptions & { zoneName: string; description: string }) =>
    askAisles({
      user,
      changes: 'ALDefineZone',
      fields: { zoneName, floor: 'First', description, createPgmId: 'Add Zone', createUserid: user.userid },
    }),

  // Uses the same `datatypesName` as `ALGetZoneProperties`, but sends the user's language either
  // way instead of the fixed code for SOAP.
  ALGetAllProperties: ({ user }: WrapperOptions) =>
    askAislesWithInput({
      ...device,
      user,
      reads: 'ALGetAllProperties',
      datatypesName: 'ALGetLocationProperties',
      action: '/storesystems/backroom/ALGetAllProperties',
      languageCode: user.language,
      adapter: AisleLocationAdapter.adaptALGetAllProperties,
    }),

  // Sends the name and the description together, so a caller that changes one of them must pass
  // the other as it is. The zone is found by its ID, which is why the name can change.
  ALUpdateZone: ({
    user,
    zoneId,
    zoneName,
    description,
  }: WrapperOptions & { zoneId: Id; zoneName: string; description: string }) =>
    askAislesWithInput({
      ...device,
      user,
      changes: 'ALUpdateZone',
      action: '/StoreSystems/StoreServices/wsdl/ALUpdateZone/1.0/ALUpdateZone',
      languageCode: user.language,
      fields: { zoneId, zoneName, zoneDescription: description },
    }),

  ALGetLocRestrictions: ({ user }: WrapperOptions) =>
    askAislesWithInput({
      ...device,
      user,
      reads: 'ALGetLocRestrictions',
      languageCode: fixedInSoap(user),
    }),

  /** No screen uses this operation. */
  ALUpdateDetailsForZone: ({
    user,
    zoneName,
    description,
  }: WrapperOptions & { zoneName: string; description: string }) =>
    askAislesWithInput({
      ...device,
      user,
      changes: 'ALUpdateDetailsForZone',
      datatypesName: 'alUpdateDetailsForZone',
      action: '/storesystems/backroom/ALUpdateDetailsForZone',
      headers: SECOND_VERSION,
      languageCode: user.language,
      gatewaySaysUk: true,
      fields: { location: { zoneName, description, floor: 'First' } },
    }),

  /** No screen uses this operation. */
  ALUpdateZoneName: ({
    user,
    oldZoneName,
    newZoneName,
  }: WrapperOptions & { oldZoneName: string; newZoneName: string }) =>
    askAislesWithInput({
      ...device,
      user,
      changes: 'ALUpdateZoneName',
      action: '/storesystems/dataTypes/ALUpdateZoneName',
      headers: SECOND_VERSION,
      languageCode: user.language,
      fields: { oldZoneName, newZoneName },
    }),

  ALGetZoneToAisleAssignment: ({ user, zoneID, forApp }: WrapperOptions & ForChange & { zoneID: Id }) =>
    askAisles({
      user,
      forApp,
      reads: 'ALGetZoneToAisleAssignment',
      action: `${SERVICES}/ALGetZoneToAisleAssignment`,
      fields: { zoneID },
      adapter: AisleLocationAdapter.adaptALGetZoneToAisleAssignment,
    }),

  // Gives the name that the next aisle should have, or undefined if the reply has none. It adds
  // nothing; that takes `ALDefineAisle` with this name.
  ALGetNextAisle: ({ user, zoneName }: WrapperOptions & { zoneName: string }) =>
    askAislesWithInput({
      ...device,
      user,
      reads: 'ALGetNextAisle',
      languageCode: fixedInSoap(user),
      gatewaySaysUk: true,
      fields: { zoneName },
      adapter: AisleLocationAdapter.adaptALGetNextAisle,
    }),

  // The zone is given by its ID here, but by its name in `ALGetNextAisle`. The result can lack
  // `storeAisleID`, in which case the new aisle has to be looked up in the list of the zone.
  ALDefineAisle: ({ user, zoneID, aisleName }: WrapperOptions & { zoneID: Id; aisleName: string }) =>
    askAisles({
      user,
      changes: 'ALDefineAisle',
      action: `${SERVICES}/ALDefineAisle`,
      fields: { aisleName, zoneID },
      adapter: AisleLocationAdapter.adaptALDefineAisle,
    }),

  ALRemoveAisle: ({ user, aisleID }: WrapperOptions & { aisleID: Id }) =>
    askAisles({
      user,
      changes: 'ALRemoveAisle',
      action: `${SERVICES}/ALRemoveAisle`,
      fields: { aisleID, UserID: user.userid },
    }),

  GetALAisleToSectionAssignment: ({ user, aisleID, forApp }: WrapperOptions & ForChange & { aisleID: Id }) =>
    askAisles({
      user,
      forApp,
      reads: 'ALGetAisleToSectionAssignment',
      fields: { aisleID },
      adapter: AisleLocationAdapter.adaptGetALAisleToSectionAssignment,
    }),

  // Section IDs can reach this with leading zeros, such as "0012", and `integer` brings them into
  // the form that is sent.
  ALRemoveSection: ({ user, sectionID }: WrapperOptions & { sectionID: Id }) =>
    askAisles({
      user,
      changes: 'ALRemoveSection',
      action: `${SERVICES}/ALRemoveSection`,
      fields: { sectionID: integer(sectionID), UserID: user.userid },
    }),

  // Adds `sectionCount` sections in one request. It is the number to add, not a list of names; the
  // names are given by the back end.
  ALDefineMultipleSects: ({
    user,
    aisleId,
    sectionCount,
  }: WrapperOptions & { aisleId: Id; sectionCount: number }) =>
    askAislesWithInput({
      ...device,
      user,
      changes: 'ALDefineMultipleSects',
      languageCode: fixedInSoap(user),
      fields: { aisleId, sectionCount, programId: 'MultiSect' },
    }),
}

/**
 * Declared below the object that spreads it. This works because the spreads are inside functions
 * that run after the module has loaded; a spread directly in the object would throw.
 */
const device = { deviceId: differs({ soap: 'MC40', gateway: 'BYOD' }) }

/**
 * Over SOAP the language code is the same for every user, and through the gateway it is the user's
 * own. Operations that send `user.language` directly do not make this difference.
 */
const fixedInSoap = ({ language }: UserDetails) => differs({ soap: '101', gateway: language })
