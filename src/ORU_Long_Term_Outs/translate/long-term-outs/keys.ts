/*
 * Adds the English texts' keys to `Keys`, for the compiler only.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Long_Term_Outs/translate/long-term-outs': keyof typeof texts
  }
}
