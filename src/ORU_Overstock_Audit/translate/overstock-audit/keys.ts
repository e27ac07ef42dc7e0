/*
 * Lets the type checker know the keys of this feature's locale-en.json as text keys.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Overstock_Audit/translate/overstock-audit': keyof typeof texts
  }
}
