import { xml, type Xml } from './xml'

/**
 * The content of a request, for both the store's server (XML) and the gateway (JSON). Undefined values are left out,
 * and a list becomes a repeated element.
 */
export interface Fields {
  readonly [name: string]: FieldValue
}

export type FieldValue =
  string | number | boolean | null | undefined | Fields | readonly FieldValue[] | PerTransport

class PerTransport {
  constructor(
    readonly soap: FieldValue,
    readonly gateway: FieldValue,
  ) {}
}

/**
 * A field whose value differs between the store's server and the gateway. If a value is undefined, the field is left
 * out there.
 */
export const differs = ({ soap, gateway }: { soap?: FieldValue; gateway?: FieldValue }) =>
  new PerTransport(soap, gateway)

/** Leaves out empty values. */
export const filled = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value != null && value !== ''))

/**
 * The request's element and its children always carry the operation's namespace. List further elements whose children
 * carry it, too. "parent/child" names a single child, and "all" means every element.
 */
export type Qualified = 'all' | readonly string[]

export function toXml(fields: Fields, prefix: string, qualified: Qualified): Xml[] {
  const qualifies = (parent: string, child: string) =>
    qualified === 'all' ||
    !parent ||
    parent in fields ||
    qualified.includes(parent) ||
    qualified.includes(`${parent}/${child}`)

  const element = (name: string, value: FieldValue, parent: string): Xml[] => {
    if (value instanceof PerTransport) return element(name, value.soap, parent)
    if (value == null) return []
    if (isList(value)) return value.flatMap((entry) => element(name, entry, parent))
    const tag = qualifies(parent, name) ? `${prefix}:${name}` : name
    const content = typeof value === 'object' ? children(value, name) : value
    return [xml`<${tag}>${content}</${tag}>`]
  }
  const children = (record: Fields, parent: string) =>
    Object.entries(record).flatMap(([name, value]) => element(name, value, parent))

  return children(fields, '')
}

export function toJson(value: FieldValue): unknown {
  if (value instanceof PerTransport) return toJson(value.gateway)
  if (value == null) return undefined
  if (isList(value)) return value.map(toJson)
  if (typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value)
      .map(([name, member]) => [name, toJson(member)])
      .filter(([, member]) => member !== undefined),
  )
}

const isList = (value: FieldValue): value is readonly FieldValue[] => Array.isArray(value)
