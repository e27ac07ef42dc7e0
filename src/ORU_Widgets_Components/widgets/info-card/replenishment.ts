/** Whether an item can be ordered by hand, and what the associate is told about it. */
export interface ReplenishmentContext {
  isOrderable: boolean
  /** Empty when it can be ordered. */
  reasonForNonOrderable?: string
  nextReviewDate?: string
  /** "-1" while the order plan has not answered. */
  nextDeliveryDate?: string
  allowOverride?: string
  isUserAuthorized?: string
}

/** Whether the supply of an item is out, and until when. */
export interface ReplenishmentOutDetails {
  isOut?: 'true' | 'false'
  outType?: 'dcOut'
  outsDesc?: string
  getWellDate?: string | null
  replenishmentMemo?: string
}
