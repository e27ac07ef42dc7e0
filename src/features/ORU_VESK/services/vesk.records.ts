/** Times are texts such as "2027-01-04T10:15:30+01:00". Prices are amounts, unless they are in hundredths. */

/** Where the store stands in the company. */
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
  /** Of the markdown that would come next. */
  iteration: number
}

/** How an item may be marked down, and what it is to whoever writes it off. */
export interface ItemConfigSummary {
  markdown: boolean
  priceOverride: boolean
  /** How far a price may be changed, in percent. */
  overrideVariance?: number
  /** A quantity above it needs a second look. */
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
  /** In days. */
  systemExpiryDateDamageAndSplitPack?: number
}

/** What the registry knows of a markdown label. */
export interface BarcodeRegistryRecord {
  barcode: string
  /** How often the item has been marked down by a label. */
  iteration: number
  /** With its check digit. */
  originalUPC?: string | number
  /** In hundredths, as the price on the label. */
  originalPrice: number
  sellPrice: number
  totalQuantity: number
  createTimestamp: string
  expirationDate: string
  /** The type of the markdown. */
  reasonCode: number
  damageCode?: number
  damageSeverityCode?: number
  originCountry?: string
  sellablePackQuantity?: number
  fullPackQuantity?: number
}

/** Why an item is marked down: the fields of its type. */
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

/** What is recorded of an item, however it loses its value. */
interface ItemEntry {
  createTimestamp: string
  store: number
  country: string
  createdBy: string
  /** Of the markdown label that was scanned. */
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
  /** Of an item that is sold by weight, whose total is 1. */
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

/** Done and printed, done but not printed, or not done. */
export type OrchestrationResult =
  | { statusCode: 200; barcode: string; rawCPCL: string }
  | { statusCode: 300; barcode: string; rawCPCL: string; errorDesc: string }
  | { statusCode: 400 }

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

/** As the associate typed it. */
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
