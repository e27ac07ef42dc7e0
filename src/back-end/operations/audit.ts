import type { ShownQuantity } from '@/core/formats/quantity'
import { list } from '../adapters/base'
import type { BinListEntry } from '../adapters/binning'
import {
  callStore,
  departments,
  differs,
  input,
  type WantedDepartments,
  type WrapperOptions,
} from '../operation'
import { StoreServicesPublic } from './store'

interface BinOptions extends WrapperOptions {
  sgln: string
}

interface BeginOptions extends BinOptions {
  /**
   * Only used while the store counts ahead of its annual inventory. "INVAUDITCAP" is a count that doesn't belong to
   * the inventory.
   */
  mode?: 'PRECOUNT' | 'AUDIT' | 'INVAUDITCAP'
  isStoreInAnnualInventory?: boolean
  /** The annual inventory's ids of the bin and of the audit. */
  locationId?: string
  eventId?: string
}

/** The bin and the start time identify the audit. */
interface OpenAuditOptions extends BinOptions {
  auditStartTime: string
  /** True if the bin's precount was to be deleted but still exists. */
  isDeleteCompletedPreCount?: boolean
}

interface RecordOptions extends OpenAuditOptions {
  itemList: readonly { item: AuditedItem }[]
  isStoreInAnnualInv?: boolean
}

export interface AuditedItem {
  itemNbr: string
  upc: string | number
  primeItemNbr: string
  primeUpcNbr: string | number
  /** In eaches, or in the item's unit of weight. */
  displayQuantity?: ShownQuantity
}

export interface BeginAuditReply {
  auditStartTime: string
  /** The code is 401 if the bin was counted ahead of the annual inventory. */
  error?: { code: string }
}

/** What the annual inventory needs to continue. The status is "0" if it accepted the count. */
export interface RecordAuditResult {
  status?: string
  barCode?: string
  eventID?: string
  locationID?: string
  mode?: string
}

/** The names of a section: "A", "92" and "1" for A92-1. */
interface PlaceNames {
  zoneName: string
  aisleName: string
  sectionName: string
}

interface ToAuditOptions extends WrapperOptions, WantedDepartments {
  /** Why the bins wait: 4 for section work, 7 for price changes. Without this list, all waiting bins are returned. */
  auditTypeList?: readonly number[]
}

/** How many bins of each department wait to be counted. In a club, these are pallets of each category. */
interface DeptAuditSummary {
  deptAuditList: { nbr: string; desc: string; numPicks: string }[]
  totalNumPicks: number
}

/** Operations for counting single bins. */
export const AuditServicePublic = {
  async GetDeptAuditSummary({ user, ...wanted }: WrapperOptions & WantedDepartments) {
    const names = await StoreServicesPublic.GetStoreDept({ user })
    return callStore({
      user,
      path: '/mobility/deptAuditSummary',
      account: 'inventory',
      service: 'DeptAuditSummary',
      gateway: '/deptAuditSummary',
      fields: { deptAuditSummary: { input: input(user), ...departments(wanted) } },
      reads: 'deptAuditSummaryResponse',
      adapter({ binList }): DeptAuditSummary {
        const deptAuditList = list(binList).map(({ binQty: numPicks, dept: { deptNbr: nbr } }) => ({
          nbr,
          desc: names[nbr]?.numAndDesc ?? nbr,
          numPicks,
        }))
        const total = deptAuditList.reduce((sum, { numPicks }) => sum + (parseInt(numPicks) || 0), 0)
        return { deptAuditList, totalNumPicks: total }
      },
    })
  },

  /** Lists the bins that wait to be counted. Fails with code 200 if there are none. */
  GetDeptBinAuditSummary({ user, auditTypeList, ...wanted }: ToAuditOptions) {
    return callStore({
      user,
      path: '/mobility/getDeptBinAuditSummary',
      account: 'inventory',
      service: 'GetDeptBinAuditSummary',
      gateway: '/getDeptBinAuditSummary',
      fields: {
        getDeptBinAuditSummary: {
          input: input(user),
          ...departments(wanted),
          auditTypeList: auditTypeList && { auditType: auditTypeList },
        },
      },
      reads: 'getDeptBinAuditSummaryResponse',
      adapter: ({ deptBinAuditSummary }): BinListEntry[] => list(deptBinAuditSummary).map(({ bin }) => bin),
    })
  },

  /** Lists the bins to cap before a section is worked. Fails with code 200 if there are none. */
  GetALBinAuditListForSectionWork({ user, zoneName, aisleName, sectionName }: WrapperOptions & PlaceNames) {
    return callStore({
      user,
      path: '/mobility/getALBinAuditListForSectionWork',
      account: 'inventoryStrict',
      service: 'getALBinAuditListForSectionWork',
      gateway: '/getALBinAuditListForSectionWork',
      fields: {
        getALBinAuditListForSectionWork: {
          input: input(user, { languageCode: user.language }),
          aisleLocation: { zone: zoneName, aisle: aisleName, section: sectionName },
        },
      },
      reads: 'getALBinAuditListForSectionWorkResponse',
      adapter: ({ binList }) => list<BinListEntry>(binList?.bin),
    })
  },

  /**
   * Fails with code 400 or 402 if a colleague is counting the bin. The last word of the description is their user id.
   */
  BeginAudit({ user, sgln, mode, isStoreInAnnualInventory, locationId, eventId }: BeginOptions) {
    const isOfInventory = mode === 'PRECOUNT' || mode === 'AUDIT'
    return callStore<BeginAuditReply>({
      ...audit,
      user,
      path: '/mobility/beginAudit',
      action: '/StoreSystems/StoreServices/wsdl/FinalizeAudit/1.0/beginAudit',
      gateway: '/beginAudit',
      fields: {
        beginAudit: {
          input: inTheirLanguage(user),
          auditBin: { SGLN: sgln },
          mobileFlag: 'true',
          deviceId: user.deviceId,
          processId: '10203040506',
          mode: mode === 'INVAUDITCAP' ? 'NORMAL' : mode,
          isStoreInAnnualInv: mode && isStoreInAnnualInventory,
          ...(isOfInventory && {
            locationID: locationId,
            eventID: differs({ soap: eventId }),
            eventId: differs({ gateway: eventId }),
          }),
        },
      },
      changes: 'beginAuditResponse',
    })
  },

  CancelAudit({ user, sgln, auditStartTime, isDeleteCompletedPreCount }: OpenAuditOptions) {
    return callStore({
      ...audit,
      user,
      path: '/mobility/cancelAudit',
      action: '/StoreSystems/StoreServices/wsdl/FinalizeAudit/1.0/cancelAudit',
      gateway: '/cancelAudit',
      fields: {
        cancelAudit: {
          input: inTheirLanguage(user),
          auditBin: { SGLN: sgln },
          auditStartTime,
          precountDeletedFlag: isDeleteCompletedPreCount,
        },
      },
      changes: true,
    })
  },

  /** Replaces the content of the bin with the counted items. */
  RecordAudit({ user, sgln, auditStartTime, itemList, ...inventory }: RecordOptions) {
    return callStore<RecordAuditResult>({
      ...audit,
      user,
      path: '/mobility/finalizeAudit',
      gateway: '/finalizeAudit',
      qualified: ['itemsInBin', 'item'],
      fields: {
        finalizeAudit: {
          input: inTheirLanguage(user),
          auditStartTime,
          bin: { SGLN: sgln },
          itemsInBin: itemList.length ? itemList.map(({ item }) => counted(item)) : undefined,
          isStoreInAnnualInv: inventory.isStoreInAnnualInv,
          deleteCompletedPreCount: inventory.isDeleteCompletedPreCount,
        },
      },
      changes: 'finalizeAuditResponse',
    })
  },

  /** Deletes the bin's precount. The code of the reply is 200 if there was one. */
  DeleteCompletedPreCountAudit({ user, sgln }: BinOptions) {
    return callStore<{ error?: { code: string } }>({
      user,
      path: '/mobility/deleteCompletedPreCountAudit',
      account: 'inventory',
      service: 'deleteCompletedPreCountAudit',
      gateway: '/deleteCompletedPreCountAudit',
      fields: { deleteCompletedPreCountAudit: { input: input(user), bin: { SGLN: sgln } } },
      changes: 'deleteCompletedPreCountAuditResponse',
    })
  },
}

const audit = { account: 'inventory', service: 'FinalizeAudit' } as const

const inTheirLanguage = (user: WrapperOptions['user']) =>
  input(user, { languageCode: differs({ soap: '101', gateway: user.language }) })

const counted = ({ itemNbr, upc, primeItemNbr, primeUpcNbr, displayQuantity }: AuditedItem) => ({
  item: {
    itemNbr,
    upc: parseInt(String(upc), 10),
    primeItemNbr,
    primeUpc: parseInt(String(primeUpcNbr), 10),
  },
  auditQty: displayQuantity,
})
