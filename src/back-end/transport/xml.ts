/** Finished XML. `xml` inserts it without escaping it again. */
export class Xml {
  constructor(readonly text: string) {}
}

type XmlValue = string | number | boolean | Xml | readonly Xml[]

/** Use this for all XML. It escapes every value that isn't markup itself. */
export function xml(parts: TemplateStringsArray, ...values: readonly XmlValue[]): Xml {
  return new Xml(
    parts.map((part, index) => part + (index < values.length ? written(values[index]) : '')).join(''),
  )
}

function written(value: XmlValue): string {
  if (value instanceof Xml) return value.text
  if (Array.isArray(value)) return value.map(({ text }: Xml) => text).join('')
  return escaped(String(value))
}

const entities: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&apos;',
}

/** Control characters that XML can't hold. A scan may contain them. */
const forbidden = /[\u0000-\u0008\u000b\u000c\u000e-\u001f\ufffe\uffff]/g

const escaped = (text: string) => text.replace(forbidden, '').replace(/[&<>"']/g, (sign) => entities[sign])
