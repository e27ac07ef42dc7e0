/*
 * Answers for what a store's bakery and deli plan and make today. Two operations read the plans,
 * and two add to the quantities made, which live in the store's `freshAreas` and
 * `breakoutProducts`. Each request must first name this store and country and carry a date in the
 * form its path or body uses. The checks throw a `Refusal` before anything is added, so a refused
 * request leaves the figures as they were. The functions at the end build the starting records.
 */
import { restOperation } from '../back-end/operation.ts'
import { settings } from '../back-end/settings.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import { Refusal } from '../types.ts'

/** An area of a fresh department, as the production service sends it. */
interface FreshArea {
  department: string
  productAreaId: number
  productAreaName: string
  sellUpcList: FreshItem[]
}

interface FreshItem {
  fpsSellProductDesc: string
  upcNbr: string
  /**
   * 1 if the item needs a label, else 0. An order must repeat this value exactly.
   */
  requireLabelPrintFlg: number
  shiftList: FreshShift[]
}

interface FreshShift {
  shiftId: number
  shiftDesc: string
  /**
   * Null, like the end time, in the entry for work outside the shifts.
   */
  shiftStartTime: string | null
  shiftEndTime: string | null
  /**
   * Null where nothing is planned, which differs from a plan of 0.
   */
  todayPlannedQty: number | null
  todayActualProductionQty: number
}

interface BreakoutProduct {
  breakoutProductId: number
  breakoutProductDesc: string
  todayBreakoutForecastedQty: number
  todayBreakoutActualQty: number
}

/**
 * Adds the two lists to the store's type. `records` supplies their starting values, so both must
 * change together.
 */
declare module '../store.ts' {
  interface Store {
    /** The areas of the bakery and the deli, with what they make today. */
    freshAreas: FreshArea[]
    breakoutProducts: BreakoutProduct[]
  }
}

export const flags = ['@UA-FRESH-PROD']

export const records = (): Pick<Store, 'freshAreas' | 'breakoutProducts'> => ({
  freshAreas: newFreshAreas(),
  breakoutProducts: newBreakoutProducts(),
})

const service = { domain: 'FreshProduction' } as const

export const operations = [
  restOperation({
    ...service,
    method: 'GET',
    path: 'productiontracking/forecastplan/daily/:site/:country/:date/:department',
    answer(fields, store) {
      checkPlace(fields, store)
      // The two plans take dates as 03-15-2027, while the two updates take 2027-03-15. The date
      // selects nothing, as the store holds only today's figures.
      checkDate(fields.date, /^\d\d-\d\d-\d{4}$/)
      // The department only picks the areas and is dropped from the reply. An unknown department
      // gives an empty list.
      return store.freshAreas
        .filter(({ department }) => department === fields.department)
        .map(({ department: _, ...area }) => area)
    },
  }),

  restOperation({
    ...service,
    method: 'GET',
    path: 'productiontracking/breakoutplan/daily/:country/:site/:date',
    answer(fields, store) {
      checkPlace(fields, store)
      checkDate(fields.date, /^\d\d-\d\d-\d{4}$/)
      return store.breakoutProducts
    },
  }),

  restOperation({
    ...service,
    method: 'PUT',
    path: 'productiontracking/update/breakout/:country/:site/:date/:product/6/:quantity',
    answer(fields, store) {
      checkPlace(fields, store)
      checkDate(fields.date, /^\d{4}-\d\d-\d\d$/)
      const product = store.breakoutProducts.find(
        ({ breakoutProductId }) => String(breakoutProductId) === fields.product,
      )
      if (!product) throw new Refusal(`There is no breakout product ${fields.product}`, 404)
      // Adds to the count instead of replacing it: 3 more croissants on top of the first 2 make 5.
      // The quantity is text from the path, so it is converted first; text that is no number
      // becomes NaN, which `produced` refuses.
      product.todayBreakoutActualQty += produced(Number(fields.quantity))
      return 'SUCCESS'
    },
  }),

  restOperation({
    ...service,
    method: 'POST',
    path: 'productiontracking/order/',
    answer(order, store) {
      const { storeNbr, countryCode, upcNbr, orderQty, shiftId, planDate, prtrIpAddressId } = order
      // The order names its store and country differently from the paths, so they are renamed for
      // the shared check.
      checkPlace({ site: storeNbr, country: countryCode }, store)
      checkDate(planDate, /^\d{4}-\d\d-\d\d$/)
      // Finds the first fixed field that is missing or differs. The comparison is strict: the text
      // "2" does not pass for `orderTypeId`, nor does a real null for a field that must hold the
      // text 'null'.
      const wrong = Object.entries(everyOrder).find(([name, value]) => order[name] !== value)
      if (wrong) throw new Refusal(`${wrong[0]} must be ${JSON.stringify(wrong[1])}`)
      if (order.createUserId !== store.user.userid) throw new Refusal('Somebody else is signed in')
      if (!settings.scalePrinters.some(({ macAddress }) => macAddress === prtrIpAddressId))
        throw new Refusal(`There is no scale at ${prtrIpAddressId}`)
      const item = store.freshAreas
        .flatMap(({ sellUpcList }) => sellUpcList)
        .find((one) => one.upcNbr === upcNbr)
      // `shiftId` must be a number here, as the records hold numbers. An unknown item leaves
      // `shift` undefined too, so one check covers both.
      const shift = item?.shiftList.find((one) => one.shiftId === shiftId)
      if (!item || !shift) throw new Refusal(`${upcNbr} is not made in shift ${shiftId}`, 404)
      if (order.labelsPrintedFlg !== item.requireLabelPrintFlg)
        throw new Refusal('The item tells whether it needs labels')
      // The last step that can refuse: `produced` throws before the sum is stored.
      shift.todayActualProductionQty += produced(orderQty)
      return {
        requestPluNbr: item.requireLabelPrintFlg ? pluOf(upcNbr) : null,
        labelsPrintedFlg: item.requireLabelPrintFlg,
        orderQty,
      }
    },
  }),
]

/**
 * The values that must be the same in each order, whatever is made. A field added here becomes
 * required at once.
 */
const everyOrder = {
  orderTypeId: 2,
  yieldQty: 1,
  yieldVariancePct: 1,
  orderStatusId: 200,
  reprintedCnt: 0,
  inventoryAdjustmentFlg: 1,
  calculatedOrderCost: 11,
  prtrProtocolTypeCd: 1,
  rqstPriceAmt: 0,
  rqstPriceValueTxt: 'null',
  rqstIngrdListTxt: 'null',
  rqstLabelFormatTxt: 'null',
}

function checkPlace({ site, country }: Fields, store: Store) {
  if (site !== store.site || country !== store.country)
    throw new Refusal(`This is store ${store.site} in ${store.country}, not ${site} in ${country}`)
}

function checkDate(date: string, form: RegExp) {
  if (!form.test(date)) throw new Refusal(`"${date}" is no date here`)
}

/**
 * Lets through only numbers above zero. Text is refused even if it reads as a number, so an order
 * must send its quantity as a number.
 */
function produced(quantity: unknown) {
  if (typeof quantity !== 'number' || !(quantity > 0)) throw new Refusal(`${quantity} is no quantity`)
  return quantity
}

/**
 * The list at the end of an item holds its planned quantities in the order of `shifts`: French
 * Bread has 24 early, 10 at midday and 8 late. Null means no plan for that shift.
 */
const newFreshAreas = (): FreshArea[] => [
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
 * The figures follow from the place in the list: Bagels get id 554, a forecast of 12 and 0 made,
 * Muffins get 557, 30 and 6.
 */
const newBreakoutProducts = (): BreakoutProduct[] =>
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
 * The order matters: the place plus one is the shift's id, and the same place picks the planned
 * quantity. Id 4 is taken by "No Shift", so a fourth entry here would clash with it.
 */
const shifts = [
  ['Early Shift', '05:00:00', '11:00:00'],
  ['Midday Shift', '11:00:00', '17:00:00'],
  ['Late Shift', '17:00:00', '23:00:00'],
] as const

/** Scales know an item by its PLU number, which is part of the UPC. */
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
 * Undoes the padding in `item`: PLU 321 gives the UPC 0020032100000, whose characters 3 to 7 are
 * 00321, and so 321 again.
 */
const pluOf = (upc: string) => Number(upc.slice(3, 8))
