import { dateText } from '@/core/formats/dates'
import { text } from '@/core/text'
import type { OrderRow } from './order-rows'

interface Order {
  /** In eaches. */
  quantity: number
  most?: number
  canExceed: boolean
  /** The next order that is already on its way. */
  underWay?: OrderRow
}

/**
 * Returns what the associate must confirm, and the quantity that is ordered then. Returns undefined if nothing speaks
 * against the order.
 */
export function questionAbout({ quantity, most = Infinity, canExceed, underWay }: Order) {
  const exceeds = quantity > most
  if (exceeds && !canExceed) {
    return {
      title: text('maxOrderableQtyTitleNoOverride', { '^^^': most }),
      msg: text('orderConfirmChange', { '^^^': most }),
      quantity: most,
    }
  }
  if (underWay && underWay.quantity > 0) {
    const arrival = dateText(underWay.deliveryDate, 'MMM D')
    return {
      title: text('orderConfirmTitle', { '^^^': underWay.quantity, '###': arrival }),
      msg: text('orderConfirmMsg', { '^^^': quantity }),
      quantity,
    }
  }
  if (exceeds) {
    return {
      title: text('maxOrderableQtyTitle', { '^^^': most }),
      msg: text('orderConfirmOverride', { '^^^': quantity }),
      quantity,
    }
  }
}
