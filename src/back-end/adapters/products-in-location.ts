/*
 * Turns the nested reply about products into flat rows, one for each pairing of a product's
 * category with its position. The reply keeps categories and positions in two separate trees, so
 * each tree is flattened by itself before the two are crossed.
 */
import { list } from './base'

/** An item at its position in a modular. All fields are texts, and numbers have no leading zeros. */
export interface ProductInLocation {
  upc: string
  description: string
  item: string
  primeItem: string
  department: string
  category: string
  section: string
  /** The number of the position. */
  location: string
}

type OneOrMany<T> = T | T[]

export interface SentProduct {
  GlobalTradeItem: { gtin: string; description: string }
  Item?: { number: string }
  PrimeItem?: { number: string }
  ModularLocation?: {
    ModularDepartment?: OneOrMany<{ number: string; ModularCategory?: OneOrMany<{ number: string }> }>
    modularSection?: OneOrMany<{ id: string; modularPosition?: OneOrMany<{ sequenceNumber: string }> }>
  }
}

export const readProductsInLocation = (sent?: OneOrMany<SentProduct>): ProductInLocation[] =>
  list<SentProduct>(sent).flatMap(({ GlobalTradeItem, Item, PrimeItem, ModularLocation }) => {
    // A missing number becomes an empty text, so that these fields are never undefined in a row.
    const product = {
      upc: GlobalTradeItem.gtin,
      description: GlobalTradeItem.description,
      item: Item?.number ?? '',
      primeItem: PrimeItem?.number ?? '',
    }
    const categories = list(ModularLocation?.ModularDepartment).flatMap(({ number, ModularCategory }) =>
      list(ModularCategory).map((category) => ({ department: number, category: category.number })),
    )
    const positions = list(ModularLocation?.modularSection).flatMap(({ id, modularPosition }) =>
      list(modularPosition).map(({ sequenceNumber }) => ({ section: id, location: sequenceNumber })),
    )
    // Two categories and three positions give six rows. If either list is empty, the product gives
    // no row at all.
    return categories.flatMap((category) =>
      positions.map((position) => ({ ...product, ...category, ...position })),
    )
  })
