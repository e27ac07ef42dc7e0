import {
  callRest,
  callStore,
  datatypes,
  input,
  url,
  type Does,
  type ForChange,
  type WrapperOptions,
} from '@/back-end/operation'
import { unlessEmpty } from '@/back-end/service-error'
import type { SectionPlace } from '../section-work/working-a-section/section'
import type { SectionWorkAudit } from '../section-work/working-a-section/section-audit'
import { SectionWorkAdapter, type HuntEntry } from './adapters/sectionWork-adapter.service'

interface PlaceOptions extends WrapperOptions {
  zoneId: string
  aisleId: string
  sectionId: string
}

interface HuntOptions extends WrapperOptions, ForChange {
  deptNumber: string
  /** The day, such as "12/31/2027". */
  auditDate: string
}

/** An item that was fetched, or that nobody can find. */
interface HuntClearEntry extends Pick<HuntEntry, 'auditId' | 'itemNumber' | 'taskType'> {
  taskDate: string
}

/** The back-end operations of section work. */
export const SectionWorkServices = {
  /** Loads the departments that have sections to audit. */
  GetSectionAuditSummary: ({ user }: WrapperOptions) =>
    callStore({
      user,
      path: '/mobility/getSectionAuditSummary',
      account: 'inventory',
      service: 'getSectionAuditSummary',
      gateway: '/getSectionAuditSummary',
      fields: { getSectionAuditSummary: { input: input(user, { languageCode: user.language }) } },
      reads: 'getSectionAuditSummaryResponse',
      adapter: SectionWorkAdapter.adaptGetSectionAuditSummary,
    }),

  /** Loads the sections of some departments that are to be audited. */
  GetSectionAuditDetails: ({
    user,
    deptNbrs,
    forApp,
  }: WrapperOptions & ForChange & { deptNbrs: readonly string[] }) =>
    callStore({
      user,
      forApp,
      path: '/mobility/getSectionAuditDetails',
      account: 'inventory',
      service: 'getSectionAuditDetails',
      gateway: '/getSectionAuditDetails',
      qualified: ['modlrDeptNbrList'],
      fields: {
        getSectionAuditDetails: {
          coreInput: input(user, { languageCode: user.language }),
          allDepts: false,
          modlrDeptNbrList: { modlrDeptNbr: deptNbrs },
        },
      },
      reads: 'getSectionAuditDetailsResponse',
      adapter: SectionWorkAdapter.adaptGetSectionAuditDetails,
    }),

  /**
   * Begins the audit of a section and returns its modulars. Errors 427 and 428 mean that a modular is too new: it was
   * just set, or is not set yet.
   */
  BeginSectionAudit: ({ user, zoneId, aisleId, sectionId }: PlaceOptions) =>
    callStore({
      user,
      path: '/mobility/beginSectionAudit',
      account: 'inventoryStrict',
      service: 'beginSectionAudit',
      namespace: datatypes('finalizeSectionAudit'),
      gateway: '/beginSectionAudit',
      fields: {
        beginSectionAudit: {
          coreInput: input(user, { languageCode: user.language }),
          zone: { zoneId, aisle: { aisleId, section: { sectionId } } },
        },
      },
      changes: 'beginSectionAuditResponse',
      adapter: SectionWorkAdapter.adaptBeginSectionAudit,
    }),

  /** Loads the items of a section that are out of stock, but were not scanned as outs. */
  GetOutsNotScannedInLocation: ({ user, sectionID }: WrapperOptions & { sectionID: string }) =>
    callStore({
      user,
      path: '/mobility/getOutsNotScannedInLocation',
      account: 'inventory',
      namespace: datatypes('GetOutsNotScannedInLocation'),
      action:
        '/StoreSystems/StoreServices/wsdl/GetOutsNotScannedInLocation//1.0/soap11/GetOutsNotScannedInLocation',
      gateway: '/getOutsNotScannedInLocation',
      fields: {
        getOutsNotScannedInLocationRequest: {
          input: input(user),
          transactionID: '12/16/2016',
          location: { aisleLocation: { sectionID } },
        },
      },
      reads: 'getOutsNotScannedInLocationResponse',
      adapter: SectionWorkAdapter.adaptGetOutsNotScannedInLocation,
    }),

  /** Closes the audit of a section. */
  FinalizeSectionAudit: ({ user, place }: WrapperOptions & { place: SectionPlace }) =>
    callStore({
      user,
      path: '/mobility/finalizeSectionAudit',
      account: 'inventoryStrict',
      service: 'finalizeSectionAudit',
      gateway: '/finalizeSectionAudit',
      fields: {
        finalizeSectionAudit: {
          coreInput: input(user, { languageCode: user.language }),
          salesFloorLocations: {
            zone: {
              zoneId: place.zoneID,
              zoneName: place.zoneName,
              aisle: {
                aisleId: place.aisleID,
                aisleName: place.aisleName,
                section: { sectionId: place.sectionId, sectionName: place.sectionName },
              },
            },
          },
        },
      },
      changes: true,
    }),

  /** Sends the report of a section, including the items to get. */
  SetSectionAuditDetails({ user, audit }: WrapperOptions & { audit: SectionWorkAudit }) {
    const data = { SectionWorkAudit: { ...audit, progress: undefined } }
    return callKeeper({ user, method: 'POST', path: '', data, changes: true })
  },

  GetHuntDeptSummary: ({ user, auditDate, forApp }: WrapperOptions & ForChange & { auditDate: string }) =>
    callKeeper({
      user,
      forApp,
      method: 'GET',
      path: `/huntDepartments?auditDate=${auditDate}`,
      reads: true,
      adapter: SectionWorkAdapter.adaptGetHuntDeptSummary,
    }),

  /** Loads the items to get for a department. */
  huntSectionByDepartments: ({ user, deptNumber, auditDate, forApp }: HuntOptions) =>
    callKeeper({
      user,
      forApp,
      method: 'GET',
      path: `/huntSectionByDepartments${url`?deptNumber=${deptNumber}`}&auditDate=${auditDate}`,
      reads: true,
      adapter: SectionWorkAdapter.adaptHuntSectionByDepartments,
    }),

  /** Removes items from everybody's get list. */
  finalizeHunts: ({ user, huntData }: WrapperOptions & { huntData: { SectionWorkHunt: HuntClearEntry[] } }) =>
    callKeeper({ user, method: 'PUT', path: '/hunt', data: huntData, changes: true }),
}

interface KeeperCall<T> extends WrapperOptions, ForChange {
  method: string
  path: string
  data?: object
  adapter?: (reply: any) => T
}

/**
 * Calls the service that keeps the section reports and the items to get. Its reply is empty if there is nothing to
 * list. Dates in its addresses keep their slashes.
 */
function callKeeper<T = unknown>({ path, ...call }: KeeperCall<T> & Does<true>): Promise<T> {
  const { country, site } = call.user
  const address = url`services/${country}/${site}/sectionwork` + path
  const asked = callRest<T>({
    ...call,
    dpdomain: 'OruConfig',
    urlSuffix: address,
    gateway: `/${address}`,
    application: 'SW',
  })
  return call.adapter ? unlessEmpty(asked, call.adapter({})) : asked
}
