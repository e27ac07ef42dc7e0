interface Refusal {
  /** Such as "005". */
  code?: string
  description?: string
}

/** What the inventory-auditing services say of a request that they refuse. */
export const refusalOf = (failure: unknown): Refusal =>
  (failure as { error?: { error?: Refusal } } | undefined)?.error?.error ?? {}
