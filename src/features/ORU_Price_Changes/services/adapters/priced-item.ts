import type { ProductOffering } from '@/back-end/adapters/product-offering'

/** An item whose price changes. */
export interface PricedItem {
  itemNumber: string
  itemNbr: string
  upc: string
  description: string
  acctDeptNbr?: string
  size: string
  color: string
  /** The price that customers pay. */
  retail?: string
}

export const readPricedItem = ({
  item,
  globalTradeItem,
  accountingDepartment,
  itemInfo,
  price,
}: ProductOffering): PricedItem => ({
  itemNumber: item.number,
  itemNbr: item.number,
  upc: globalTradeItem.gtin,
  description: globalTradeItem.description ?? '',
  acctDeptNbr: accountingDepartment?.number,
  ...itemInfo,
  retail: price?.amount.value,
})

/**
 * Reads an item with its UPC without leading zeros. The item card and requests about the store's own prices use that
 * form.
 */
export function readShownItem(offering: ProductOffering): PricedItem {
  const item = readPricedItem(offering)
  return { ...item, upc: String(Number(item.upc)) }
}
