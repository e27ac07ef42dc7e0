/*
 * Adds the English vesk texts to the same Keys interface, again purely as types.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_VESK/translate/vesk': keyof typeof texts
  }
}
