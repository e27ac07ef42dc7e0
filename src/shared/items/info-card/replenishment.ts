/** Whether an associate can order the item, and the reasons if not. */
export interface ReplenishmentContext {
  isOrderable: boolean
  reasonForNonOrderable?: string
  nextReviewDate?: string
  /** When an order of today would arrive. Undefined while that is not known. */
  nextDeliveryDate?: string
}

/** Whether the supply of the item is out, and until when. */
export interface ReplenishmentOutDetails {
  isOut: boolean
  outsDesc?: string
  getWellDate?: string
  replenishmentMemo?: string
}
