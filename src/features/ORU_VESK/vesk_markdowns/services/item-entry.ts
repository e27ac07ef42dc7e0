import dayjs from 'dayjs'
import { round10 } from '@/core/formats/helpers'
import { user } from '@/core/user'
import type { MarkdownItem } from './vesk-markdown-item.service'

/** Makes the fields that markdowns, corrections and waste entries share. */
export function itemEntry(
  { configDetails, veskBarcodeData: label, ...item }: MarkdownItem,
  quantity: number,
) {
  const { site, country, userid } = user.getUser()
  const now = dayjs().format()
  return {
    createTimestamp: now,
    store: Number(site),
    country,
    createdBy: userid,
    barcode: label ? label.barcode : null,
    originalItemNumber: Number(item.itemNbr),
    originalUPC: item.upc,
    expirationDate: now,
    department: Number(item.acctDeptNbr),
    itemDesc: item.description ?? '',
    itemQty: quantity,
    ...(configDetails.variableWeight
      ? { variableQty: quantity, totalQuantity: 1 }
      : { totalQuantity: quantity }),
  }
}

/** Returns the amount for one unit. For an item that is sold by weight, returns the amount for the whole weight. */
export const amountFor = ({ configDetails }: MarkdownItem, amount: number, quantity: number) =>
  configDetails.variableWeight ? round10(amount * quantity, -2) : amount
