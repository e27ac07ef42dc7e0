/** Use this for every path and query. It percent-encodes the values. */
export function url(parts: TemplateStringsArray, ...values: readonly (string | number | boolean)[]): string {
  return parts.map((part, index) => part + (index < values.length ? encoded(values[index]) : '')).join('')
}

/**
 * Also encodes the characters that a web view would encode later. Otherwise the signature wouldn't fit the address
 * that is sent.
 */
const encoded = (value: string | number | boolean) =>
  encodeURIComponent(value).replace(/[!'()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`)
