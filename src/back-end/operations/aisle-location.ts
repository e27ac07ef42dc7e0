/*
 * Describes each request about places of the sales floor and backroom as a set of fields, and
 * leaves the sending to `askAisles` and `askAislesWithInput`; one operation goes through
 * `callRest` instead. A request can travel by SOAP or through the gateway, and `differs` holds the
 * values that the two spell differently. `reads` or `changes` names the operation and tells
 * whether it alters data. The operations of two other modules are spread into the same object, so
 * callers reach them all in one place.
 */
import type { UserDetails, UserTypeEntry } from '@/core/user'
import {
  AisleLocationAdapterPublic,
  type PalletUPCsResult,
  type ZoneAisleSectionResult,
} from '../adapters/aisle-location'
import { within } from '../adapters/base'
import {
  askAisles,
  askAislesWithInput,
  integer,
  programOf,
  SERVICES,
  withoutZeros,
  type Id,
} from '../aisle-operation'
import { callRest, differs, filled, url, type WrapperOptions } from '../operation'
import type { Fields } from '../transport/fields'
import { modularsOperations } from './modulars'
import { sectionContentOperations } from './section-content'

interface ClearOptions extends WrapperOptions {
  /** The id of a zone, an aisle or a section. */
  locationID: Id
  /** What to remove: 1 the items for sale, 2 the reserve, 3 both. */
  clearInd: number
}

/**
 * Each level is optional, so a caller can ask about a zone alone or about a zone and an aisle.
 */
interface NameOptions extends WrapperOptions {
  zoneName?: string
  aisleName?: string
  sectionName?: string
}

interface NewBinOptions extends WrapperOptions {
  binType: { code: Id }
  aisle: Id
  rack: Id
  slot: Id
  subType: { code: Id }
  /** The name of the calling program. */
  AppID?: string
}

interface PrintOptions extends WrapperOptions {
  /** The MAC address of the printer. */
  MACAddress: string
  labelQty: number
}

/** Names a place by its location number, or by its zone, aisle and section. */
type PrintedLocation = { sgln: string } | { zone: string; aisle: string; section: string }

/** Operations on the places of the sales floor that several features use. */
export const AisleLocationServicesPublic = {
  // The details of the user travel `beside` the operation's fields, not among them. The values are
  // the same for both transports, but the keys differ in case: `ProgramID` for SOAP, `programID`
  // for the gateway.
  GetPalletUPC: ({ user, palletID, appName }: WrapperOptions & { palletID?: Id; appName?: boolean }) => {
    const program = programOf(appName)
    return askAisles<PalletUPCsResult>({
      user,
      reads: 'ALGetPalletUPCs',
      action: SERVICES,
      fields: { palletID },
      beside: {
        UserInfo: differs({
          soap: { ProgramID: program, UserID: user.userid, MenuID: 20 },
          gateway: { programID: program, userID: user.userid, menuID: 20 },
        }),
      },
    })
  },

  // The same numbers are given under two names, `UPCs` for SOAP and `upcs` for the gateway; each
  // `differs` holds a value for only one of the two. A change to the list has to reach both.
  ALGetUPCAndLocationInfo: ({ user, UPCList }: WrapperOptions & { UPCList: readonly { UPC: Id }[] }) => {
    const upcs = UPCList.map(({ UPC }) => ({ UPC: integer(UPC) }))
    return askAislesWithInput({
      user,
      reads: 'ALGetUPCAndLocationInfo',
      deviceId: 'MC-40',
      fields: { UPCs: differs({ soap: upcs }), upcs: differs({ gateway: upcs }) },
      adapter: AisleLocationAdapterPublic.adaptALGetUPCAndLocationInfo,
    })
  },

  // `userTypeList` may be a single entry or a list, and no adapter evens this out, so callers must
  // accept both forms.
  ALValidateUserJobCode: ({ user }: WrapperOptions & { application?: string }) =>
    askAislesWithInput<{ userTypeList?: UserTypeEntry | UserTypeEntry[] }>({
      user,
      reads: 'ALValidateUserJobCode',
      datatypesName: 'alValidateUserJobCode',
      forApp: true,
      deviceId: differs({ soap: 'MC40', gateway: 'MC-40' }),
    }),

  // `locationID` can stand for a whole zone or aisle, so one call may empty many sections. If
  // nothing of the wanted kind is there, expect a rejection: clearing the reserve (2) of a section
  // that only has items for sale fails with code 404.
  ALClearLocation: ({ user, locationID, clearInd }: ClearOptions) =>
    askAislesWithInput({
      user,
      changes: 'ALClearLocation',
      deviceId: 'MC40',
      fields: { locationId: locationID, clearInd },
      adapter: AisleLocationAdapterPublic.adaptALClearLocation,
    }),

  // The zeros in front are taken off before sending, so "00" followed by an id finds the same
  // section as the id alone.
  ALValidateZoneAisleSectionByID: ({ user, sectionID }: WrapperOptions & { sectionID: Id }) =>
    validate(user, 'ALValidateZoneAisleSectionByID', {
      zoneAisleSectionID: withoutZeros(sectionID),
    }),

  ALValidateZoneAisleSectionByName: ({ user, zoneName, aisleName, sectionName }: NameOptions) =>
    validate(user, 'ALValidateZoneAisleSectionByName', filled({ zoneName, aisleName, sectionName })),

  ...sectionContentOperations,
  ...modularsOperations,

  // The name of the calling program is appended to the SOAP device id: "Backroom_Tool" gives
  // "MC40Backroom_Tool". The empty default keeps the word "undefined" out of that id. The gateway
  // gets a fixed device id without the name.
  ALCreateBin: ({ user, binType, aisle, rack, slot, subType, AppID = '' }: NewBinOptions) =>
    askAislesWithInput<{ sglnNbr: string }>({
      user,
      changes: 'ALCreateBin',
      languageCode: user.language,
      deviceId: differs({ soap: `MC40${AppID}`, gateway: 'BYOD' }),
      fields: { binType: binType.code, aisle, rack, slot, subType: subType.code },
    }),

  ALDeleteBin: ({ user, sgln }: WrapperOptions & { sgln: string }) =>
    askAislesWithInput({
      user,
      changes: 'ALDeleteBin',
      languageCode: user.language,
      deviceId: differs({ soap: 'MC40', gateway: 'BYOD' }),
      fields: { sgln },
      // Drops the reply's content, so a successful deletion resolves to `undefined`.
      adapter: () => {},
    }),

  // The gateway's name for this operation starts with a capital letter, so it is given separately.
  // The number of labels is called `labelsToPrint` here, but `qtyOfLabels` for a location.
  ALPrintPalletLabels: ({ user, palletID, MACAddress, labelQty }: PrintOptions & { palletID: string }) =>
    askAislesWithInput({
      user,
      changes: 'printLabelsForPallet',
      gatewayName: 'PrintLabelsForPallet',
      ...printInput(user),
      fields: { palletId: palletID, macAddress: MACAddress, labelsToPrint: labelQty },
    }),

  // `place` collects whatever remains after the user, printer and quantity. The mere presence of
  // the key `sgln` selects the location number, even if its value is undefined, so callers who
  // name zone, aisle and section must leave that key out.
  ALPrintLabelsForLocation: ({ user, MACAddress, labelQty, ...place }: PrintOptions & PrintedLocation) =>
    askAislesWithInput({
      user,
      changes: 'printLabelsForLocation',
      ...printInput(user),
      fields: {
        location:
          'sgln' in place
            ? { locationId: place.sgln }
            : { zoneName: place.zone, aisleName: place.aisle, sectionName: place.section },
        macAddress: MACAddress,
        qtyOfLabels: labelQty,
      },
    }),

  /** Lists the items that need an expiration date. No screen calls this operation. */
  ALExpirationDateIsMandatory({ user }: WrapperOptions) {
    return callRest({
      user,
      reads: true,
      forApp: true,
      dpdomain: 'Receiving',
      method: 'GET',
      urlSuffix: url`item-expiration-date-configuration/rs/ga/v1/transformation/${user.country}/validitems/site/${user.site}`,
      timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    })
  },
}

/**
 * Shared by the lookups by id and by name. The operation's name is used twice: to send the
 * request, and to find the answer in the reply, for example under
 * `ALValidateZoneAisleSectionByIDResult`. This constant is defined below the object that uses it,
 * which works because the methods read it only when they are called, after the module has loaded.
 */
const validate = (user: UserDetails, operation: string, fields: Fields) =>
  askAisles<ZoneAisleSectionResult>({
    user,
    reads: operation,
    fields,
    adapter: (reply) => within(reply, `${operation}Result`) as ZoneAisleSectionResult,
  })

/**
 * SOAP gets the language code "101" whatever the associate's language is; only the gateway gets
 * the associate's own.
 */
const printInput = ({ language }: UserDetails) => ({
  languageCode: differs({ soap: '101', gateway: language }),
  deviceId: differs({ soap: 'MC40', gateway: 'BYOD' }),
})
