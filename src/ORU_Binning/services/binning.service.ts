import type { ShownQuantity } from '@/ORU_Mobile/core/quantity'
import { callStore, filled, input, type WrapperOptions } from '@/ORU_SOAPClient/operation'
import { StoreServicesPublic } from '@/ORU_SOAPClient/services/store.service.public'
import { BinningAdapter, type BinningItem } from './adapters/binning-adapter.service'

/** The numbers by which the back end knows an item. */
export interface ItemToBin {
  itemNbr: string
  upc: string | number
  primeItemNbr: string
  primeUpcNbr: string | number
}

interface BinOptions extends WrapperOptions {
  sgln: string
}

interface FinalizeBinOptions extends BinOptions {
  /** What was scanned, each with its own quantity; or a single item, whose quantity is told beside it. */
  itemList: readonly BinningItem[] | readonly [ItemToBin]
  binQty?: ShownQuantity
}

interface PalletOptions extends WrapperOptions {
  sgln?: string
  alBarCode?: string
  zone?: string
  aisle?: string
  section?: string
  palletIDList: readonly { palletID: string }[]
}

/** Puts items and pallets into backroom bins. Personal devices ask the store's server too, but for `FinalizeBin`. */
export const BinningServices = {
  GetAllItemsInBin({ user, sgln }: BinOptions) {
    return callStore({
      user,
      path: '/mobility/getAllItemsInBin',
      account: 'inventory',
      service: 'GetAllItemsInBin',
      fields: { getAllItemsInBin: { input: input(user), bin: { SGLN: sgln } } },
      reads: 'getAllItemsInBinResponse',
      adapter: BinningAdapter.adaptGetAllItemsInBin,
    })
  },

  /** The item does not wait for the name of its department. */
  GetItemInfoForBin({ user, upc, sgln }: BinOptions & { upc: string }) {
    const departments = StoreServicesPublic.GetStoreDept({ user }).catch(() => ({}))
    return callStore({
      user,
      path: '/mobility/getItemInformationForBin',
      account: 'inventory',
      service: 'GetItemInformationForBin',
      fields: { getItemInformationForBin: { input: input(user), upc, bin: { SGLN: sgln } } },
      reads: 'getItemInformationForBinResponse',
      adapter: (reply) => BinningAdapter.adaptGetItemInfoForBin(reply, departments),
    })
  },

  /** Both indicators read "true" for an item that the sales floor has room for. */
  CheckBinItemCanBeStocked({
    user,
    binQty,
    item,
    sgln,
  }: BinOptions & { binQty?: ShownQuantity; item: BinningItem }) {
    return callStore<{ displayMessageInd?: string; forcedIntoBinInd?: string }>({
      user,
      path: '/mobility/forcedIntoBin',
      account: 'inventory',
      service: 'ForcedIntoBin',
      qualified: ['item'],
      fields: {
        forcedIntoBin: {
          input: input(user),
          binQty,
          item: numbersOf(item.item),
          currentBin: { SGLN: sgln },
        },
      },
      reads: 'forcedIntoBinResponse',
    })
  },

  FinalizeBin({ user, sgln, itemList, binQty }: FinalizeBinOptions) {
    return callStore({
      ...binItem,
      user,
      path: '/mobility/binItem',
      gateway: '/binItem',
      qualified: ['itemsToBin', 'item'],
      fields: {
        binItem: { input: input(user), bin: { SGLN: sgln }, itemsToBin: itemsToBin(itemList, binQty) },
      },
      changes: 'binItemResponse',
      adapter: BinningAdapter.adaptFinalizeBin,
    })
  },

  /** A club's bin is a section: by its location number, its label, or its place. */
  FinalizeBinTALLIS({ user, sgln, alBarCode, zone, aisle, section, palletIDList }: PalletOptions) {
    const place = zone && aisle && section ? { zone, aisle, section } : {}
    return callStore({
      ...binItem,
      user,
      path: '/mobility/binPallet',
      qualified: ['palletIDList'],
      fields: {
        binPallet: {
          input: input(user),
          alBin: filled({ sgln, alBarCode, ...place }),
          palletIDList: { palletID: palletIDList.map(({ palletID }) => palletID) },
        },
      },
      changes: 'binPalletResponse',
      adapter: BinningAdapter.adaptFinalizeBinTALLIS,
    })
  },
}

const binItem = { account: 'inventory', service: 'BinItem' } as const

function itemsToBin(itemList: FinalizeBinOptions['itemList'], binQty: ShownQuantity | undefined) {
  const [first] = itemList
  if (first && !('item' in first))
    return { item: numbersOf(first), binningQty: binQty, forcedIntoBin: 'false' }
  return (itemList as readonly BinningItem[]).map(({ item, binDefaultQty, forcedIntoBinInd }) => ({
    item: numbersOf(item),
    binningQty: binDefaultQty,
    forcedIntoBin: forcedIntoBinInd,
  }))
}

const numbersOf = ({ itemNbr, upc, primeItemNbr, primeUpcNbr }: ItemToBin) => ({
  itemNbr,
  upc,
  primeItemNbr,
  primeUpc: primeUpcNbr,
})
