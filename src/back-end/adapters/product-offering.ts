/*
 * Regroups one product of the reply into replenishment, indicators, margin and item information.
 * The inventory units are first folded into one record that has a default for each known state,
 * and both the replenishment figures and the pending flags are built from that record. Fields that
 * need no change travel through rest spreads, so a field that the reply adds to the product, its
 * item or its information reaches the result as well. Pending counts start from a negative
 * default, because 0 is a real count.
 */
import { utcTime } from '@/core/formats/dates'
import { quantityOf } from '@/core/formats/quantity'
import { text } from '@/core/text'
import type { CallTimes } from '../transport/call'
import { list } from './base'

/** What the chain knows about one item: its catalog entry and its stock. Flags are the texts "true" and "false". */
export interface ProductOffering extends CallTimes {
  /**
   * Without the fields that move to the replenishment and the indicators.
   */
  item: { number: string; primeItem?: string }
  globalTradeItem: { gtin: string; description?: string }
  accountingDepartment?: { number: string }
  price?: Amount
  replenishment: OfferingReplenishment
  indicators: OfferingIndicators
  margin: ItemMargin
  /**
   * An empty or missing value is replaced by the text for not applicable.
   */
  itemInfo: { size: string; color: string }
}

interface Amount {
  amount: { value: string }
}

export interface OfferingReplenishment {
  /**
   * Without its prefix: 'Optn: EOS' reads 'EOS'. Empty if none was sent.
   */
  replenishmentCarryOption: string
  onOrderQty: number
  inWhseQty: number
  inTransitQty: number
  /** Negative if no count waits for approval. The same holds for the backroom's count. */
  pendingSalesFloorCountQty: number
  pendingBackroomCountQty: number
  /** Such as "2027/01/05". May be empty. */
  arrDate: string
  orsDate: string
  casePackQty: number
  shelfCap: number
  onHandQty: number
  backroomQty: number
  fractionalOnHandQty: number
  replenishmentCarryStatus: string
}

export interface OfferingIndicators {
  isOnFeature?: string
  isRecalled?: string
  hasEASTag?: string
  isHazmat?: string
  isNonSellable?: string
  isOnClearance?: string
  /**
   * The boolean false if the item isn't on clearance or no flag was sent, otherwise the sent text.
   * The text 'false' is truthy, so compare with 'true'.
   */
  isClearanceHOInitiated: string | false
  /** From 1 to 4, or "final". */
  clearanceLevel: string | number
  isOnPromotion?: string
  isOnRollback?: string
  isVariableWeight?: string
  isWicEligible?: string
  lastPOSDate?: string
  isInCrossReferenceChain?: string
  fractionalOnHandInd?: string
  pendingPickQty: number
  /**
   * 'true' for quantities above 0, whereas the flags of the two counts are 'true' from 0 on.
   */
  isPendingPick: string
  pendingSalesFloorCountQty: number
  isPendingSFCount: string
  pendingBackroomCountQty: number
  isPendingBRCount: string
}

export interface ItemMargin {
  /** In percent. */
  margin?: Amount
  /** The profit on one unit. */
  markup?: Amount
  wasPrice?: Amount
  unitOfMeasure: string
  /**
   * The inner amount of the sent price, not the whole Amount.
   */
  basePrice: Amount['amount'] | ''
}

/** The product as the reply holds it. A single inventory unit comes without a list. */
interface Product {
  item: ProductOffering['item'] & {
    replenishmentCarryOption?: string
    replenishmentCarryStatus?: { description?: string }
    isInCrossReferenceChain?: string
  }
  globalTradeItem: ProductOffering['globalTradeItem']
  accountingDepartment?: ProductOffering['accountingDepartment']
  price?: Amount
  margin?: Amount
  markup?: Amount
  wasPrice?: Amount
  isOnFeature?: string
  isRecalled?: string
  quantityOnHand?: {
    totalQuantity?: { uom?: string }
    inventoryUnits?: InventoryUnit | InventoryUnit[]
  }
  productInformation: {
    size?: string
    color?: string
    basePrice?: Amount
    arrivalDate?: string
    orderDate?: string
    clearance?: {
      isOnClearance?: string
      isHomeOfficeInitiated?: string
      clearanceLevel?: string | { text: string }
    }
    hasEASTag?: string
    isHazmat?: string
    isNonSellable?: string
    isOnPromotion?: string
    isOnRollback?: string
    isVariableWeight?: string
    isWicEligible?: string
    lastPOSDate?: string
    fractionalOnHandInd?: string
  }
}

interface InventoryUnit {
  state?: { state?: string }
  quantity?: { amount?: string }
}

export function readProductOffering(product: Product, times: CallTimes): ProductOffering {
  // An empty element means that there are no quantities. If the element is missing, the quantities are unknown.
  if (!('quantityOnHand' in product)) throw new Error('the product lacks its quantities')
  // Apart from the item, what isn't taken out here stays in kept and reaches the top level of the
  // result unchanged.
  const {
    margin,
    markup,
    wasPrice,
    isOnFeature,
    isRecalled,
    quantityOnHand = {},
    productInformation,
    ...kept
  } = product
  const { replenishmentCarryOption, replenishmentCarryStatus, isInCrossReferenceChain, ...item } =
    product.item
  // The pick quantity is taken out because it goes to the indicators alone, and the shelf capacity
  // because it gets another name. The two pending counts stay in quantities, so they appear in
  // both groups.
  const { shelfCapacityQty, pendingPickQty, ...quantities } = readQuantities(quantityOnHand.inventoryUnits)
  const { pendingSalesFloorCountQty, pendingBackroomCountQty } = quantities
  const { size, color, basePrice, arrivalDate, orderDate, clearance = {}, ...indicators } = productInformation
  // Gates the clearance fields: if this is false, a sent level of '3' still gives 1.
  const isOnClearance = clearance.isOnClearance === 'true'

  return {
    ...kept,
    item,
    replenishment: {
      replenishmentCarryOption: (replenishmentCarryOption ?? '').replace(/Optn:\s*/, ''),
      ...quantities,
      arrDate: day(arrivalDate),
      orsDate: day(orderDate),
      shelfCap: shelfCapacityQty,
      replenishmentCarryStatus: (replenishmentCarryStatus?.description ?? '').replace('Stat:', ''),
    },
    indicators: {
      isOnFeature,
      isRecalled,
      ...indicators,
      isOnClearance: clearance.isOnClearance,
      isClearanceHOInitiated: (isOnClearance && clearance.isHomeOfficeInitiated) || false,
      clearanceLevel: (isOnClearance && leaf(clearance.clearanceLevel)) || 1,
      isInCrossReferenceChain,
      pendingPickQty,
      isPendingPick: String(pendingPickQty > 0),
      pendingSalesFloorCountQty,
      isPendingSFCount: String(pendingSalesFloorCountQty >= 0),
      pendingBackroomCountQty,
      isPendingBRCount: String(pendingBackroomCountQty >= 0),
    },
    margin: {
      margin,
      markup,
      wasPrice,
      unitOfMeasure: quantityOnHand.totalQuantity?.uom ?? '',
      basePrice: basePrice?.amount ?? '',
    },
    itemInfo: { size: size || text('notApplicable'), color: color || text('notApplicable') },
    ...times,
  }
}

/** Stands for the pending quantity if no count waits for a manager. */
export const NONE_PENDING = -999

function readQuantities(units: InventoryUnit | InventoryUnit[] | undefined) {
  const quantities = {
    onOrderQty: 0,
    inWhseQty: 0,
    inTransitQty: 0,
    pendingSalesFloorCountQty: NONE_PENDING,
    pendingBackroomCountQty: NONE_PENDING,
    pendingPickQty: 0,
    casePackQty: 0,
    shelfCapacityQty: 0,
    onHandQty: 0,
    backroomQty: 0,
    fractionalOnHandQty: 0,
  }
  // A later unit of the same state overwrites the earlier one: 4, then 6, gives 6 and not 10.
  for (const { state, quantity } of list<InventoryUnit>(units)) {
    const name = state?.state as keyof typeof quantities
    // The cast above checks nothing at run time, so states without a key in the record are dropped
    // here. An amount that can't be read keeps the value so far.
    if (name in quantities) quantities[name] = quantityOf(quantity?.amount) ?? quantities[name]
  }
  return quantities
}

/**
 * Formatting in UTC keeps 23:30 UTC on its own day, whatever the server's time zone.
 */
const day = (moment?: string) => (moment ? utcTime(moment).format('YYYY/MM/DD') : '')

/**
 * Undefined passes through, so that the caller falls back to level 1.
 */
const leaf = (value?: string | { text: string }) => (typeof value === 'object' ? value.text : value)
