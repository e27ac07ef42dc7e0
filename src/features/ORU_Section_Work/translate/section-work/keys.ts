/*
 * Lets the compiler check text keys against the English texts.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Section_Work/translate/section-work': keyof typeof texts
  }
}
