import { readXml } from '../transport/xml'

/** A reply as a plain record: an element with children is a record, repeated ones are a list, the rest is text. */
export type ReplyRecord = Record<string, any>

export const BaseAdapter = {
  /** The content of the envelope, its elements named without their prefixes. */
  xml2json(reply: string | Document): ReplyRecord {
    const read = typeof reply === 'string' ? readXml(reply) : reply
    if (!read) throw new Error('the reply is no XML')
    return children(read.documentElement)
  },

  /** A gateway reply as elements, so that one check serves both transports. */
  json2xml(reply: unknown): Document {
    const written = document.implementation.createDocument('', 'reply')
    append(written.documentElement, reply)
    return written
  },
}

/** A list, whether the reply held several entries, a single one or none. */
export function list<T = any>(entries: T | readonly T[] | '' | undefined | null): T[] {
  if (entries == null || entries === '') return []
  return Array.isArray(entries) ? (entries as T[]) : [entries as T]
}

function children(parent: Element): ReplyRecord {
  const record: ReplyRecord = {}
  for (let child = parent.firstElementChild; child; child = child.nextElementSibling) {
    const name = child.localName
    const value = child.firstElementChild ? children(child) : (child.textContent ?? '').trim()
    if (!Object.prototype.hasOwnProperty.call(record, name)) record[name] = value
    else if (Array.isArray(record[name])) record[name].push(value)
    else record[name] = [record[name], value]
  }
  return record
}

function append(parent: Element, value: unknown) {
  if (value == null) return
  if (typeof value !== 'object') {
    parent.appendChild(parent.ownerDocument.createTextNode(String(value)))
    return
  }
  for (const [name, member] of Object.entries(value)) {
    for (const entry of Array.isArray(member) ? member : [member]) {
      const element = parent.ownerDocument.createElementNS(null, elementName(name))
      parent.appendChild(element)
      append(element, entry)
    }
  }
}

/** A JSON name may hold what an element's name may not. */
const elementName = (name: string) => name.replace(/[^\w.-]/g, '_').replace(/^(?![A-Za-z_])/, '_')
