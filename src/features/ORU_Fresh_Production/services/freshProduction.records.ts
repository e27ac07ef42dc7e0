/** A part of a fresh department, such as its ovens, and the items made there. */
export interface FreshProductArea {
  productAreaId: number | string
  productAreaName: string
  sellUpcList: FreshSellItem[]
  /** Whether the associate's filter shows this area. */
  visible?: boolean
}

export const itemsOf = (areas: readonly FreshProductArea[]) => areas.flatMap(({ sellUpcList }) => sellUpcList)

export interface FreshSellItem {
  fpsSellProductDesc: string
  upcNbr: number | string
  requireLabelPrintFlg: number
  /** Today's shifts, in the order of the service's reply. */
  shiftList: FreshShift[]
  /** One of the shifts in `shiftList`. */
  currentShift?: FreshShift
}

/** An item as the list of a department hands it to the next screen. */
export type ChosenItem = FreshSellItem & { category: string }

export interface FreshShift {
  shiftId: number | string
  shiftDesc: string
  /** Times of day, such as "05:00:00". */
  shiftStartTime?: string | null
  shiftEndTime?: string | null
  todayPlannedQty?: number | null
  todayActualProductionQty: number
}

/** A product that the bakery takes out of its packs. */
export interface BreakoutPlanItem {
  breakoutProductId: number | string
  breakoutProductDesc: string
  todayBreakoutForecastedQty: number
  todayBreakoutActualQty: number
}

export interface ProductionOrderResult {
  /** The number that identifies the labels on the scales. */
  requestPluNbr?: number | null
  /** 1 if the associate must print labels. */
  labelsPrintedFlg: number
  orderQty: number
}
