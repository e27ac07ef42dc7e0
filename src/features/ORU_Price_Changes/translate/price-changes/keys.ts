/*
 * Registers the keys of the English texts for type checking only.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Price_Changes/translate/price-changes': keyof typeof texts
  }
}
