/*
 * Lets TypeScript check this feature's text keys against the English texts.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Pallet_Audit/translate/pallet-audit': keyof typeof texts
  }
}
