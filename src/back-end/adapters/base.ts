/**
 * A reply as every adapter gets it: an element with children is a record, repeated ones are a list, the rest is text.
 * What is empty has no value, so an adapter declares as optional what may be empty.
 */
export type ReplyRecord = Record<string, any>

/** A list, whether the reply held several entries, a single one or none. */
export function list<T = any>(entries: T | readonly T[] | undefined | null): T[] {
  if (entries == null) return []
  return Array.isArray(entries) ? (entries as T[]) : [entries as T]
}

/** A reply of the gateway as the store's server would have given it, so that no adapter has to tell them apart. */
export function asFromStore(reply: unknown): any {
  if (reply == null) return undefined
  if (typeof reply !== 'object') return String(reply).trim() || undefined
  if (Array.isArray(reply)) {
    const entries = reply.map(asFromStore).filter((entry) => entry !== undefined)
    return entries.length > 1 ? entries : entries[0]
  }
  const members = Object.entries(reply)
  return members.length
    ? Object.fromEntries(members.map(([name, value]) => [name, asFromStore(value)]))
    : undefined
}
