/*
 * Builds the REST calls that read a day's plans for a department or for breakouts, and those that
 * record what was produced. Replies to the two reads pass through adapters that fill in missing
 * lists and produced quantities, so that callers can loop and add without checks. The two changes
 * send a quantity that the back end adds to the earlier ones, so sending one twice counts it
 * twice. Reads and changes take the date in different formats, and the caller must supply the
 * right one.
 */
import { list } from '@/back-end/adapters/base'
import { callRest, url, type ForChange, type WrapperOptions } from '@/back-end/operation'
import type {
  BreakoutPlanItem,
  FreshProductArea,
  FreshSellItem,
  FreshShift,
  ProductionOrderResult,
} from './freshProduction.records'

interface PlanOptions extends WrapperOptions, ForChange {
  /** "MM-DD-YYYY" */
  date: string
}

/**
 * `qty` is the increase, not the new total: with 4 produced already, recording 5 makes 9.
 */
interface ProductionOptions<Selected> extends WrapperOptions {
  /** The item or product, and the quantity to record. */
  selectedItem: Selected & { qty: number }
  /** "YYYY-MM-DD" */
  date: string
}

/**
 * `currentShift` is optional in an item but required here, so the type checker refuses an order
 * for an item whose current shift may be undefined.
 */
type OrderedItem = Pick<FreshSellItem, 'upcNbr' | 'requireLabelPrintFlg'> & {
  currentShift: Pick<FreshShift, 'shiftId'>
}

const service = { dpdomain: 'FreshProduction' } as const

/** Reads the plan of the fresh departments, and records what they produce. */
export const FreshProductionWebService = {
  /** `reportType` is the department's number. */
  getFreshProductionItems({ user, date, reportType, forApp }: PlanOptions & { reportType: string }) {
    // The site comes before the country in this path, but after it in both breakout paths. The
    // adapter leaves a missing `todayPlannedQty` as it is, so readers must still handle null
    // there.
    return callRest<FreshProductArea[]>({
      ...service,
      user,
      reads: true,
      forApp,
      method: 'GET',
      urlSuffix: url`productiontracking/forecastplan/daily/${user.site}/${user.country}/${date}/${reportType}`,
      adapter: readAreas,
    })
  },

  getBakeryBreakoutPlanService({ user, date, forApp }: PlanOptions) {
    return callRest<BreakoutPlanItem[]>({
      ...service,
      user,
      reads: true,
      forApp,
      method: 'GET',
      urlSuffix: url`productiontracking/breakoutplan/daily/${user.country}/${user.site}/${date}`,
      adapter: readBreakouts,
    })
  },

  updateBreakoutPlanService({
    user,
    date,
    selectedItem: { breakoutProductId, qty },
  }: ProductionOptions<Pick<BreakoutPlanItem, 'breakoutProductId'>>) {
    // Everything travels in the path and the body stays empty: 0.5 of product 555 at site 100
    // gives `US/100/2025-12-19/555/6/0.5`. An empty reply rejects with error code -1.
    const { country, site } = user
    return callRest({
      ...service,
      user,
      changes: true,
      method: 'PUT',
      urlSuffix: url`productiontracking/update/breakout/${country}/${site}/${date}/${breakoutProductId}/6/${qty}`,
    })
  },

  /** `selectedScalePrinter` is the address of the scale that prints the labels. */
  finalizeProductionOrder({
    user,
    date,
    selectedItem: { upcNbr, qty, requireLabelPrintFlg, currentShift },
    selectedScalePrinter,
  }: ProductionOptions<OrderedItem> & { selectedScalePrinter: string }) {
    // Resolves to undefined if the reply is mere text; the order went through, but no label number
    // is known. Otherwise a flag sent as "1" becomes the number 1, and a reply without `orderQty`
    // gets the quantity that was sent.
    return callRest<ProductionOrderResult | undefined>({
      ...service,
      user,
      changes: true,
      method: 'POST',
      urlSuffix: 'productiontracking/order/',
      data: {
        storeNbr: user.site,
        countryCode: user.country,
        createUserId: user.userid,
        orderTypeId: 2,
        upcNbr,
        yieldQty: 1,
        yieldVariancePct: 1,
        orderQty: qty,
        orderStatusId: 200,
        labelsPrintedFlg: requireLabelPrintFlg,
        reprintedCnt: 0,
        inventoryAdjustmentFlg: 1,
        calculatedOrderCost: 11,
        prtrProtocolTypeCd: 1,
        prtrIpAddressId: selectedScalePrinter,
        rqstPriceAmt: 0,
        planDate: date,
        // The service expects the word "null" here, not an empty value.
        rqstPriceValueTxt: 'null',
        rqstIngrdListTxt: 'null',
        rqstLabelFormatTxt: 'null',
        shiftId: currentShift.shiftId,
      },
      // The service may say no more than "SUCCESS".
      adapter: (order: Partial<ProductionOrderResult> | string) =>
        typeof order === 'string'
          ? undefined
          : {
              requestPluNbr: order.requestPluNbr,
              labelsPrintedFlg: Number(order.labelsPrintedFlg),
              orderQty: order.orderQty ?? qty,
            },
    })
  },
}

/** What is missing in a reply is none. */
const readAreas = (areas: FreshProductArea[]) =>
  list(areas).map((area) => ({
    ...area,
    sellUpcList: list(area.sellUpcList).map((item) => ({
      ...item,
      shiftList: list(item.shiftList).map((shift) => ({
        ...shift,
        todayActualProductionQty: shift.todayActualProductionQty ?? 0,
      })),
    })),
  }))

/**
 * Only null and undefined become 0 here. Without that, adding a new quantity to a missing one
 * would give NaN.
 */
const readBreakouts = (products: BreakoutPlanItem[]) =>
  list(products).map((product) => ({
    ...product,
    todayBreakoutForecastedQty: product.todayBreakoutForecastedQty ?? 0,
    todayBreakoutActualQty: product.todayBreakoutActualQty ?? 0,
  }))
