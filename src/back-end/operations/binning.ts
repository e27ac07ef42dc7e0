/*
 * Finds bins and takes items or pallets out of them, with separate operations for clubs, whose
 * bins are sections. The searches share `binSearch` and leave the shaping of the reply to
 * `BinningAdapterPublic`. The removals need the `sgln` of a bin, which a search returns, and have
 * no reply content for the caller to read.
 */
import { BinningAdapterPublic } from '../adapters/binning'
import { callStore, differs, filled, input, type ForChange, type WrapperOptions } from '../operation'

/** Selects a bin by the barcode on its label, or all bins of an aisle, a rack or a slot. */
interface BinOptions extends WrapperOptions {
  sgln?: string
  binBarcode?: string
  aisle?: string
  rack?: string
  slot?: string
}

interface TallisBinOptions extends WrapperOptions {
  sgln?: string
  alBarCode?: string
  zone?: string
  aisle?: string
  section?: string
}

interface ItemInBinOptions extends WrapperOptions {
  sgln: string
  /**
   * Both UPCs are sent as given, as text or number. `RecordAudit`, in contrast, turns them into
   * numbers first.
   */
  item: { itemNbr: string; upc: string | number; primeItemNbr: string; primeUpcNbr: string | number }
}

/** Operations on the bins of the backroom. */
export const BinningServicesPublic = {
  // Criteria without a value don't restrict the search: aisle "1" with an empty rack and slot
  // returns all bins of the aisle. The store's server is sent language 101, the gateway the user's
  // own.
  GetBinList({ user, sgln, binBarcode, aisle, rack, slot, forApp }: BinOptions & ForChange) {
    return callStore({
      ...binSearch,
      user,
      path: '/mobility/getBinList',
      gateway: '/getBinList',
      fields: {
        getBinListRequest: {
          input: input(user, { languageCode: differs({ soap: '101', gateway: user.language }) }),
          bin: filled({ SGLN: sgln, binBarCode: binBarcode, aisle, rack, slot }),
          allDept: 'true',
        },
      },
      reads: 'getBinListResponse',
      forApp,
      adapter: BinningAdapterPublic.adaptGetBinList,
    })
  },

  /** A club's bins are sections of its aisles. Personal devices call the store's server here, too. */
  GetBinListTallis({ user, sgln, alBarCode, zone, aisle, section }: TallisBinOptions) {
    // A label is searched without its leading zeros, so "000123" is sent as "123". Without a
    // label, the places are sent unchanged.
    const places = filled({ sgln, alBarCode, zone, aisle, section })
    return callStore({
      ...binSearch,
      user,
      path: '/mobility/getBinList_AL',
      fields: {
        getBinListRequest_AL: {
          input: input(user),
          alBin: alBarCode ? { ...places, alBarCode: alBarCode.replace(/^0+/, '') } : places,
          allDept: 'true',
        },
      },
      reads: 'getBinListResponse_AL',
      adapter: BinningAdapterPublic.adaptGetBinListTallis,
    })
  },

  // The request names no quantity: the item leaves the bin altogether. If the bin doesn't hold the
  // item, the call fails with code 404.
  RemoveItemFromBin({ user, sgln, item }: ItemInBinOptions) {
    const { itemNbr, upc, primeItemNbr, primeUpcNbr } = item
    return callStore({
      user,
      path: '/mobility/removeItemFromBin',
      account: 'inventory',
      service: 'RemoveItemFromBin',
      gateway: '/removeItemFromBin',
      qualified: ['removeItem'],
      fields: {
        removeItemFromBin: {
          input: input(user, { languageCode: user.language }),
          bin: { SGLN: sgln },
          removeItem: { itemNbr, upc, primeItem: primeItemNbr, primeUpc: primeUpcNbr },
        },
      },
      changes: true,
    })
  },

  /** For clubs only. */
  RemovePalletFromBin({
    user,
    sgln,
    palletIDList,
  }: WrapperOptions & { sgln: string; palletIDList: readonly { palletID: string }[] }) {
    // Uses the same service as `RemoveItemFromBin`, but names the bin in `alBin` with a lower-case
    // `sgln`. The ids are collected under one key, so pallets "7" and "8" become `{ palletID:
    // ['7', '8'] }`.
    return callStore({
      user,
      path: '/mobility/removePalletFromBin',
      account: 'inventory',
      service: 'RemoveItemFromBin',
      qualified: ['palletIDList'],
      fields: {
        removePalletFromBin: {
          input: input(user, { languageCode: user.language }),
          alBin: { sgln },
          palletIDList: { palletID: palletIDList.map(({ palletID }) => palletID) },
        },
      },
      changes: true,
    })
  },
}

/**
 * Declared after the object that spreads it. This works because the spread happens inside the
 * methods, which run once the module has loaded. Using it directly in the object literal would
 * throw.
 */
const binSearch = { account: 'inventory', service: 'GetBinList' } as const
