/** The one way to write a path or query: every value put into it is percent-encoded. */
export function url(parts: TemplateStringsArray, ...values: readonly (string | number | boolean)[]): string {
  return parts.map((part, index) => part + (index < values.length ? encoded(values[index]) : '')).join('')
}

/** Leaves nothing that a web view would encode again, so that what is signed is what is sent. */
const encoded = (value: string | number | boolean) =>
  encodeURIComponent(value).replace(/[!'()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`)
