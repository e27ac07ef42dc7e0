/*
 * Merges the English locale's keys into the Keys interface, for type checking only.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Price_Changes/translate/price-changes': keyof typeof texts
  }
}
