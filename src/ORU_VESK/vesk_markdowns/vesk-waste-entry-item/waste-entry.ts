/*
 * Builds a waste entry for an item and submits it together with a record of the call. The record
 * takes its values from the finished request rather than from the item, so the two agree on price,
 * quantity and time.
 */
import dayjs from 'dayjs'
import { round10 } from '@/ORU_Mobile/core/helpers'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import type { WasteEntryRequest } from '../../services/vesk.records'
import { VeskServices } from '../../services/vesk.services'
import { toldCalls } from '../services/told-calls'
import { VeskMarkDownItem, type MarkdownItem } from '../services/vesk-markdown-item.service'

/** Writes a quantity of an item off. */
export function sendWasteEntry(item: MarkdownItem, quantity: number, damageCode: number | null) {
  const data = wasteEntry(item, quantity, damageCode)
  return toldCalls()(
    VeskServices.submitWasteEntryService,
    { data },
    {
      appPortion: 'VeskWasteEntry',
      itemNumber: data.originalItemNumber,
      deptNumber: data.department,
      originalPrice: data.originalPrice,
      quantity: data.totalQuantity,
      createTimestamp: data.createTimestamp,
      damageCode,
      eventCode: data.eventCode,
      requestURL: '/Vesk-Orchestration-Service/services/wasteEntry',
      requestData: data,
    },
  )
}

/**
 * Items of variable weight count as one piece whose price covers the whole weight: at price 4 and
 * quantity 1.5, originalPrice is 6, variableQty 1.5 and totalQuantity 1. For other items the price
 * stays per piece: at price 4 and quantity 3, originalPrice is 4 and totalQuantity 3.
 */
function wasteEntry(item: MarkdownItem, quantity: number, damageCode: number | null): WasteEntryRequest {
  const { site, country, userid } = user.getUser()
  // `label` is empty when the item did not come with barcode data; the barcode is then null and
  // the other event code is used.
  const { veskBarcodeData: label, configDetails } = item
  const price = VeskMarkDownItem.getItemPrice(item)
  // Formatted once, so expirationDate and createTimestamp are exactly the same.
  const now = dayjs().format()
  return {
    store: Number(site),
    country,
    originalItemNumber: Number(item.itemNbr),
    barcode: label ? label.barcode : null,
    originalUPC: item.upc,
    expirationDate: now,
    originalPrice: configDetails.variableWeight ? round10(price * quantity, -2) : price,
    sellPrice: 0,
    eventCode: label ? 1814 : 1600,
    createdBy: userid,
    createTimestamp: now,
    department: Number(item.acctDeptNbr),
    itemDesc: item.description,
    itemQty: quantity,
    damageCode,
    ...(configDetails.variableWeight
      ? { variableQty: quantity, totalQuantity: 1 }
      : { totalQuantity: quantity }),
  }
}
