/*
 * Fetches the details of an item being scanned into a bin, while the store's department names load
 * alongside.
 */
import { adaptItemForBin } from '../adapters/item-for-bin'
import { callStore, input, type ForChange, type WrapperOptions } from '../operation'
import { StoreServicesPublic } from './store'

export const itemForBinOperations = {
  /** The item that is scanned into a bin. Its department name may arrive later. */
  GetItemInfoForBin({ user, upc, sgln, forApp }: WrapperOptions & ForChange & { upc: string; sgln: string }) {
    // Starts before the item call and isn't awaited, so the two overlap. A failure becomes an
    // empty object.
    const departments = StoreServicesPublic.GetStoreDept({ user }).catch(() => ({}))
    return callStore({
      user,
      path: '/mobility/getItemInformationForBin',
      account: 'inventory',
      service: 'GetItemInformationForBin',
      fields: { getItemInformationForBin: { input: input(user), upc, bin: { SGLN: sgln } } },
      reads: 'getItemInformationForBinResponse',
      forApp,
      // The adapter gets the promise itself.
      adapter: (reply) => adaptItemForBin(reply, departments),
    })
  },
}
