/*
 * Adds the keys of this feature's English texts to the typed keys of text().
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Out_Scanner/translate/out-scanner': keyof typeof texts
  }
}
