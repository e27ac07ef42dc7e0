import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { formatName } from '@/core/formats/helpers'
import type { BarcodeRegistryRecord, DamageEntry, ItemConfigSummary } from '../../services/vesk.records'
import { DAMAGED, LOOSE_ITEMS, SPLIT_PACK, type CountryOfOriginOption } from './vesk-data.service'
import type { PriceInBarcode } from './vesk-scanner-helper.service'

/** An item on its way to a markdown, a correction or the waste. The screens hand it on. Amounts may be no number. */
export interface MarkdownItem {
  upc: number
  itemNbr: string
  description?: string
  acctDeptNbr?: string
  size: string
  color: string
  onHandQty: number
  /** The price in its barcode, else that of the catalogue. */
  retail: number
  pricePerLb: number
  wasPrice: number
  isPriceEmbedded: boolean
  /** The markdown label that was scanned in place of the item's own barcode. */
  veskBarcodeData?: BarcodeRegistryRecord
  configDetails: ItemConfigSummary
}

interface Found {
  offering: ProductOffering
  priceInBarcode?: PriceInBarcode
  veskBarcodeData?: BarcodeRegistryRecord
  configDetails: ItemConfigSummary
}

/** What an associate marks down, and why. */
export interface PlannedMarkdown {
  item: MarkdownItem
  /** For an item that is sold by weight, its weight. */
  quantity: number
  /** This is the first of so many units that carry their own price, and get a label each. */
  units?: number
  /** Days until it has to be sold. */
  expiryDays: number
  damageEntry?: DamageEntry
}

/** With its new price it can be recorded, and its label printed. */
export interface Markdown extends PlannedMarkdown {
  newMarkdownPrice: number
  markdownPercentage: number
  pricingModel: string
  /** What the associate made of the new price. */
  newOverridePrice?: number
}

export interface MarkdownOfUnits extends Markdown {
  units: number
  /** The barcodes of the labels that they have by now. */
  labels: string[]
}

/** What the associate tells of a markdown. */
interface MarkdownReason {
  markdownType: number
  itemLevel?: number | string
  itemReason?: number | string
  newPackQty?: number | string
  originalPackQty?: number | string
  countrySelected?: CountryOfOriginOption
}

export const VeskMarkDownItem = {
  setItemDetails({ offering, priceInBarcode, veskBarcodeData, configDetails }: Found): MarkdownItem {
    const { item, globalTradeItem, accountingDepartment, price, margin, itemInfo, replenishment } = offering
    const pricePerLb = Number(price?.amount.value)
    return {
      upc: priceInBarcode?.primeUpcNbr ?? Number(globalTradeItem.gtin),
      itemNbr: item.number,
      description: globalTradeItem.description && formatName(globalTradeItem.description),
      acctDeptNbr: accountingDepartment?.number,
      size: itemInfo.size,
      color: itemInfo.color,
      onHandQty: replenishment.onHandQty,
      retail: priceInBarcode?.retail ?? pricePerLb,
      pricePerLb,
      wasPrice: Number(margin.wasPrice?.amount.value),
      isPriceEmbedded: !!priceInBarcode,
      veskBarcodeData,
      configDetails,
    }
  },

  /** What it costs now. */
  getItemPrice: ({ veskBarcodeData: label, retail }: MarkdownItem) =>
    label ? label.sellPrice / 100 : retail,

  /** What it cost before its last markdown. */
  getPrevPrice: ({ veskBarcodeData: label, retail }: MarkdownItem) =>
    label ? label.originalPrice / 100 : retail,

  /** Units that carry their own price get a label each. */
  multipleScanPriceEmbedBarcode: ({ isPriceEmbedded, configDetails }: MarkdownItem, quantity = 0) =>
    isPriceEmbedded && !!configDetails.replenishedByUnit && configDetails.uom !== 'EA' && quantity > 1,

  /** Nothing for what expires today. */
  setDamageEntryDetails({ markdownType, countrySelected, ...told }: MarkdownReason): DamageEntry | undefined {
    const whole = (value?: number | string) => parseInt(String(value), 10)
    switch (markdownType) {
      case DAMAGED:
        return { level: whole(told.itemLevel), reason: whole(told.itemReason), markdownType: DAMAGED }
      case LOOSE_ITEMS:
        return {
          countryOfOrigin: countrySelected?.countryName,
          countryOfOriginCode: countrySelected?.countryCode,
          markdownType: LOOSE_ITEMS,
        }
      case SPLIT_PACK:
        return {
          newPackQty: whole(told.newPackQty),
          originalPackQty: whole(told.originalPackQty),
          markdownType: SPLIT_PACK,
        }
    }
  },
}
