/*
 * Adds the keys of the English texts to the app's text keys.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Overstock_Audit/translate/overstock-audit': keyof typeof texts
  }
}
