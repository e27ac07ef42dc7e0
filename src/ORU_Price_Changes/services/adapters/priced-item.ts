/*
 * Flattens a product offering into the few fields that the price change screens and services pass
 * around.
 */
import type { ProductOffering } from '@/ORU_SOAPClient/adapters/product-offering'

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

/**
 * The item number fills both itemNumber and itemNbr. Order matters: a field in itemInfo would
 * replace one of the same name set above it, while retail comes last and cannot be replaced.
 */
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
