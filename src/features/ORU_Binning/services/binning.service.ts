import type { ItemForBin, ItemToBin } from '@/back-end/adapters/item-for-bin'
import { callStore, filled, input, type WrapperOptions } from '@/back-end/operation'
import { itemForBinOperations } from '@/back-end/operations/item-for-bin'
import type { ShownQuantity } from '@/core/formats/quantity'
import { BinningAdapter } from './adapters/binning-adapter.service'

interface BinOptions extends WrapperOptions {
  sgln: string
}

interface FinalizeBinOptions extends BinOptions {
  /** What was scanned, each with its own quantity; or a single item, whose quantity is told beside it. */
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

/** Puts items and pallets into backroom bins. Personal devices ask the store's server too, but for `FinalizeBin`. */
export const BinningServices = {
  ...itemForBinOperations,

  /** No screen uses it. */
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

  /** Both indicators read "true" for an item that the sales floor has room for. */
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
