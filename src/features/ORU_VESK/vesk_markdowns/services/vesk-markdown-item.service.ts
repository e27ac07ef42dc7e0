import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { formatName } from '@/core/formats/helpers'
import type { BarcodeRegistryRecord, DamageEntry, ItemConfigSummary } from '../../services/vesk.records'
import { DAMAGED, LOOSE_ITEMS, SPLIT_PACK, type CountryOfOriginOption } from './vesk-data.service'
import type { PriceInBarcode } from './vesk-scanner-helper.service'

/** An item that is marked down, corrected or written off. The screens pass it on to each other. Prices may be NaN. */
export interface MarkdownItem {
  upc: number
  itemNbr: string
  description?: string
  acctDeptNbr?: string
  size: string
  color: string
  onHandQty: number
  /** The price in the barcode if there is one, otherwise the price in the catalogue. */
  retail: number
  pricePerLb: number
  wasPrice: number
  isPriceEmbedded: boolean
  /** Set if the associate scanned a markdown label, not the item's own barcode. */
  veskBarcodeData?: BarcodeRegistryRecord
  configDetails: ItemConfigSummary
}

interface Found {
  offering: ProductOffering
  priceInBarcode?: PriceInBarcode
  veskBarcodeData?: BarcodeRegistryRecord
  configDetails: ItemConfigSummary
}

/** What the associate marks down, and why. It has no new price yet. */
export interface PlannedMarkdown {
  item: MarkdownItem
  /** The weight, if the item is sold by weight. */
  quantity: number
  /** How many units are marked down one by one, including this one. Only for units with a price in their barcode. */
  units?: number
  /** How many days from now the item may still be sold. */
  expiryDays: number
  damageEntry?: DamageEntry
}

/** A markdown with its new price, ready to be recorded. */
export interface Markdown extends PlannedMarkdown {
  newMarkdownPrice: number
  markdownPercentage: number
  pricingModel: string
  /** The new price as the associate confirmed or changed it. */
  newOverridePrice?: number
}

export interface MarkdownOfUnits extends Markdown {
  units: number
  /** The barcodes of the labels that the units have so far. */
  labels: string[]
}

/** The fields of the markdown form that give the reason. */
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

  /** The price that the item has now. */
  getItemPrice: ({ veskBarcodeData: label, retail }: MarkdownItem) =>
    label ? label.sellPrice / 100 : retail,

  /** The price before the last markdown. */
  getPrevPrice: ({ veskBarcodeData: label, retail }: MarkdownItem) =>
    label ? label.originalPrice / 100 : retail,

  /** Whether units are marked down one by one because each has its own price in its barcode. */
  multipleScanPriceEmbedBarcode: ({ isPriceEmbedded, configDetails }: MarkdownItem, quantity = 0) =>
    isPriceEmbedded && !!configDetails.replenishedByUnit && configDetails.uom !== 'EA' && quantity > 1,

  /** Returns undefined for the type "Expires today", which has no details. */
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
