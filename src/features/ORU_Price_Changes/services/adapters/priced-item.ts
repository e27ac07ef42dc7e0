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
  /** What the customer pays. */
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

/** As its card shows it, and as requests about the store's own prices name it: without the UPC's leading zeros. */
export function readShownItem(offering: ProductOffering): PricedItem {
  const item = readPricedItem(offering)
  return { ...item, upc: String(Number(item.upc)) }
}
