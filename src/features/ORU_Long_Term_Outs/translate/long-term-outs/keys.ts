/*
 * Adds the keys of the English texts to `Keys`.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Long_Term_Outs/translate/long-term-outs': keyof typeof texts
  }
}
