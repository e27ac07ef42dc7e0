/*
 * Builds requests about the pallets and modulars of sections, and finds which modulars belong to
 * given items at one place. The request methods describe a call by its action, fields and adapter,
 * and leave the sending to the shared callers. Where the SOAP service and the gateway expect
 * different values, `differs` carries both in one description. `ALGetModularInfo` sits on top: it
 * runs two of the other requests plus the department list and merges the answers.
 */
import { askAisles, askAislesWithInput, integer, SERVICES, type Id } from '@/back-end/aisle-operation'
import { callStore, differs, type ForChange, type WrapperOptions } from '@/back-end/operation'
import { modularsArray } from '@/back-end/operations/modulars'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { AisleLocationAdapter } from './adapters/aisleLocation-adapter.service'
import { modularsAt } from './adapters/modular-info'

interface UpcOptions extends WrapperOptions {
  upcs: readonly Id[]
}

/** The requests for what a section has besides single items: pallets in clubs, modulars in stores. */
export const reserveOperations = {
  // `appName` affects the SOAP program ID alone; the gateway gets 'BYOD' either way.
  ALGetPalletsAtSection: ({
    user,
    sectionID,
    appName,
    forApp,
  }: WrapperOptions & ForChange & { sectionID: Id; appName?: boolean }) =>
    askAisles({
      user,
      forApp,
      reads: 'ALGetPalletsAtSection',
      action: SERVICES,
      fields: {
        sectionID: integer(sectionID),
        UserInfo: {
          ProgramID: differs({ soap: programOf(appName), gateway: 'BYOD' }),
          UserID: user.userid,
        },
      },
      adapter: AisleLocationAdapter.adaptALGetPalletsAtSection,
    }),

  // The pallet's ID is given under two spellings, `PalletID` for SOAP and `palletID` for the
  // gateway. Each `differs` names one side, so both entries are needed.
  ALAssignPalletToSection: ({
    user,
    palletID,
    locationID,
    appName,
  }: WrapperOptions & { palletID: Id; locationID: Id; appName?: boolean }) =>
    askAisles({
      user,
      changes: 'ALAssignPalletToSection',
      action: SERVICES,
      fields: {
        Pallet: {
          PalletID: differs({ soap: palletID }),
          palletID: differs({ gateway: palletID }),
          locationID,
        },
        UserInfo: {
          ProgramID: differs({ soap: programOf(appName), gateway: 'ReservePt' }),
          UserID: user.userid,
          MenuID: '8',
        },
      },
      adapter: AisleLocationAdapter.adaptALAssignPalletToSection,
    }),

  // `modulars` may be a single ID or a list of objects with an `ID`; `modularsArray` accepts both
  // forms. Unlike the pallet requests, the action ends in the operation's own name.
  ALRemoveAllModularsFromSection: ({
    user,
    sectionID,
    modulars,
  }: WrapperOptions & { sectionID: Id; modulars: Id | readonly { ID: Id }[] }) =>
    askAisles({
      user,
      changes: 'ALRemoveAllModularsFromSection',
      action: `${SERVICES}/ALRemoveAllModularsFromSection`,
      fields: { sectionID: integer(sectionID), ModularsArray: modularsArray(modulars) },
    }),

  /** The categories of a department that have modulars without a place. */
  ALGetModularCatgList: ({ user, deptNbr }: WrapperOptions & { deptNbr: Id }) =>
    askAislesWithInput({
      user,
      reads: 'ALGetModularCatgList',
      action: '/ALGetModularDeptList/ALGetModularCatgList/1.0',
      languageCode: user.language,
      deviceId,
      gatewaySaysUk: true,
      fields: { deptNbr },
      adapter: AisleLocationAdapter.adaptALGetModularCatgList,
    }),

  // The UPCs are nested differently: for '1' and '2', SOAP gets one `UPC` holding both, while the
  // gateway gets a list of two objects with one `UPC` each.
  ALGetModularInfoByUPC: ({ user, upcs }: UpcOptions) =>
    askAislesWithInput({
      user,
      reads: 'ALGetModularInfoByUPC',
      languageCode: differs({ soap: '101', gateway: user.language }),
      deviceId,
      fields: { UPCs: differs({ soap: { UPC: upcs }, gateway: upcs.map((UPC) => ({ UPC })) }) },
      adapter: AisleLocationAdapter.adaptALGetNewModularInfo,
    }),

  // SOAP wants 'GB' where the app says 'UK'; other countries go out unchanged, and the gateway
  // gets the app's own code.
  getLocationsByUPC: ({ user, upcs }: UpcOptions) =>
    callStore({
      user,
      path: '/backroom/getLocationsByUPC',
      account: 'backroom',
      gateway: '/getLocationsByUPC',
      application: 'AL',
      namespace: '/storesystems/backroom/aisleLocationServices',
      action: `${SERVICES}/aisleLocationServices`,
      prefix: 'ais',
      qualified: 'all',
      fields: {
        getLocationsByUPC: {
          storeNBR: user.site,
          countryCD: differs({ soap: user.country === 'UK' ? 'GB' : user.country, gateway: user.country }),
          UPCs: { UPC: upcs },
        },
      },
      reads: 'getLocationsByUPCResponse',
      adapter: AisleLocationAdapter.adaptALGetModularLocationInfo,
    }),

  /** The modulars that the items are planned for, and old ones that are still at this place. */
  async ALGetModularInfo({ locName, ...options }: UpcOptions & { locName: string }) {
    // The three requests run one after another, so a failure rejects the whole call and the later
    // ones aren't sent. `locName` is split off because it matters only to the merging step.
    const departments = await StoreServicesPublic.GetStoreDept(options)
    const planned = await reserveOperations.ALGetModularInfoByUPC(options)
    const placed = await reserveOperations.getLocationsByUPC(options)
    return modularsAt(locName, planned, placed, departments)
  },
}

/**
 * Declared below its users, which works because the methods read it when they are called, after
 * the module has been evaluated.
 */
const deviceId = differs({ soap: 'MC40', gateway: 'BYOD' })

/**
 * A missing `appName` counts as false and gives 'ORU'.
 */
const programOf = (appName: boolean | undefined) => (appName ? 'Aisle_Location' : 'ORU')
