/*
 * Merges the keys of the English texts into the Keys interface, for type checking only.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Section_Work/translate/section-work': keyof typeof texts
  }
}
