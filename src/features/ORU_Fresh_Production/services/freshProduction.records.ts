/** A part of a fresh department, such as its ovens, with what it makes. */
export interface FreshProductArea {
  productAreaId: number | string
  productAreaName: string
  sellUpcList: FreshSellItem[]
  /** Whether the associate wants to see it. */
  visible?: boolean
}

export const itemsOf = (areas: readonly FreshProductArea[]) => areas.flatMap(({ sellUpcList }) => sellUpcList)

export interface FreshSellItem {
  fpsSellProductDesc: string
  upcNbr: number | string
  requireLabelPrintFlg: number
  /** Today's shifts, in the service's order. */
  shiftList: FreshShift[]
  /** One of them. */
  currentShift?: FreshShift
}

/** As a screen gets it from the list of its department. */
export type ChosenItem = FreshSellItem & { category: string }

export interface FreshShift {
  shiftId: number | string
  shiftDesc: string
  /** Times of day. */
  shiftStartTime?: string | null
  shiftEndTime?: string | null
  todayPlannedQty?: number | null
  todayActualProductionQty: number
}

/** What the bakery takes out of its packs. */
export interface BreakoutPlanItem {
  breakoutProductId: number | string
  breakoutProductDesc: string
  todayBreakoutForecastedQty: number
  todayBreakoutActualQty: number
}

export interface ProductionOrderResult {
  /** The labels to print are those of this number. */
  requestPluNbr?: number | null
  /** 1 when the associate must print labels. */
  labelsPrintedFlg: number
  orderQty: number
}
