/** An area of a fresh department, as the production service tells of it. */
export interface FreshArea {
  department: string
  productAreaId: number
  productAreaName: string
  sellUpcList: FreshItem[]
}

interface FreshItem {
  fpsSellProductDesc: string
  upcNbr: string
  requireLabelPrintFlg: number
  shiftList: FreshShift[]
}

interface FreshShift {
  shiftId: number
  shiftDesc: string
  shiftStartTime: string | null
  shiftEndTime: string | null
  /**
   * Null where nothing is planned, which differs from a plan of 0. Sourdough Loaf has 12, 6 and
   * null, so its Late Shift has no plan.
   */
  todayPlannedQty: number | null
  todayActualProductionQty: number
}

export interface BreakoutProduct {
  breakoutProductId: number
  breakoutProductDesc: string
  todayBreakoutForecastedQty: number
  todayBreakoutActualQty: number
}

/**
 * Call this once the module has loaded, because area and item are constants defined further down.
 * Each call starts with nothing produced.
 */
export const newFreshAreas = (): FreshArea[] => [
  area('98', 1, 'Bread', [
    item('French Bread', 321, 1, [24, 10, 8]),
    item('Sourdough Loaf', 322, 1, [12, 6, null]),
    item('Dinner Rolls 12 Count', 325, 0, [18, 12, 6]),
  ]),
  area('98', 2, 'Cakes and Pies', [
    item('Apple Pie 8 Inch', 341, 1, [8, 6, 4]),
    item('Chocolate Cake', 342, 1, [4, 4, 2]),
  ]),
  area('98', 3, 'Donuts', [item('Glazed Donuts 6 Count', 361, 0, [30, 12, null])]),
  area('80', 11, 'Hot Case', [
    item('Rotisserie Chicken', 511, 1, [10, 40, 30]),
    item('Potato Wedges', 512, 1, [6, 15, 12]),
  ]),
  area('80', 12, 'Salads', [item('Coleslaw', 531, 1, [5, 5, null])]),
]

/**
 * The position sets the figures: Cookies, at place 2, get id 556, a forecast of 12 + 2 * 6 = 24
 * and 4 already made.
 */
export const newBreakoutProducts = (): BreakoutProduct[] =>
  ['Bagels', 'Croissants', 'Cookies', 'Muffins'].map((breakoutProductDesc, place) => ({
    breakoutProductId: 554 + place,
    breakoutProductDesc,
    todayBreakoutForecastedQty: 12 + place * 6,
    todayBreakoutActualQty: place * 2,
  }))

const area = (
  department: string,
  productAreaId: number,
  productAreaName: string,
  sellUpcList: FreshItem[],
): FreshArea => ({ department, productAreaId, productAreaName, sellUpcList })

/**
 * The order must match the planned quantities given to item, which are paired by index. The ids
 * run from 1 to 3 and No Shift has the fixed id 4, so a fourth shift here would take the same id.
 */
const shifts = [
  ['Early Shift', '05:00:00', '11:00:00'],
  ['Midday Shift', '11:00:00', '17:00:00'],
  ['Late Shift', '17:00:00', '23:00:00'],
] as const

/** The scales know an item by its PLU, which its UPC holds. */
const item = (
  fpsSellProductDesc: string,
  plu: number,
  requireLabelPrintFlg: number,
  planned: (number | null)[],
): FreshItem => ({
  fpsSellProductDesc,
  upcNbr: `002${String(plu).padStart(5, '0')}00000`,
  requireLabelPrintFlg,
  shiftList: [
    ...shifts.map(([shiftDesc, shiftStartTime, shiftEndTime], place) => ({
      shiftId: place + 1,
      shiftDesc,
      shiftStartTime,
      shiftEndTime,
      todayPlannedQty: planned[place] ?? null,
      todayActualProductionQty: 0,
    })),
    {
      shiftId: 4,
      shiftDesc: 'No Shift',
      shiftStartTime: null,
      shiftEndTime: null,
      todayPlannedQty: null,
      todayActualProductionQty: 0,
    },
  ],
})

/**
 * Undoes the UPC that item builds: 0020032100000 holds 00321 at positions 3 to 7, and Number drops
 * the padding to give 321. It suits UPCs of this layout alone.
 */
export const pluOf = (upc: string) => Number(upc.slice(3, 8))
