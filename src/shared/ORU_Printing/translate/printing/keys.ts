/*
 * Adds the keys of the English texts to the typed ones.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'shared/ORU_Printing/translate/printing': keyof typeof texts
  }
}
