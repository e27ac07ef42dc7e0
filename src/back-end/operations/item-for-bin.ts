import { adaptItemForBin } from '../adapters/item-for-bin'
import { callStore, input, type ForChange, type WrapperOptions } from '../operation'
import { StoreServicesPublic } from './store'

export const itemForBinOperations = {
  /** What is scanned into a bin. It does not wait for the name of its department. */
  GetItemInfoForBin({ user, upc, sgln, forApp }: WrapperOptions & ForChange & { upc: string; sgln: string }) {
    const departments = StoreServicesPublic.GetStoreDept({ user }).catch(() => ({}))
    return callStore({
      user,
      path: '/mobility/getItemInformationForBin',
      account: 'inventory',
      service: 'GetItemInformationForBin',
      fields: { getItemInformationForBin: { input: input(user), upc, bin: { SGLN: sgln } } },
      reads: 'getItemInformationForBinResponse',
      forApp,
      adapter: (reply) => adaptItemForBin(reply, departments),
    })
  },
}
