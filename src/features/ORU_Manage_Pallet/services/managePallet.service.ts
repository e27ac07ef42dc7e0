/*
 * Turns each change to a pallet into one request and returns what `askAisles` gives back, without
 * keeping any state. Assigning and updating share `withQuantities` and differ in the relationship
 * status they pass, while `userInfo` spells the user's fields as the SOAP service or the gateway
 * expects them.
 */
import { askAisles, SERVICES, type Id } from '@/back-end/aisle-operation'
import { differs, type FieldValue, type WrapperOptions } from '@/back-end/operation'
import type { ShownQuantity } from '@/core/formats/quantity'

interface RemoveOptions extends WrapperOptions {
  palletID?: Id
  /** Whether the pallet no longer has an expiration date. */
  isExpiredItem?: boolean
  UPCList: readonly { UPC: Id }[]
}

interface QuantityOptions extends WrapperOptions {
  palletID?: Id
  /**
   * Null and undefined both leave the date out of the request, so neither clears a saved date;
   * `ALRemoveUPCsFromPallet` does that with `isExpiredItem`.
   */
  palletExpDate?: Date | null
  UPCList: readonly { UPC: Id; quantity: ShownQuantity }[]
}

/** Operations that change the content of pallets. */
export const ManagePalletServices = {
  AlAssignUPCsToPallet: ({ user, ...pallet }: QuantityOptions) =>
    askAisles({
      user,
      action: SERVICES,
      changes: 'ALAssignUPCsToPallet',
      fields: {
        ...withQuantities(pallet, '3'),
        UserInfo: userInfo(user, differs({ soap: 'smart', gateway: 'MC40' })),
      },
    }),

  /** With an empty `UPCList`, this changes only the expiration date. */
  ALUpdatePalletUPCQuantities: ({ user, ...pallet }: QuantityOptions) =>
    askAisles({
      user,
      action: SERVICES,
      changes: 'ALUpdatePalletUPCQuantities',
      fields: { ...withQuantities(pallet, '1'), UserInfo: userInfo(user) },
    }),

  // Only the UPC of each entry is copied, so callers may pass entries with further properties
  // without sending those along.
  ALRemoveUPCsFromPallet: ({ user, palletID, isExpiredItem, UPCList }: RemoveOptions) =>
    askAisles({
      user,
      action: SERVICES,
      changes: 'ALRemoveUPCsFromPallet',
      fields: {
        palletID,
        isExpiredItem,
        UPCs: { UPC: UPCList.map(({ UPC }) => ({ UPC })) },
        UserInfo: userInfo(user),
      },
    }),

  /** Moves the items of the other pallets onto the first one. */
  ALCombinePallets: ({ user, sourcePallets }: WrapperOptions & { sourcePallets: readonly string[] }) => {
    // The order decides which pallet remains: ['123', '456', '789'] moves the items of 456 and 789
    // onto 123.
    const [targetPalletID, ...sourcePalletID] = sourcePallets
    return askAisles({
      user,
      action: SERVICES,
      changes: 'ALCombinePallets',
      fields: {
        sourcePalletIDList: { sourcePalletID },
        targetPalletID,
        UserInfo: { ProgramID: 'MC-40', UserID: user.userid, MenuID: '20' },
      },
    })
  },
}

/**
 * The date is sent in UTC: midnight on 29 February, six hours behind UTC, becomes
 * 2028-02-29T06:00:00.000Z. An invalid date throws here, before anything is sent.
 */
const withQuantities = (
  { palletID, palletExpDate, UPCList }: Omit<QuantityOptions, 'user'>,
  relationshipStatus: string,
) => ({
  palletID,
  palletExpDate: palletExpDate?.toISOString(),
  UPCs: {
    UPC: UPCList.map(({ UPC, quantity }) => ({
      UPC,
      quantity,
      locationType: '0',
      relationshipType: '3',
      relationshipStatus,
    })),
  },
})

/**
 * The `program` may itself differ between the two services, as it does when items are assigned.
 */
const userInfo = ({ userid }: WrapperOptions['user'], program: FieldValue = 'smart') =>
  differs({
    soap: { ProgramID: program, UserID: userid, MenuID: '20' },
    gateway: { programID: program, userID: userid, menuID: '20' },
  })
