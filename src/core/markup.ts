import type { Component } from 'vue'
import { text, type TextKey } from './text'

/** The app's own markup, as opposed to text that is shown letter by letter. Only the two functions below make it. */
export class Markup {
  protected readonly isOwn = true
  constructor(readonly html: string) {}
}

/** A component with its data, where a dialog or a popover holds more than words. */
export interface LiveContent {
  component: Component
  props?: object
}

export type Content = string | Markup | LiveContent

type Value = string | number | Markup

/** markup`<b>${name}</b>`: values stand in it as the text they are, whatever they hold. */
export const markup = (parts: TemplateStringsArray, ...values: Value[]) =>
  new Markup(String.raw({ raw: parts }, ...values.map(escaped)))

/** A translated text that holds markup itself. The values put into it stay text. */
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
