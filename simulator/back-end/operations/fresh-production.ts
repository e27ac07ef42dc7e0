/*
 * Answers requests about what the fresh departments make in a day: plans are read, and finished
 * quantities are added to counters in the store. Each answer first checks the site, the country
 * and the form of the date, and a refusal is thrown before anything is changed. The two writing
 * requests add to the same objects that the plan requests return, so the next plan shows the new
 * totals.
 */
import type { Store } from '../../store.ts'
import { pluOf } from '../../store/fresh-production.ts'
import { Refusal } from '../../types.ts'
import { restOperation } from '../operation.ts'
import { settings } from '../settings.ts'
import type { Fields } from '../shape.ts'

const service = { domain: 'FreshProduction' } as const

export const operations = [
  restOperation({
    ...service,
    method: 'GET',
    path: 'productiontracking/forecastplan/daily/:site/:country/:date/:department',
    answer(fields, store) {
      checkPlace(fields, store)
      checkDate(fields.date, /^\d\d-\d\d-\d{4}$/)
      // An unknown department is not refused but gets an empty list. The department itself is left
      // out of each area.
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
      // Here the year comes first, whereas the two plan requests want it last.
      checkDate(fields.date, /^\d{4}-\d\d-\d\d$/)
      const product = store.breakoutProducts.find(
        ({ breakoutProductId }) => String(breakoutProductId) === fields.product,
      )
      if (!product) throw new Refusal(`There is no breakout product ${fields.product}`, 404)
      // The quantity is added to the total, not put in its place: sending 5 twice adds 10. It
      // comes from the path as text, so it is converted first, and text that is no number becomes
      // NaN, which produced refuses.
      product.todayBreakoutActualQty += produced(Number(fields.quantity))
      return { status: 'OK' }
    },
  }),

  restOperation({
    ...service,
    method: 'POST',
    path: 'productiontracking/order/',
    answer(order, store) {
      const { storeNbr, countryCode, upcNbr, orderQty, shiftId, planDate, prtrIpAddressId } = order
      checkPlace({ site: storeNbr, country: countryCode }, store)
      checkDate(planDate, /^\d{4}-\d\d-\d\d$/)
      // The comparison is strict, so the text "2" does not pass for the number 2, and a missing
      // field counts as wrong. Only the first mismatch, in the order of everyOrder, is reported.
      const wrong = Object.entries(everyOrder).find(([name, value]) => order[name] !== value)
      if (wrong) throw new Refusal(`${wrong[0]} must be ${JSON.stringify(wrong[1])}`)
      if (order.createUserId !== store.user.userid) throw new Refusal('Somebody else is signed in')
      // The scale is looked up by its MAC address, although the field is named for an IP address.
      if (!settings.scalePrinters.some(({ macAddress }) => macAddress === prtrIpAddressId))
        throw new Refusal(`There is no scale at ${prtrIpAddressId}`)
      const item = store.freshAreas
        .flatMap(({ sellUpcList }) => sellUpcList)
        .find((one) => one.upcNbr === upcNbr)
      const shift = item?.shiftList.find((one) => one.shiftId === shiftId)
      if (!item || !shift) throw new Refusal(`${upcNbr} is not made in shift ${shiftId}`, 404)
      if (order.labelsPrintedFlg !== item.requireLabelPrintFlg)
        throw new Refusal('The item tells whether it needs labels')
      // The shift found above is still the store's own object, as flatMap and find copy no
      // entries. That is why the forecast plan shows the addition.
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
 * The values that an order must carry unchanged. The texts 'null' are meant literally: a real null
 * is refused.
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
 * Returns the quantity if it is a number above 0. Text such as "5" is refused, so callers that
 * hold text must convert it first.
 */
function produced(quantity: unknown) {
  if (typeof quantity !== 'number' || !(quantity > 0)) throw new Refusal(`${quantity} is no quantity`)
  return quantity
}
