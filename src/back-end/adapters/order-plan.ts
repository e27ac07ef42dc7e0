import { appScope } from '@/core/app-scope'
import { utcTime } from '@/core/formats/dates'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { list } from './base'

/** An item's orders: those on their way to the store, and those that are planned. Days read "2027-03-14". */
export interface ReplenishmentDetails {
  /** When an order that is placed now would go out and arrive. */
  newOrder?: { orderDate?: string; deliveryDate?: string }
  /** Sorted by the day of arrival. */
  finalList: ReplenishmentOrderLine[]
  earlierOrders: EarlierOrders
  outsDto?: { outsReason?: string; getWellDate?: string }
}

export interface ReplenishmentOrderLine {
  /** The key of the text that names this line. */
  type: 'inTransit' | 'nextArrival' | 'onOrder' | 'plannedText' | ReturnType<typeof supplyOut>
  quantity: number
  /** Undefined if the order has already been placed. */
  orderDate?: string
  deliveryDate?: string
}

/** Dates are undefined where none is known. */
export interface EarlierOrders {
  inTransitQty: number
  inTransitItemArrivalDate?: string
  nextItemArrivalQty: number
  nextitemArrivalDate?: string
}

/** The head office's reason why an item can't be supplied. */
export interface ReplenishmentOut {
  outsReason?: string
  getExpiryDate?: string
  replenishmentMemo?: string
}

/** The key of the text for an order that the warehouse can't supply. */
export const supplyOut = () => (appScope.international ? 'dcOutTextIntl' : 'dcOutText')

/** Takes a time in UTC. */
export const utcDay = (moment: string) => utcTime(moment).format('YYYY-MM-DD')

type OneOrMany<T> = T | T[] | null

/** The reply of the replenishment service. Missing parts may be null, and the gateway may send numbers as texts. */
interface SentPlan {
  orders?: OneOrMany<{ deliveryDate: string; orderDate?: string | null; order?: OneOrMany<SentOrder> }>
  outsDto?: ReplenishmentDetails['outsDto'] | null
}

interface SentOrder {
  type: string
  quantity?: ShownQuantity | null
  unconstrainedQuantity?: ShownQuantity | null
  channelType?: string
}

interface Order {
  type: string
  quantity: number
  unconstrainedQuantity: number
  channelType?: string
  deliveryDate: string
  orderDate?: string
}

export function readOrderPlan({ orders, outsDto }: SentPlan): ReplenishmentDetails {
  const all = list(orders).flatMap(({ deliveryDate, orderDate, order }) =>
    list(order).map((one): Order => ({
      ...one,
      quantity: quantityOf(one.quantity) ?? 0,
      unconstrainedQuantity: quantityOf(one.unconstrainedQuantity) ?? 0,
      deliveryDate: utcDay(deliveryDate),
      orderDate: orderDate ? utcDay(orderDate) : undefined,
    })),
  )
  const of = (...types: string[]) => types.flatMap((type) => all.filter((order) => order.type === type))

  const inTransit = of('IT')
  const arriving = [...of('IW'), ...of('OO').map(placed)]
  const finalList = withoutLaterOuts(
    [
      ...inTransit.map(placed).map(line('inTransit')),
      ...arriving.slice(0, 1).map(line('nextArrival')),
      ...arriving.slice(1).map(line('onOrder')),
      ...withoutLaterOuts(of('ScheduledOrder', 'PlannedOrder').map(plannedLine)).slice(0, 3),
      ...of('NO_ORD').filter(isOfWarehouse).map(line(supplyOut())),
    ].sort((one, other) => one.deliveryDate!.localeCompare(other.deliveryDate!)),
  )
  return {
    newOrder: all.find(({ orderDate }) => orderDate),
    finalList,
    earlierOrders: earlierOrders(inTransit.pop(), nextOf(finalList) ?? arriving[0]),
    outsDto: outsDto ?? undefined,
  }
}

const line =
  (type: ReplenishmentOrderLine['type']) =>
  ({ quantity, orderDate, deliveryDate }: Order): ReplenishmentOrderLine => ({
    type,
    quantity,
    orderDate,
    deliveryDate,
  })

const placed = (order: Order): Order => ({ ...order, orderDate: undefined })

const isOfWarehouse = ({ channelType }: Order) => ['PICKS', 'STAPLE'].includes(channelType ?? '')

/** If the store needs the item but the warehouse will send none, the line shows an out instead of a planned order. */
function plannedLine(order: Order) {
  const { channelType, unconstrainedQuantity, quantity } = order
  const isOut = channelType === 'PICKS' && unconstrainedQuantity > 0 && quantity === 0
  return line(isOut ? supplyOut() : 'plannedText')(order)
}

/** An out matters only as the first line: there it means that the supply is out now. */
const withoutLaterOuts = (lines: ReplenishmentOrderLine[]) =>
  lines.filter(({ type }, place) => !place || type !== supplyOut())

const nextOf = (lines: ReplenishmentOrderLine[]) =>
  lines.slice(lines[0]?.type === 'inTransit' ? 1 : 0).find(({ quantity }) => quantity > 0)

type Arrival = Pick<ReplenishmentOrderLine, 'quantity' | 'deliveryDate'>

const earlierOrders = (inTransit?: Arrival, next?: Arrival): EarlierOrders => ({
  inTransitQty: inTransit?.quantity ?? 0,
  inTransitItemArrivalDate: inTransit?.deliveryDate,
  nextItemArrivalQty: next?.quantity ?? 0,
  nextitemArrivalDate: next?.deliveryDate,
})
