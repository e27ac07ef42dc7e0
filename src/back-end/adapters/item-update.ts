/** The store's message about a change. Its code may name a problem, such as "424", though the reply is no error. */
interface ResponseMessage {
  code?: string
  description?: string
}

/**
 * Codes: "200" the item is in the store's file now, "204" it will be soon, "510" the head office doesn't know it,
 * "514" try again.
 */
interface HostAnswer {
  error?: { code: string | number }
}

export interface FoundSuppliers {
  /** Undefined if no supplier matched. */
  Suppliers?: { Supplier: Supplier | Supplier[] }
}

export interface Supplier {
  id: string
  name: string
}

export const ItemUpdateAdapter = {
  adaptUpdateProductLocationCapacity: (reply: { ResponseMessage?: ResponseMessage }): ResponseMessage =>
    reply.ResponseMessage ?? {},

  /** The gateway wraps the reply of the store's server in an envelope. */
  adaptHostLookupMobileNofSmart: (reply: any): HostAnswer =>
    reply.Body?.hostLookupMobileNofSmartResponse ?? reply,
}
