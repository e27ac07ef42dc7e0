/*
 * Lets the compiler check text keys against the English texts.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_VESK/translate/vesk': keyof typeof texts
  }
}
