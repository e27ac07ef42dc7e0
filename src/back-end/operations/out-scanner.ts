import { OutScannerAdapterPublic } from '../adapters/out-scanner'
import { callStore, differs, input, type WrapperOptions } from '../operation'

export const OutScannerServicesPublic = {
  /**
   * Records that an item is missing on its shelf. `upc` is any scanned or typed value. `applicationName` is the name
   * of a rule, such as "SW_SCANOUTS", which tells where the item may be.
   */
  ItemNotOnShelf: ({
    user,
    upc,
    applicationName,
  }: WrapperOptions & { upc?: string; applicationName?: string }) =>
    callStore({
      user,
      path: '/mobility/createItemNOSRecord',
      account: 'inventory',
      service: 'itemNotOnShelf',
      action:
        '/StoreSystems/StoreServices/wsdl/itemNotOnShelf/1.0//soap11/itemNotOnShelf/createItemNOSRecord',
      gateway: '/createItemNOSRecord',
      fields: {
        createItemNOSRecord: {
          coreInput: input(user, { languageCode: user.language }),
          item: upc ? { upcNbr: upc } : differs({ soap: {} }),
          applicationName,
        },
      },
      changes: 'createItemNOSRecordResponse',
      adapter: OutScannerAdapterPublic.adaptItemNotOnShelf,
    }),
}
