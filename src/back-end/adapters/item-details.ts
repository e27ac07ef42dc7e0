import { readPIHistory, readSalesHistory } from './item-history'
import { readMarkdownPlan } from './markdown-plan'

/** Whether an item is binned only as part of a purchase order's assortment, and which assortment that is. */
export interface POAssortmentInfo {
  /** "true" or "false". */
  isOnlyInPOAssort: string
  /** The item number that stands for the assortment. */
  assortPrime?: string
  itemAssortQty?: string
  totalAssortQty?: string
}

/** Whether the associate can order an item by hand. Flags are the texts "true" and "false", as in the reply. */
export interface ManualOrderableStatus {
  orderable: string
  /** A negative number, such as "-29". */
  reasonCode?: string
  reasonDescription?: string
  maxOrderableQty?: string
  allowOverride?: string
  isDCOut?: string
  authorityDetails?: { isUserAuthorizedToOrder?: string }
  pendingOrderDetails?: PendingOrder
}

/** An order by hand that still waits. The quantity is in eaches. */
export interface PendingOrder {
  requestedOrderQty: string
  orderRequestedDateTime: string
}

interface ManualOrderResult {
  placedOrderQty: string
  orderReviewDate: string
  orderArrivalDate: string
}

interface OrderableReply extends Pick<ManualOrderableStatus, 'pendingOrderDetails'> {
  itemOrderableDetails: Pick<
    ManualOrderableStatus,
    'reasonCode' | 'reasonDescription' | 'maxOrderableQty' | 'isDCOut'
  > & { isItemOrderable: string; allowOverrideMaxOrderableQty?: string }
  userOrderAuthorityDetails?: ManualOrderableStatus['authorityDetails']
}

export const ItemLookupAdapter = {
  adaptGetSalesHistory: readSalesHistory,
  adaptGetPIHistory: readPIHistory,
  adaptGetMarkdownPlan: readMarkdownPlan,

  adaptCheckManualOrderableStatus({
    itemOrderableDetails: details,
    userOrderAuthorityDetails,
    pendingOrderDetails,
  }: OrderableReply): ManualOrderableStatus {
    return {
      orderable: details.isItemOrderable,
      reasonCode: details.reasonCode,
      reasonDescription: details.reasonDescription,
      maxOrderableQty: details.maxOrderableQty,
      allowOverride: details.allowOverrideMaxOrderableQty,
      isDCOut: details.isDCOut,
      authorityDetails: userOrderAuthorityDetails,
      pendingOrderDetails,
    }
  },

  adaptPlaceManualOrder({
    placedOrderDetails,
  }: {
    placedOrderDetails: ManualOrderResult
  }): ManualOrderResult {
    const { placedOrderQty, orderReviewDate, orderArrivalDate } = placedOrderDetails
    return { placedOrderQty, orderReviewDate, orderArrivalDate }
  },
}
