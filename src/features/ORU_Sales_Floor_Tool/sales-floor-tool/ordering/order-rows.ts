import type { PendingOrder } from '@/back-end/adapters/item-details'
import { supplyOut, utcDay, type ReplenishmentOrderLine } from '@/back-end/adapters/order-plan'

/** An order that the system or an associate has placed. */
export type OrderRow = Omit<ReplenishmentOrderLine, 'type'> & {
  type: ReplenishmentOrderLine['type'] | 'manualText'
}

/** The outage comes first. The pending manual order comes before the orders with a later date. */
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

/** The first order that is on its way. */
export const firstUnderWay = (rows: OrderRow[]) =>
  rows.find((row) => !row.orderDate && !isManual(row) && !isSupplyOut(row))
