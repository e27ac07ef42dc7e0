/*
 * Takes eaches out of a bin or puts them in, through callStore. Both operations name the bin by
 * its SGLN, send the item's numbers as numbersOf builds them, and are marked as changes. The
 * quantity is the number of eaches to move, not the bin's new total.
 */
import { callStore, input, type WrapperOptions } from '@/back-end/operation'

export interface ItemInBin {
  itemNbr: number | string
  upc?: number
  gtin?: number
}

interface BinOptions extends WrapperOptions {
  sgln: string
  item: ItemInBin
}

/**
 * Adds single eaches to a bin, or removes them. Even on personal devices, the store's own server does this. No screen
 * uses these operations yet.
 */
export const binOperations = {
  RemoveItemFromBin: ({ user, sgln, item, qty }: BinOptions & { qty: number }) =>
    callStore({
      user,
      path: '/mobility/removeItemFromBin',
      account: 'inventory',
      service: 'RemoveItemFromBin',
      qualified: ['removeItem'],
      fields: {
        removeItemFromBin: {
          input: input(user, { languageCode: user.language }),
          bin: { SGLN: sgln },
          removeItem: numbersOf(item, 'primeItem'),
        },
        Qty: qty,
      },
      changes: true,
    }),

  FinalizeBin: ({ user, sgln, item, binQty }: BinOptions & { binQty: number }) =>
    callStore({
      user,
      path: '/mobility/binItem',
      account: 'inventory',
      service: 'BinItem',
      qualified: ['itemsToBin', 'item'],
      fields: {
        binItem: {
          input: input(user),
          bin: { SGLN: sgln },
          itemsToBin: {
            item: numbersOf(item, 'primeItemNbr'),
            binningQty: binQty,
            forcedIntoBin: 'false',
          },
        },
      },
      changes: true,
    }),
}

/**
 * The fallback to the GTIN applies only if upc is undefined: { itemNbr: 5, gtin: 17 } gives 17 for
 * both upc and primeUpc. The caller names the field that repeats the item number, because the two
 * requests spell it differently.
 */
const numbersOf = ({ itemNbr, gtin, upc = gtin }: ItemInBin, primeItem: string) => ({
  itemNbr,
  upc,
  [primeItem]: itemNbr,
  primeUpc: upc,
})
