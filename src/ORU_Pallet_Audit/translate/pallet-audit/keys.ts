/*
 * Lets the type checker know the keys of the pallet audit's locale-en.json as text keys.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Pallet_Audit/translate/pallet-audit': keyof typeof texts
  }
}
