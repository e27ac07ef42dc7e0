/*
 * Builds the requests that read, add and remove what is assigned to a section, and passes them to
 * the shared aisle callers. The methods keep no state and don't call each other. Where the store's
 * server and the gateway expect different values for a field, differs carries both.
 */
import { AisleLocationAdapterPublic, type RelationshipType } from '../adapters/aisle-location'
import { askAisles, askAislesWithInput, integer, programOf, type Id } from '../aisle-operation'
import { differs, type ForChange, type WrapperOptions } from '../operation'

interface AssignOptions extends WrapperOptions {
  sectionID: Id
  /** Either several items with their own types, or a single item whose type is `relationshipType`. */
  UPC: Id | { UPC: Id; relationshipType: Pick<RelationshipType, 'relationshipTypeCode'> }[]
  /**
   * Used only with a single UPC. Entries of a list bring their own type, and this value is then
   * ignored.
   */
  relationshipType?: Id
  /**
   * Handed to programOf to get the program name for SOAP. The gateway gets a fixed name instead.
   */
  appName?: boolean
}

interface RemoveOptions extends WrapperOptions {
  sectionID: Id
  /**
   * Either several items with the codes of their types, or a single item whose type is `relationshipType`. Without
   * `UPC`, all items of that type are removed.
   */
  UPC?: Id | readonly { UPC: Id; relationshipType: Id }[]
  /**
   * Goes into the single entry if UPC is a single item, or stands directly beside sectionID if no
   * entries are sent. It is ignored if UPC is a list with entries.
   */
  relationshipType?: Id
  appName?: boolean
}

/** Operations on the items and pallets of a section. */
export const sectionContentOperations = {
  ALGetSectionToUPCAssignment: ({
    user,
    sectionID,
    forApp,
  }: WrapperOptions & ForChange & { sectionID: Id }) =>
    askAisles({
      user,
      forApp,
      reads: 'ALGetSectionToUPCAssignment',
      fields: { sectionID: integer(sectionID), isModUPCInd: 'N' },
      adapter: AisleLocationAdapterPublic.adaptALGetSectionToUPCAssignment,
    }),

  // Both forms of UPC end up as a list of entries. List entries are converted with integer for
  // either route, but a single UPC is converted for the gateway only and goes into SOAP as given.
  ALAssignUPCToSection({ user, sectionID, UPC, relationshipType, appName }: AssignOptions) {
    const upcs = Array.isArray(UPC)
      ? UPC.map((entry) => ({
          UPC: integer(entry.UPC),
          relationshipType: entry.relationshipType.relationshipTypeCode,
        }))
      : [{ UPC: differs({ soap: UPC, gateway: integer(UPC) }), relationshipType }]
    const createUserid = user.userid
    const createPgmId = differs({ soap: programOf(appName), gateway: 'Sales Floor' })
    return askAisles({
      user,
      changes: 'ALAssignUPCToSection',
      fields: { sectionID: integer(sectionID), UPCs: { UPC: upcs }, createUserid, createPgmId },
    })
  },

  ALRemoveAllUPCsFromSection({ user, sectionID, UPC, relationshipType, appName }: RemoveOptions) {
    // Three forms become one list: a list stays as it is, a single UPC becomes one entry, and a
    // missing UPC gives no entries. With no entries, the request below carries relationshipType in
    // place of UPCs, so an empty list is sent like a missing UPC.
    const entries = typeof UPC === 'object' ? UPC : UPC === undefined ? [] : [{ UPC, relationshipType }]
    const upcs = entries.map(({ UPC, relationshipType }) => ({
      UPC: differs({ soap: UPC, gateway: integer(UPC) }),
      relationshipType,
    }))
    const program = differs({ soap: programOf(appName), gateway: 'RemoveSf' })
    return askAisles({
      user,
      changes: 'ALRemoveAllUPCsFromSection',
      fields: {
        sectionID: integer(sectionID),
        ...(upcs.length ? { UPCs: { UPC: upcs } } : { relationshipType }),
        UserInfo: { ProgramID: program, UserID: user.userid, MenuID: '8' },
      },
    })
  },

  // Needs no section, because the pallet's ID alone is sent, without conversion.
  ALRemovePalletFromSection: ({
    user,
    palletID,
    appName,
  }: WrapperOptions & { palletID: Id; appName?: boolean }) =>
    askAisles({
      user,
      changes: 'ALRemovePalletFromSection',
      fields: {
        palletID,
        UserInfo: {
          ProgramID: differs({ soap: programOf(appName), gateway: 'RemovePal' }),
          UserID: user.userid,
          MenuID: '8',
        },
      },
    }),

  // Takes no section either; the reply depends on the user, whose language is sent along.
  ALGetAllRelationshipTypes: ({ user }: WrapperOptions) =>
    askAislesWithInput({
      user,
      reads: 'ALGetAllRelationshipTypes',
      forApp: true,
      action: '/storesystems/backroom/ALGetAllRelationshipTypes',
      languageCode: user.language,
      deviceId: differs({ soap: 'MC40', gateway: 'MC-40' }),
      adapter: AisleLocationAdapterPublic.adaptALGetAllRelationshipTypes,
    }),
}
