/**
 * A reply as every adapter gets it. An element with children is a record, repeated elements are a list, and all else
 * is text. Empty elements are undefined, so an adapter declares what may be empty as optional.
 */
export type ReplyRecord = Record<string, any>

/**
 * Always returns a list, whether the reply held several entries, a single one or none. REST services may write none as
 * null, an empty text or an empty record, also inside a list.
 */
export function list<T = unknown>(entries: T | readonly T[] | undefined | null): T[] {
  const all = Array.isArray(entries) ? (entries as T[]) : [entries as T]
  return all.filter((entry) => !isNone(entry))
}

const isNone = (entry: unknown) =>
  entry == null || entry === '' || (typeof entry === 'object' && !Object.keys(entry).length)

/**
 * Returns an element without which a reply means nothing, and fails if it is missing. An empty element is a record
 * without fields, because the servers leave out what is empty.
 */
export function within(record: ReplyRecord, name: string): ReplyRecord {
  if (!(name in record)) throw new Error(`the reply lacks ${name}`)
  return record[name] ?? {}
}

/**
 * Turns a reply of the gateway into the form that the store's server sends, so that adapters need only handle one.
 */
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
