/** The store's own word on a change. A code such as "424" may stand in a reply that is no error. */
interface ResponseMessage {
  code: string
  description: string
}

/** "200": the item is in the store's file now, "204": it will be, "510": nobody knows it, "514": try again. */
interface HostAnswer {
  error?: { code: string | number }
}

export interface FoundSuppliers {
  /** Missing when nothing matched. */
  Suppliers?: { Supplier: Supplier | Supplier[] }
}

export interface Supplier {
  id: string
  name: string
}

export const ItemUpdateAdapter = {
  adaptUpdateProductLocationCapacity: (reply: { ResponseMessage: ResponseMessage }) => reply.ResponseMessage,

  /** The gateway wraps the answer of the store's server. */
  adaptHostLookupMobileNofSmart: (reply: any): HostAnswer =>
    reply.Body?.hostLookupMobileNofSmartResponse ?? reply,
}
