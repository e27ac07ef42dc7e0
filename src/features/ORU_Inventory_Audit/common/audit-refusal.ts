interface Refusal {
  /** An error code such as "005". */
  code?: string
  description?: string
}

/** The error code and description with which an inventory-auditing service refuses a request. */
export const refusalOf = (failure: unknown): Refusal =>
  (failure as { error?: { error?: Refusal } } | undefined)?.error?.error ?? {}
