import type { CallTimes } from '../transport/call'

/** The item with a certain UPC: what the item header shows, and four stock quantities. */
export interface OruItemInfoResult extends CallTimes {
  oruItemInfo: OruItemInfo
  OnHandQty: Quantity
  backRoomQty: Quantity
  salesFloorQty: Quantity
  shelfCapQty: Quantity
}

export interface OruItemInfo {
  upc: number
  /** The UPC of the prime item of the cross-reference chain, or of the item inside a scanned case. */
  primeUpcNbr: number
  retail: number
  casePackQty: number
  itemNbr: string
  primeItemNbr: string
  description: string
  acctDeptNbr: string
  size: string
  color: string
}

interface Quantity {
  quantity: { amount: number }
}

type SentAsText = 'upc' | 'primeUpcNbr' | 'retail' | 'casePackQty'

interface Reply {
  oruItemInfo: Omit<OruItemInfo, SentAsText | 'primeItemNbr'> &
    Partial<Record<SentAsText | 'primeItemNbr', string>>
  OnHandQty?: SentQuantity
  backRoomQty?: SentQuantity
  salesFloorQty?: SentQuantity
  shelfCapQty?: SentQuantity
}

interface SentQuantity {
  quantity?: { amount?: string }
}

export function readItemInfo(reply: Reply, times: CallTimes): OruItemInfoResult {
  const sent = reply.oruItemInfo
  return {
    ...reply,
    oruItemInfo: {
      ...sent,
      upc: number(sent.upc),
      primeUpcNbr: number(sent.primeUpcNbr),
      retail: number(sent.retail),
      casePackQty: number(sent.casePackQty),
      // An item without cross references is its own prime item.
      primeItemNbr: sent.primeItemNbr ?? sent.itemNbr,
      size: sent.size || 'N/A',
      color: sent.color || 'N/A',
    },
    OnHandQty: readQuantity(reply.OnHandQty),
    backRoomQty: readQuantity(reply.backRoomQty),
    salesFloorQty: readQuantity(reply.salesFloorQty),
    shelfCapQty: readQuantity(reply.shelfCapQty),
    ...times,
  }
}

/** The server may leave a quantity out. */
const readQuantity = (sent?: SentQuantity): Quantity => ({
  quantity: { amount: number(sent?.quantity?.amount) },
})

const number = (sent?: string) => parseFloat(sent ?? '')
