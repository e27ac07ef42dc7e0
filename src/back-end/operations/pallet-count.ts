import type { ShownQuantity } from '@/core/formats/quantity'
import { SECOND_VERSION, SERVICES, type Id } from '../aisle-operation'
import { callStore, datatypes, differs, input, type WrapperOptions } from '../operation'
import type { BeginAuditReply } from './audit'

interface ValidOptions extends WrapperOptions {
  palletId: Id
  /**
   * The location number of the place where the pallet is counted. `deptNbrs` are the departments or categories there.
   */
  locationId?: string
  deptNbrs?: Id | readonly Id[]
}

/** The pallet and the start time identify the audit. */
interface OpenAuditOptions extends WrapperOptions {
  pallet: Id
  auditStartTime: string
}

interface FinalizeOptions extends OpenAuditOptions {
  palletExpDate?: Date | null
  items: readonly PalletAuditItem[]
}

/** A counted item of a pallet. */
export interface PalletAuditItem {
  itemNbr: string
  upc: number
  displayQuantity?: ShownQuantity
}

interface CreateOptions extends WrapperOptions {
  items: readonly { UPC: Id; quantity: ShownQuantity }[]
  expDate?: Date | null
}

/** Operations that count pallets and create new ones. */
export const PalletCountServicesPublic = {
  /** Checks whether the pallet can be counted here. Fails with code 404 if it doesn't exist. */
  ALValidPalToBeAudited({ user, palletId, locationId, deptNbrs }: ValidOptions) {
    const { userId, languageCode, ...store } = input(user, { deviceId: 'smart' })
    return callStore({
      user,
      path: '/backroom/ALValidPalToBeAudited',
      account: 'backroom',
      gateway: '/ALValidPalToBeAudited',
      namespace: datatypes('ALValidPalToBeAudited'),
      action: datatypes('ALValidPalToBeAudited'),
      fields: {
        ALValidPalToBeAudited: {
          input: differs({
            // The server expects the namespace on these two fields only.
            soap: { 'ns:userId': userId, 'ns:languageCode': languageCode, ...store },
            gateway: { userId, languageCode, ...store },
          }),
          palletId,
          locationId: differs({ soap: locationId ?? '', gateway: locationId }),
          deptNbr: differs({ soap: [deptNbrs ?? ''].flat().join(), gateway: deptNbrs }),
        },
      },
      reads: true,
      forApp: true,
    })
  },

  /** Fails with code 400 or 402 if a colleague is counting the pallet. */
  beginPalletAudit: ({ user, palletID }: WrapperOptions & { palletID: Id }) =>
    callStore<BeginAuditReply>({
      ...audit,
      user,
      path: '/mobility/beginPalletAudit',
      gateway: '/beginPalletAudit',
      fields: {
        beginPalletAudit: {
          input: input(user),
          palletID,
          mobileFlag: 'true',
          deviceId: user.deviceId,
          processId: '10203040506',
        },
      },
      changes: 'beginAuditResponse',
    }),

  /** Replaces the content of the pallet with the counted items. */
  finalizePalletAudit: ({ user, pallet, auditStartTime, palletExpDate, items }: FinalizeOptions) =>
    callStore({
      ...audit,
      user,
      path: '/mobility/finalizePalletAudit',
      action: datatypes('FinalizeAudit'),
      gateway: '/finalizePalletAudit',
      qualified: ['itemsInBin', 'item'],
      fields: {
        finalizePalletAudit: {
          input: input(user, { deviceId: differs({ gateway: 'MC-40' }) }),
          auditStartTime,
          palletID: pallet,
          palletExpDate: palletExpDate && sentDate(palletExpDate),
          itemsInBin: items.map(({ itemNbr, upc, displayQuantity }) => ({
            item: { itemNbr, upc, primeItemNbr: itemNbr, primeUpc: upc },
            auditQty: displayQuantity,
          })),
        },
      },
      changes: true,
    }),

  cancelPalletAudit: ({ user, pallet, auditStartTime }: OpenAuditOptions) =>
    callStore({
      ...audit,
      user,
      path: '/mobility/cancelPalletAudit',
      gateway: '/cancelPalletAudit',
      fields: { cancelPalletAudit: { input: input(user), palletID: pallet, auditStartTime } },
      changes: true,
    }),

  /** Resolves to the number of the new pallet. */
  ALCreateAssignPallets: ({ user, items, expDate }: CreateOptions) =>
    callStore<number>({
      user,
      path: '/backroom/ALCreateAssignPallets',
      account: 'backroom',
      gateway: '/ALCreateAssignPallets',
      namespace: SERVICES,
      action: `${SERVICES}/ALCreateAssignPallets/1.0/`,
      prefix: 'als',
      qualified: 'all',
      headers: SECOND_VERSION,
      fields: {
        ALCreateAssignPallets: {
          numberOfPallets: 1,
          palletExpDate: expDate?.toISOString(),
          UPCs: { UPC: items.map(({ UPC, quantity }) => ({ UPC, quantity })) },
          UserInfo: { ProgramID: 'sfl', UserID: user.userid, MenuID: '20' },
        },
      },
      changes: 'ALCreateAssignPalletsResponse',
      adapter({ Pallets }) {
        const palletId = parseInt(Pallets.Pallet.PalletID, 10)
        if (!palletId) throw new Error('the reply lacks the number of the pallet')
        return palletId
      },
    }),
}

const audit = { account: 'inventory', service: 'FinalizeAudit' } as const

/** The date 0 (1970-01-01 in UTC) means "no date". The server only accepts it in the head office's time zone. */
const sentDate = (date: Date) => (date.getTime() ? date.toISOString() : '1969-12-31T18:00:00.000Z')
