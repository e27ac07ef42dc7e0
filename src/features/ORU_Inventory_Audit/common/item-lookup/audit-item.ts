import type { AuditFloorLocation } from '../../services/adapters/annualAudit-adapter.service'

/** An item of the annual inventory. UPCs are whole numbers without their check digit. */
export interface AuditItemRecord extends ItemDescription {
  /** The UPC under which all UPCs of the chain are counted. */
  upc: number
  /** "Y": it came with its task. "N": the associate added it. */
  autoAdded?: 'Y' | 'N'
  hasXref: boolean
  /** The chain contains packs of different sizes. */
  isType5: boolean
  /** The number of eaches that one scan of the looked-up UPC adds. Missing if its chain can't be loaded. */
  casePackMulti?: number
  locations?: AuditFloorLocation[]
}

/** The details that a service returns for a UPC. */
export interface ItemDescription {
  /** The UPC that was looked up. */
  scannedUpc?: number
  desc?: string
  /** The price with two decimals, or an empty string if it is unknown. */
  price?: string
  itemNbr?: number | string
  /** The number of eaches in a case, or 0 until it is known. */
  caseQty?: number
  upcDeptNbr?: number
  /** The item is counted by scanning only. */
  isAQ1?: boolean
  /** Set if no service knows the item. */
  type?: 'Mismatch'
}
