/*
 * Builds a waste entry from an item, a quantity and a reason code, sends it to the back end and
 * turns a refused reply into an exception. The request is built once, because the fields told
 * about the call are copied from it and must agree with what is sent.
 */
import type { WasteEntryRequest } from '../../services/vesk.records'
import { VeskServices } from '../../services/vesk.services'
import { amountFor, itemEntry } from '../services/item-entry'
import { failUnlessDone } from '../services/record'
import { toldCalls } from '../services/told-calls'
import { VeskMarkDownItem, type MarkdownItem } from '../services/vesk-markdown-item.service'

export async function sendWasteEntry(
  item: MarkdownItem,
  quantity: number,
  damageCode: number | null,
): Promise<true> {
  const data = wasteEntry(item, quantity, damageCode)
  const reply = await toldCalls()(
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
  failUnlessDone(reply)
  return true
}

/**
 * The spread comes first, so the fields below override ones of the same name from `itemEntry`. An
 * item with `veskBarcodeData` gets event code 1814, any other 1600.
 */
const wasteEntry = (item: MarkdownItem, quantity: number, damageCode: number | null): WasteEntryRequest => ({
  ...itemEntry(item, quantity),
  originalPrice: amountFor(item, VeskMarkDownItem.getItemPrice(item), quantity),
  sellPrice: 0,
  eventCode: item.veskBarcodeData ? 1814 : 1600,
  damageCode,
})
