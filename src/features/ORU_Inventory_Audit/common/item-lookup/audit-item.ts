import type { AuditFloorLocation } from '../../services/adapters/annualAudit-adapter.service'

/** An item of the annual inventory. UPCs are whole numbers without their check digit. */
export interface AuditItemRecord extends ItemDescription {
  /** The one under which all UPCs of its chain are counted. */
  upc: number
  /** "Y": it came with its task. "N": the associate added it. */
  autoAdded?: 'Y' | 'N'
  hasXref: boolean
  /** Its chain is one of packs of different sizes. */
  isType5: boolean
  /** How many eaches one scan counts of the UPC that was looked up. Not known where its chain cannot be had. */
  casePackMulti?: number
  locations?: AuditFloorLocation[]
}

/** What a service says of a UPC. */
export interface ItemDescription {
  /** The UPC that was looked up, under which its count is handed in. */
  scannedUpc?: number
  desc?: string
  /** With its cents; empty where it is not known. */
  price?: string
  itemNbr?: number | string
  /** How many a case holds; 0 until that is known. */
  caseQty?: number
  upcDeptNbr?: number
  /** Counted by scanning alone. */
  isAQ1?: boolean
  /** Nobody knows the item. */
  type?: 'Mismatch'
}
