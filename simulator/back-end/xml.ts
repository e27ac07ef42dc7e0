/*
 * Reads XML into a tree of plain elements and writes records as XML. `readXml` follows the
 * parser's events with a stack of open elements, and `child` finds an element in the resulting
 * tree. Writing is the simpler side: it knows neither attributes nor namespaces.
 */
import { SaxesParser } from 'saxes'
import { Refusal } from '../types.ts'

export interface XmlElement {
  name: string
  namespace: string
  /** By local name, without the prefix. */
  attributes: Record<string, { namespace: string; value: string }>
  children: XmlElement[]
  /**
   * The element's own text in one piece, including the white space between its children.
   */
  text: string
}

/** Reads XML strictly by the standard, with its namespaces. */
export function readXml(text: string): XmlElement {
  // A nameless holder above the root, so that the root also has a parent to be added to.
  const top: XmlElement = { name: '', namespace: '', attributes: {}, children: [], text: '' }
  const open = [top]
  const parser = new SaxesParser({ xmlns: true })
  parser.on('error', (error) => {
    throw new Refusal(`The request is no XML: ${error.message}`)
  })
  parser.on('opentag', ({ local, uri, attributes }) => {
    const element: XmlElement = { name: local, namespace: uri, attributes: {}, children: [], text: '' }
    for (const { local: name, uri: namespace, prefix, value } of Object.values(attributes)) {
      // Namespace declarations are attributes for the parser, but the tree shows their effect in
      // `namespace` already.
      if (prefix !== 'xmlns' && name !== 'xmlns') element.attributes[name] = { namespace, value }
    }
    open.at(-1)!.children.push(element)
    open.push(element)
  })
  parser.on('closetag', () => void open.pop())
  parser.on('text', (text) => void (open.at(-1)!.text += text))
  parser.write(text).close()
  return top.children[0]!
}

export const child = (parent: XmlElement | undefined, name: string, namespace: string) =>
  parent?.children.find((element) => element.name === name && element.namespace === namespace)

/** Writes a record as XML elements. A list becomes a repeated element. */
export function writeXml(record: object): string {
  // A list of 1 and 2 under "a" gives two elements "a". An empty list, null and undefined give
  // none.
  return Object.entries(record)
    .flatMap(([name, value]) => (Array.isArray(value) ? value : [value]).map((one) => [name, one] as const))
    .filter(([, value]) => value !== undefined && value !== null)
    .map(
      ([name, value]) => `<${name}>${typeof value === 'object' ? writeXml(value) : escaped(value)}</${name}>`,
    )
    .join('')
}

/**
 * Writes a sign as its decimal code, so "&" becomes the reference to 38. Quotes may stay, as no
 * attributes are written.
 */
const escaped = (value: unknown) => String(value).replace(/[&<>]/g, (sign) => `&#${sign.codePointAt(0)};`)
