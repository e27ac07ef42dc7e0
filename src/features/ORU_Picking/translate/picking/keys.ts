/*
 * Makes the keys of the English texts known to the type checker.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Picking/translate/picking': keyof typeof texts
  }
}
