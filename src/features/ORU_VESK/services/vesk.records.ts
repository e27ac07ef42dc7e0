/**
 * Times are texts such as "2027-01-04T10:15:30+01:00". Prices are amounts such as 2.99, unless a comment says
 * hundredths.
 */

/** The parts of the company that a store belongs to. */
export interface StoreHierarchy {
  market: number
  region: number
  subRegion: number
  subDivision: string
  baseDivision: number
}

export interface ConfigSummaryRequest {
  configHierSelection: {
    countryCode: string
    itemNbr: number
    businessUnitNbr: number
    deptNbr: number
    marketNbr?: number
    regionNbr?: number
    subdivNbr?: string
    baseDivNbr?: number
  }
  timestamp: string
  /** The number of the next markdown of this item: 1 for the first. */
  iteration: number
}

/** The rules for marking an item down and for writing it off. */
export interface ItemConfigSummary {
  markdown: boolean
  priceOverride: boolean
  /** How far the associate may change the suggested price, in percent. */
  overrideVariance?: number
  /** For a larger quantity, the app asks the associate to confirm. */
  thresholdValue?: number
  managerPriceOverrideTiming?: boolean
  wasteDeadLineTiming?: boolean
  markDownAllowedAtThisTime?: boolean
  minimumSellPrice?: number
  /** Sold by weight. */
  variableWeight?: boolean
  replenishedByUnit?: boolean
  /** "EA" for eaches. */
  uom?: string
  damageEntryEnabled?: string
  splitPackEnabled?: string
  looseItemEnabled?: string
  /** "DAMAGE", "SPILTPACK" or "LOOSEITEM". */
  defaultMarkdownType?: string
  itemTypeClassification?: string
  /** How many days from now the item may still be sold. */
  systemExpiryDateDamageAndSplitPack?: number
}

/** A markdown label, as the label registry stores it. */
export interface BarcodeRegistryRecord {
  barcode: string
  /** How many markdowns the item has had, including the one of this label. */
  iteration: number
  /** Includes the check digit. */
  originalUPC?: string | number
  /** In hundredths, like `sellPrice`. */
  originalPrice: number
  sellPrice: number
  totalQuantity: number
  createTimestamp: string
  expirationDate: string
  /** The type of the markdown, such as damaged or split pack. */
  reasonCode: number
  damageCode?: number
  damageSeverityCode?: number
  originCountry?: string
  sellablePackQuantity?: number
  fullPackQuantity?: number
}

/** Why an item is marked down. Each type of markdown has its own fields. */
export type DamageEntry =
  | { level: number; reason: number; markdownType: 0 }
  | { newPackQty: number; originalPackQty: number; markdownType: 2 }
  | { countryOfOrigin?: string; countryOfOriginCode?: string; markdownType: 1 }

export interface SuggestPriceRequest {
  itemNumber: number
  deptNumber: number
  businessUnit: number
  countryCode: string
  originalPrice: number
  quantity: number
  iteration: number
  timestamp: string
  expiresDays: number
  damageEntry?: DamageEntry
  prevMarkdownData?: { prevMDPercentage: number; prevMDQty: number; prevMDTimestamp: string }
}

export interface SuggestedPrice {
  /** 200 when a price was found. */
  statusCode: number
  /** 0 for an item that cannot be marked down. */
  price: number
  percentage: number
  reduction: string
}

/** The fields that markdowns, corrections and waste entries share. */
interface ItemEntry {
  createTimestamp: string
  store: number
  country: string
  createdBy: string
  /** The barcode of the markdown label, or null if the associate scanned the item's own barcode. */
  barcode: string | null
  originalItemNumber: number
  originalUPC: number
  eventCode: number
  expirationDate: string
  originalPrice: number
  sellPrice: number
  department: number
  itemDesc?: string
  itemQty: number
  /** The weight of an item that is sold by weight. Its `totalQuantity` is 1. */
  variableQty?: number
  totalQuantity: number
}

export interface WasteEntryRequest extends ItemEntry {
  damageCode: number | null
}

export interface MarkdownCorrectionRequest extends ItemEntry {
  iteration: number
  printerName: ''
  priceEmbeddedBarcode: boolean
  pricePerLb: number
}

export interface MarkdownOrchestrationRequest extends ItemEntry {
  languageCode: string
  iteration: number
  printerName: string
  priceEmbeddedBarcode: boolean
  percentage: number
  uom?: string
  pricingModel: string
  pricePerLb: number | null
  damageEntry?: DamageEntry
  overridePrice?: number
  wasPrice?: number
}

/**
 * 200: recorded and printed. 300: recorded, but not printed. 400: not recorded, unless `isUnclear`: then the reply
 * doesn't tell. The barcode is empty if the reply names none.
 */
export type OrchestrationResult =
  | { statusCode: 200; barcode: string; rawCPCL?: string }
  | { statusCode: 300; barcode: string; rawCPCL: string; errorDesc: string }
  | { statusCode: 400; isUnclear?: boolean }

/** The result of a correction or a waste entry. It was recorded if the status is 200. */
export interface EntryResult {
  status?: number
  errorCode?: number
}

export interface RemotePrintRequest {
  /** A host name. */
  printerName: string
  printerPort: 6101
  quantity: number
  rawCPCL: string
  createdBy: string
  facility: 'DGTC'
  country: string
}

/** The form as the associate filled it in. */
export interface MarkdownToZeroRequest {
  reason: number
  department: string
  quantity: number
  itemDesc: string
  price: string
}

export interface CountryListEntry {
  name: string
  alpha2Code: string
  alpha3Code: string
}
