/** Whether an item can be ordered by hand, and what the associate is told about it. */
export interface ReplenishmentContext {
  isOrderable: boolean
  reasonForNonOrderable?: string
  nextReviewDate?: string
  /** When an order of today would arrive. Nothing while that is not known. */
  nextDeliveryDate?: string
}

/** Whether the supply of an item is out, and until when. */
export interface ReplenishmentOutDetails {
  isOut: boolean
  outsDesc?: string
  getWellDate?: string
  replenishmentMemo?: string
}
