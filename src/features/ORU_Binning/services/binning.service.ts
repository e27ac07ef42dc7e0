import type { ItemForBin, ItemToBin } from '@/back-end/adapters/item-for-bin'
import { callStore, filled, input, type WrapperOptions } from '@/back-end/operation'
import { itemForBinOperations } from '@/back-end/operations/item-for-bin'
import type { ShownQuantity } from '@/core/formats/quantity'
import { BinningAdapter } from './adapters/binning-adapter.service'

interface BinOptions extends WrapperOptions {
  sgln: string
}

interface FinalizeBinOptions extends BinOptions {
  /** Several scanned items, each with its own quantity, or a single item whose quantity is in `binQty`. */
  itemList: readonly ItemForBin[] | readonly [ItemToBin]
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

/**
 * Puts items and pallets into backroom bins. On personal devices only `FinalizeBin` goes through the gateway; the
 * others call the store's server.
 */
export const BinningServices = {
  ...itemForBinOperations,

  /** No screen uses this operation. */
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

  /** If both indicators are "true", the sales floor has room for the item. */
  CheckBinItemCanBeStocked({
    user,
    binQty,
    item,
    sgln,
  }: BinOptions & { binQty?: ShownQuantity; item: ItemForBin }) {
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

  /** In a club a bin is a section. Its location number, its label or its zone, aisle and section identify it. */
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
  return (itemList as readonly ItemForBin[]).map(({ item, binDefaultQty, forcedIntoBinInd }) => ({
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
