import { daysFromNow, withCheckDigit, type Item } from './item.ts'

/** A markdown label as the registry keeps it. Prices are in hundredths. */
export interface MarkdownLabel {
  barcode: string
  iteration: number
  /** With its check digit. */
  originalUPC: string
  originalPrice: number
  sellPrice: number
  totalQuantity: number
  createTimestamp: string
  /** 30 days after the sell-by date. */
  expirationDate: string
  /** 0 damaged, 1 loose items, 2 split pack. */
  reasonCode: number
  damageCode?: number
  damageSeverityCode?: number
  originCountry?: string
  sellablePackQuantity?: number
  fullPackQuantity?: number
}

/** How the company lets an item be marked down. Each item may have its own. */
export interface MarkdownRules {
  markdownAllowed: 'Yes' | 'No'
  priceOverride: 'Yes' | 'No'
  overrideVariance: number
  largeQuantity: number
  checkMgrPriceOverrideTiming: boolean
  checkWasteDeadLineTiming: boolean
  markDownAllowedAtThisTime: boolean
  minimumSellPrice?: number
  variableWeight: boolean
  replenishedByUnit: boolean
  uom: string
  damageEntryEnabled: 'Yes' | 'No'
  splitPackEnabled: 'Yes' | 'No'
  looseItemEnabled: 'Yes' | 'No'
  defaultMarkdownType: string
  itemTypeClassification: string
  systemExpiryDateDamageAndSplitPack: number
}

export const newMarkdownLabels = ([item]: Item[]): MarkdownLabel[] => [
  {
    barcode: '4990000123',
    iteration: 1,
    originalUPC: withCheckDigit(item!.upc),
    originalPrice: 299,
    sellPrice: 199,
    totalQuantity: 3,
    createTimestamp: daysAgo(1),
    expirationDate: daysAgo(-32),
    reasonCode: 0,
    damageCode: 0,
    damageSeverityCode: 1,
  },
]

export const markdownRules = (item: Item): MarkdownRules => ({
  markdownAllowed: 'Yes',
  priceOverride: 'No',
  overrideVariance: 10,
  largeQuantity: 24,
  checkMgrPriceOverrideTiming: true,
  checkWasteDeadLineTiming: true,
  markDownAllowedAtThisTime: true,
  variableWeight: item.isVariableWeight,
  replenishedByUnit: false,
  uom: item.uom,
  damageEntryEnabled: 'Yes',
  splitPackEnabled: 'Yes',
  looseItemEnabled: 'Yes',
  defaultMarkdownType: 'DAMAGE',
  itemTypeClassification: classOf(item),
  systemExpiryDateDamageAndSplitPack: 5,
  ...item.markdown,
})

function classOf({ acctDeptNbr }: Item) {
  if (acctDeptNbr === '75') return 'Clothing'
  return ['1', '3', '4', '8'].includes(acctDeptNbr) ? 'Fresh' : 'Non-Fresh'
}

/** The services leave the fractions of a second out. */
export const daysAgo = (days: number) => daysFromNow(-days).replace(/\.\d+/, '')
