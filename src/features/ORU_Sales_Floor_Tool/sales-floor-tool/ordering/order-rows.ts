import type { PendingOrder } from '@/back-end/adapters/item-details'
import { supplyOut, utcDay, type ReplenishmentOrderLine } from '@/back-end/adapters/order-plan'

/** An order of the system, or the associates' own. */
export type OrderRow = Omit<ReplenishmentOrderLine, 'type'> & {
  type: ReplenishmentOrderLine['type'] | 'manualText'
}

/** The pending manual order stands before what is ordered later. An outage stands on top. */
export function orderRows(lines: OrderRow[], pending: PendingOrder | undefined, isOut: boolean): OrderRow[] {
  const rows = lines.filter((row) => !isOut || !isSupplyOut(row))
  if (isPending(pending)) {
    const quantity = Number(pending.requestedOrderQty)
    const orderDate = utcDay(pending.orderRequestedDateTime)
    const later = rows.findIndex((row) => row.orderDate && row.orderDate > orderDate)
    rows.splice(later < 0 ? rows.length : later, 0, { type: 'manualText', quantity, orderDate })
  }
  return isOut ? [{ type: supplyOut(), quantity: 0 }, ...rows] : rows
}

export const isPending = (order?: PendingOrder): order is PendingOrder => Number(order?.requestedOrderQty) > 0

export const isManual = ({ type }: OrderRow) => type === 'manualText'

export const isSupplyOut = ({ type }: OrderRow) => type === supplyOut()

/** What was ordered and is still to come. */
export const firstUnderWay = (rows: OrderRow[]) =>
  rows.find((row) => !row.orderDate && !isManual(row) && !isSupplyOut(row))
