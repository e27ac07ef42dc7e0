import type { CallTimes } from '../transport/call'
import { list } from './base'
import { readProductLocations, type SentLocations } from './product-locations'
import { readProductOffering } from './product-offering'
import { readProductsInLocation, type SentProduct } from './products-in-location'

/** The result of evaluating a named rule for one item. */
export interface OruRuleResult {
  /** "true" if the rule holds. */
  evaluationResult: string
  /** What the rule recommends, such as "PICK". May be empty. */
  message: string
  item?: { itemNbr: string; upcNbr: string }
  itemDescription?: string
}

/** One item of a cross-reference chain. All items of a chain stand for the same product. */
export interface ItemXRefEntry {
  upc: string
  itemNbr: string
  isPrime: string
  description: string
}

interface ChainItem {
  number: string
  isPrime: string
  globalTradeItem: { gtin: string; description: string }
}

export const ItemLookupAdapterPublic = {
  adaptGetProductOffering: readProductOffering,

  adaptGetProductLocations: (
    { ProductLocations = {} }: { ProductLocations?: SentLocations },
    times: CallTimes,
  ) => readProductLocations(ProductLocations, times),

  adaptGetProductsInLocation: ({ Products }: { Products?: { Product?: SentProduct | SentProduct[] } }) =>
    readProductsInLocation(Products?.Product),

  adaptEvaluateOruRule: (reply: Partial<OruRuleResult>) =>
    ({
      ...reply,
      ...(reply.itemDescription && { itemDescription: reply.itemDescription.trim() }),
      message: reply.message?.trim() ?? '',
    }) as OruRuleResult,

  adaptGetItemXRefChain: (reply: { ItemXRefChain?: { Item?: ChainItem | ChainItem[] } }): ItemXRefEntry[] =>
    list<ChainItem>(reply.ItemXRefChain?.Item).map(({ number, isPrime, globalTradeItem }) => ({
      upc: globalTradeItem.gtin,
      itemNbr: number,
      isPrime,
      description: globalTradeItem.description,
    })),
}
