import dayjs from 'dayjs'
import { round10 } from '@/core/formats/helpers'
import { user } from '@/core/user'
import type { MarkdownItem } from './vesk-markdown-item.service'

/** What is recorded of so much of an item, however it loses its value. */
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
    itemDesc: item.description,
    itemQty: quantity,
    ...(configDetails.variableWeight
      ? { variableQty: quantity, totalQuantity: 1 }
      : { totalQuantity: quantity }),
  }
}

/** An amount for each unit; for an item that is sold by weight, the amount for all of it. */
export const amountFor = ({ configDetails }: MarkdownItem, amount: number, quantity: number) =>
  configDetails.variableWeight ? round10(amount * quantity, -2) : amount
