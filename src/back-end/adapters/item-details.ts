import { readPIHistory, readSalesHistory } from './item-history'
import { readMarkdownPlan } from './markdown-plan'

/** Whether an item is binned only in an assortment of a purchase order, and in which. */
export interface POAssortmentInfo {
  /** "true" or "false". */
  isOnlyInPOAssort: string
  /** The item number that stands for the assortment. */
  assortPrime?: string
  itemAssortQty?: string
  totalAssortQty?: string
}

/** Values are as the reply has them: a yes is the text "true". */
export interface ManualOrderableStatus {
  orderable: string
  /** Below zero, such as "-29". */
  reasonCode?: string
  reasonDescription?: string
  maxOrderableQty?: string
  allowOverride?: string
  isDCOut?: string
  authorityDetails?: { isUserAuthorizedToOrder?: string }
  pendingOrderDetails?: PendingOrder
}

/** In eaches, and since when. */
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
