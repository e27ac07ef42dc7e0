/*
 * Lets the type checker know the keys of picking's locale-en.json as text keys.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Picking/translate/picking': keyof typeof texts
  }
}
