import type { Component } from 'vue'
import { text, type TextKey } from './text'

/** HTML that the app itself has written. Create it with `markup` or `markupText`, which escape the values in it. */
export class Markup {
  protected readonly isOwn = true
  constructor(readonly html: string) {}
}

/** A component with its props, for a dialog or a popover that shows more than text. */
export interface LiveContent {
  component: Component
  props?: object
}

export type Content = string | Markup | LiveContent

type Value = string | number | Markup

/** Use it as in markup`<b>${name}</b>`. Texts and numbers are escaped, so they can't add HTML of their own. */
export const markup = (parts: TemplateStringsArray, ...values: Value[]) =>
  new Markup(String.raw({ raw: parts }, ...values.map(escaped)))

/** A translated text that contains HTML. The values that are put into it are escaped. */
export function markupText(key: TextKey, values: Record<string, Value>) {
  const safe: Record<string, string> = {}
  for (const marker in values) safe[marker] = escaped(values[marker]!)
  return new Markup(text(key, safe))
}

const entities: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}

const escaped = (value: Value) =>
  value instanceof Markup
    ? value.html
    : String(value).replace(/[&<>"']/g, (character) => entities[character]!)
