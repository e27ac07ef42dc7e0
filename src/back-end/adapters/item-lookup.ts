import type { CallTimes } from '../transport/call'
import { list } from './base'
import { readProductLocations, type SentLocations } from './product-locations'
import { readProductOffering } from './product-offering'
import { readProductsInLocation, type SentProduct } from './products-in-location'

/** The verdict of a named rule on one item. */
export interface OruRuleResult {
  /** "true" when the rule holds. */
  evaluationResult: string
  /** The rule's answer word, such as "PICK", or nothing. */
  message: string
  item?: { itemNbr: string; upcNbr: string }
  itemDescription?: string
}

/** One of the items that stand for the same product. */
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
